// Views that scroll: maps, lists of rows, and pages.
#include "engine/painter.h"
#include "engine/widgets.h"

namespace {
constexpr double DRAG_BEGINS = 6;      // points that a finger moves before it scrolls the view instead of tapping
constexpr double BEYOND_ENDS = .4;     // beyond its ends the content follows only this part of the finger's movement
constexpr double SLOWS_BY = 3.2;       // how quickly flung content slows down; a rate per second
constexpr double SETTLES_BY = 14;      // how quickly content moves to its target; a rate per second
constexpr double SPEED_SECONDS = .08;  // the last part of a finger's movement, from which its speed is measured
}  // namespace

struct ScrollView::State {
    std::shared_ptr<Node> content = make<Node>();
    Vec2 offset;
    bool vertical, horizontal;
    std::map<int, Vec2> fingers;  // the fingers that move the content, in the view's points
    bool pinched = false;         // true after a pinch until all fingers are lifted; the last finger then moves nothing
    struct Step {
        double time;
        Vec2 at;
    };
    std::vector<Step> steps;  // the finger's latest places
    Vec2 speed;
    std::optional<Vec2> target;
};

ScrollView::ScrollView(Size size, bool vertical, bool horizontal) : Clip(size), state(std::make_shared<State>()) {
    state->vertical = vertical;
    state->horizontal = horizontal;
    state->content->name = "content";
    add(state->content);
    setContentSize(size);
    onTouch({.began =
                 [this](const Touch& touch) {
                     if (!enabled) return false;
                     state->speed = {};  // a finger stops the moving content
                     state->steps = {{touch.held, toLocal(touch.at)}};
                     return true;
                 },
             .moved = [this](const Touch& touch) { drag(touch); },
             .ended = [this](const Touch& touch) { release(touch); },
             .cancelled = [this](const Touch& touch) { release(touch); },
             .steals =
                 [this](const Touch& touch) {
                     Vec2 way = toLocal(touch.at) - toLocal(touch.from), room = clamped({INFINITY, INFINITY});
                     bool upright = std::abs(way.y) > std::abs(way.x);
                     bool can = (state->vertical && room.y > 0 && (upright || state->horizontal)) ||
                                (state->horizontal && room.x > 0 && (!upright || state->vertical));
                     if (!enabled || !(can || pinch) || way.length() < DRAG_BEGINS) return false;
                     state->fingers[touch.id] = toLocal(touch.at);
                     return true;
                 }});
}

std::shared_ptr<Node> ScrollView::content() const { return state->content; }
Vec2 ScrollView::offset() const { return state->offset; }
double ScrollView::zoom() const { return state->content->scale.x; }

void ScrollView::setContentSize(Size size) {
    state->content->size = size;
    place(clamped(state->offset));
}

Vec2 ScrollView::clamped(Vec2 offset) const {
    Size whole = state->content->size;
    return {std::clamp(offset.x, 0.0, std::max(0.0, whole.w * zoom() - size.w)),
            std::clamp(offset.y, 0.0, std::max(0.0, whole.h * zoom() - size.h))};
}

void ScrollView::place(Vec2 offset) {
    bool changed = offset != state->offset;
    state->offset = offset;
    state->content->position = {-offset.x, size.h + offset.y - state->content->size.h * zoom()};
    moved();
    if (auto call = onScroll; changed && call) call();
}

void ScrollView::scrollTo(Vec2 offset, bool animated) {
    state->speed = {};
    state->target.reset();
    if (animated) state->target = clamped(offset);
    else place(clamped(offset));
}

void ScrollView::setZoom(double factor, Vec2 around) {
    factor = std::clamp(factor, minZoom, maxZoom);
    Vec2 fromTop{around.x, size.h - around.y};
    Vec2 point = (state->offset + fromTop) * (1 / zoom());
    state->content->scale = {factor, factor};
    place(clamped(point * factor - fromTop));
}

void ScrollView::zoomBy(int finger, Vec2 was) {
    Vec2 now = state->fingers[finger], other;
    for (auto& [id, at] : state->fingers)
        if (id != finger) other = at;
    double before = (was - other).length();
    if (before > 1) setZoom(zoom() * (now - other).length() / before, (now + other) * .5);
}

void ScrollView::drag(const Touch& touch) {
    auto finger = state->fingers.find(touch.id);
    if (finger == state->fingers.end()) return;
    Vec2 at = toLocal(touch.at), was = std::exchange(finger->second, at), way = at - was;
    state->target.reset();
    state->steps.push_back({touch.held, at});
    if (state->fingers.size() > 1) {
        state->pinched = true;
        if (pinch) zoomBy(touch.id, was);
        return;
    }
    if (state->pinched) return;
    Vec2 wanted = state->offset + Vec2{state->horizontal ? -way.x : 0, state->vertical ? way.y : 0};
    Vec2 inside = clamped(wanted);
    if (!bounce) return place(inside);
    // Beyond its ends the content follows the finger only partly.
    Vec2 before = clamped(state->offset);
    if (wanted.x != inside.x && inside.x == before.x)
        wanted.x = state->offset.x + (wanted.x - state->offset.x) * BEYOND_ENDS;
    if (wanted.y != inside.y && inside.y == before.y)
        wanted.y = state->offset.y + (wanted.y - state->offset.y) * BEYOND_ENDS;
    place(wanted);
}

void ScrollView::release(const Touch& touch) {
    if (!state->fingers.erase(touch.id) || !state->fingers.empty()) return;
    if (std::exchange(state->pinched, false)) return;
    auto first =
        std::ranges::find_if(state->steps, [&](auto& step) { return step.time >= touch.held - SPEED_SECONDS; });
    if (first != state->steps.end() && touch.held > first->time) {
        Vec2 way = (toLocal(touch.at) - first->at) * (1 / (touch.held - first->time));
        state->speed = {state->horizontal ? -way.x : 0, state->vertical ? way.y : 0};
    }
    state->target = rest(state->speed);
}

void ScrollView::tick(double seconds) {
    if (!state->fingers.empty()) return;
    Vec2 inside = clamped(state->offset);
    if (!state->target && inside != state->offset) state->target = inside;
    if (state->target) {
        Vec2 left = *state->target - state->offset;
        state->speed = {};
        if (left.length() < .5) place(*std::exchange(state->target, std::nullopt));
        else place(state->offset + left * (1 - std::exp(-SETTLES_BY * seconds)));
    } else if (state->speed.length() > 4) {
        Vec2 wanted = state->offset + state->speed * seconds;
        state->speed = state->speed * std::exp(-SLOWS_BY * seconds);
        place(bounce ? wanted : clamped(wanted));
    }
}

// ---- Lists of rows

TableView::TableView(Size size, bool sideways) : ScrollView(size, !sideways, sideways), sideways(sideways) {}

void TableView::reload(bool keepOffset) {
    int rows = count ? count() : 0;
    // Places the list's rows in lines of `columns` rows each. The largest row sets the line's thickness.
    places.clear();
    double line = 0, thick = 0, along = 0;
    for (int row = 1; row <= rows; ++row) {
        Size own = rowSize ? rowSize(row) : Size{size.w / columns, 40};
        if ((row - 1) % columns == 0) line += std::exchange(thick, 0), along = 0;
        places.push_back(sideways ? Rect{line, along, own.w, own.h} : Rect{along, line, own.w, own.h});
        along += sideways ? own.h : own.w;
        thick = std::max(thick, sideways ? own.w : own.h);
    }
    auto before = built;
    if (!keepOffset) scrollTo({});
    setContentSize(sideways ? Size{line + thick, size.h} : Size{size.w, line + thick});
    // Rows that were already visible may show old values, so they are built again.
    for (auto& [row, node] : before)
        if (shown(row) == node) build(row);
}

// Builds a visible row. The game's functions `row` and `fill` may reload the list, so no iterator or reference is kept
// during these calls.
void TableView::build(int number) {
    NodePtr old = shown(number);
    if (!old && !spare.empty()) {
        old = spare.back();
        spare.pop_back();
    }
    NodePtr made = row ? row(number, old) : nullptr;
    if (!made || number > int(places.size())) return;
    if (fill) fill(*made, number);
    if (NodePtr replaced = shown(number); replaced && replaced != made) replaced->remove();
    built[number] = made;
    if (made->parent() != content().get()) content()->add(made);
    settle(number);
}

// Centres a row's node in its place.
void TableView::settle(int number) {
    Rect place = places[size_t(number) - 1];
    Node& node = *built[number];
    Vec2 middle{place.x + place.w / 2, content()->size.h - place.y - place.h / 2};
    node.position = middle + Vec2{(node.anchor.x - .5) * node.size.w * node.scale.x,
                                  (node.anchor.y - .5) * node.size.h * node.scale.y};
}

void TableView::moved() {
    Rect view{offset().x, offset().y, size.w, size.h};
    auto inSight = [&](int row) { return row <= int(places.size()) && places[size_t(row) - 1].overlaps(view); };
    for (auto& [row, node] : std::map(built))
        if (inSight(row)) {
            settle(row);
        } else {
            built.erase(row);
            node->remove();
            spare.push_back(node);
        }
    for (int row = 1; row <= int(places.size()); ++row)
        if (inSight(row) && !built.contains(row)) build(row);
}

NodePtr TableView::shown(int row) const {
    auto found = built.find(row);
    return found == built.end() ? nullptr : found->second;
}

int TableView::rowOf(const Node& node) const {
    for (auto& [row, shown] : built)
        if (shown.get() == &node) return row;
    return 0;
}

void TableView::scrollToRow(int row, bool animated) {
    if (row >= 1 && row <= int(places.size()))
        scrollTo({places[size_t(row) - 1].x, places[size_t(row) - 1].y}, animated);
}

// ---- Views with several pages

PageView::PageView(Size size) : ScrollView(size, false, true) {}

void PageView::addPage(NodePtr page) {
    // Centres a page's node in the page's place.
    Vec2 middle{(pages + .5) * size.w, size.h / 2};
    page->position = middle + Vec2{(page->anchor.x - .5) * page->size.w, (page->anchor.y - .5) * page->size.h};
    content()->add(page);
    setContentSize({++pages * size.w, size.h});
}

int PageView::page() const { return std::clamp(int(std::lround(offset().x / size.w)) + 1, 1, std::max(pages, 1)); }

std::optional<Vec2> PageView::rest(Vec2 speed) const {
    // A flick turns one page, however short it is.
    int from = int(std::floor(offset().x / size.w)), next = speed.x > 60 ? from + 1 : speed.x < -60 ? from : page() - 1;
    return Vec2{std::clamp(next, 0, std::max(pages - 1, 0)) * size.w, 0};
}

void PageView::moved() {
    if (auto call = onPage; std::exchange(told, page()) != page() && call) call(page());
}
