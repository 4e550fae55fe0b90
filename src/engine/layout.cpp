// Builds layouts from their files. `assets/layouts/README.md` describes the elements.
#include "engine/layout.h"

#include <filesystem>

#include "engine/director.h"
#include "engine/effects.h"
#include "engine/fault.h"
#include "engine/figure.h"
#include "engine/files.h"
#include "engine/frame_room.h"
#include "engine/layout_element.h"
#include "engine/pictures.h"
#include "engine/sprite.h"
#include "engine/timeline.h"
#include "engine/widgets.h"

namespace {

constexpr int MAX_DEPTH = 8;  // the deepest nesting of layouts

Growing growing;  // the nodes marked with `grow` in the layout that is being read, and in the layouts inside it
int reading = 0;  // how many layouts are being read, one inside the other

void addChildren(Layout& layout, const Markup& markup, pugi::xml_node from, Node& to, int repeat);

// ---- Elements that show text

NodePtr label(Element& e) {
    auto node = make<Label>("", TEXT_FONT, INK);
    e.dress(*node);
    node->align = e.align(Align::Centre);
    node->wrap = e.flag("wrap");
    node->rich = e.flag("rich");
    node->face = e.choice<Typeface>("face", {{"text", Typeface::Text}, {"title", Typeface::Title}}, Typeface::Text);
    node->box = e.size("size", e.within, {});
    node->anchor = {node->align == Align::Left ? 0. : node->align == Align::Right ? 1. : .5, .5};
    node->set(e.text("text"));
    return node;
}

NodePtr number(Element& e) { return make<PictureNumber>("numbers." + e.text("style", "plain"), e.text("text")); }

NodePtr field(Element& e) {
    auto node = make<TextField>(e.sized(180, 22), e.text("hint"), int(e.number("max")));
    node->masked = e.flag("masked");
    node->fontSize = e.font(TEXT_FONT);
    node->colour = e.colour("colour", INK);
    return node;
}

// ---- Elements that show pictures and figures

NodePtr sprite(Element& e) {
    auto node = make<Sprite>(e.picture());
    if (e.has("size")) node->fit(e.sized(0, 0));
    node->flipX = e.flag("flip");
    node->tint = e.colour("colour", WHITE);
    return node;
}

NodePtr fill(Element& e) { return make<Fill>(e.colour("colour", {0, 0, 0, 160}), e.sized(e.within.w, e.within.h)); }

NodePtr figure(Element& e) {
    auto node = make<Figure>(e.text("file", "Card001"));
    node->play(e.text("play", "Standby"), true);
    return node;
}

NodePtr particles(Element& e) { return make<Particles>(e.text("file")); }
NodePtr landscape(Element& e) { return make<Landscape>(e.text("file"), e.sized(320, 240)); }

// ---- Elements for lists, pages and containers

NodePtr scroll(Element& e) {
    const Size size = e.sized(e.within.w, e.within.h);
    const Size content = e.size("content", size, size);
    auto view = make<ScrollView>(size, content.h > size.h || content.w <= size.w, content.w > size.w);
    view->priority = int(e.number("priority"));
    view->setContentSize(content);
    view->content()->size = content;
    addChildren(e.layout, e.markup, e.element, *view->content(), e.repeat);
    e.childrenBuilt = true;
    return view;
}

// Builds a list. `row` names the template of its rows. `tall` names the template that is used instead once a tall
// device has made the list much higher. The screen sets the number of rows and fills them.
NodePtr table(Element& e) {
    constexpr double TALL = 1.4;
    auto view = make<TableView>(e.sized(e.within.w, e.within.h), e.flag("sideways"));
    view->priority = int(e.number("priority"));
    view->columns = std::max(1, int(e.number("columns", 1)));
    const std::string part = e.text("row"), tallPart = e.has("tall") ? e.text("tall") : part, file = e.layout.file;
    if (part.empty()) return view;
    auto sizeOf = [&](const std::string& name) {
        auto found = e.markup.root().find_child([&](auto node) {
            return std::string_view(node.name()) == "template" && name == node.attribute("name").value();
        });
        if (!found) e.fault("no template " + name);
        Attributes row(e.markup, found);
        return row.size("size", view->size, {view->size.w / view->columns, 40});
    };
    auto isTall = [&list = *view, least = view->size.h * TALL] { return list.size.h >= least; };
    view->rowSize = [=, usual = sizeOf(part), tall = sizeOf(tallPart)](int) { return isTall() ? tall : usual; };
    view->row = [=](int, NodePtr old) { return old ? old : loadLayout(file, isTall() ? tallPart : part); };
    return view;
}

// Builds a view whose pages are its <page> elements.
NodePtr pages(Element& e) {
    auto view = make<PageView>(e.sized(e.within.w, e.within.h));
    view->priority = int(e.number("priority"));
    for (auto child : e.element.children("page")) {
        auto page = make<Node>();
        page->size = view->size;
        page->name = child.attribute("name").value();
        addChildren(e.layout, e.markup, child, *page, e.repeat);
        view->addPage(page);
    }
    e.childrenBuilt = true;
    return view;
}

NodePtr clip(Element& e) { return make<Clip>(e.sized(e.within.w, e.within.h)); }

NodePtr plain(Element& e) {
    auto node = make<Node>();
    node->size = e.sized(0, 0);
    return node;
}

// Inserts another layout or a template of one.
NodePtr use(Element& e) {
    static int depth = 0;
    const std::string name = e.text("layout", e.layout.file), part = e.text("part");
    if (depth == MAX_DEPTH) {
        e.fault("layout " + name + " holds itself");
        return make<Node>();
    }
    ++depth;
    auto layout = loadLayout(name, part);
    --depth;
    return layout;
}

// clang-format off
const std::map<std::string_view, ElementKind> KINDS = {
    {"node", {plain, {0, 0}}}, {"use", {use, {0, 0}}},  {"fill", {fill}},           {"label", {label}},
    {"number", {number}},      {"field", {field}},      {"sprite", {sprite}},       {"figure", {figure}},
    {"particles", {particles}}, {"landscape", {landscape}}, {"clip", {clip}},
    {"scroll", {scroll}},      {"table", {table}},      {"pages", {pages}},
};
// clang-format on

const ElementKind* kindOf(std::string_view element) {
    for (auto kinds : {&KINDS, &themeParts()})
        if (auto found = kinds->find(element); found != kinds->end()) return &found->second;
    return nullptr;
}

const std::map<std::string, Blend> BLENDS = {
    {"normal", Blend::Normal}, {"add", Blend::Add}, {"multiply", Blend::Multiply}};

void addNode(Element& e, Node& parent, Vec2 offset) {
    const ElementKind* kind = kindOf(e.element.name());
    if (!kind) return e.fault("no element <" + std::string(e.element.name()) + ">");
    auto node = kind->build(e);
    const bool loose = kind->anchor == Vec2{};
    const Vec2 usual = loose ? Vec2{} : Vec2{e.within.w / 2, e.within.h / 2};
    if (node->name.empty() || e.has("name")) node->name = e.text("name", node->name);
    node->tag = int(e.number("tag", e.repeat));
    node->position = e.place("at", e.within, e.repeat ? Vec2{} : usual) + offset;
    const bool lined = std::string_view(e.element.name()) == "label";  // a label's anchor follows its alignment
    node->anchor = e.pair("anchor", lined ? node->anchor : kind->anchor);
    node->scale = e.pair("scale", node->scale);
    node->rotation = e.number("rotation");
    node->visible = e.flag("visible", true);
    node->opacity = e.number("opacity", 1);
    node->tint = e.colour("tint", node->tint);
    node->grey = e.flag("grey");
    node->fleeting = e.flag("fleeting");
    node->blend = e.choice("blend", BLENDS, Blend::Normal);
    if (e.has("grow")) growing[node.get()] = e.text("grow") == "yes" ? 0 : e.number("grow");
    if (e.flag("modal", kind->modal)) node->blockTouches();
    parent.add(node, int(e.number("z")));
    if (!e.childrenBuilt) addChildren(e.layout, e.markup, e.element, *node, e.repeat);
    e.finish();
}

// Adds the children of <repeat> several times, in rows and columns. "{n}" in their attributes is the number of the
// repetition, from 1.
void addRepeated(Layout& layout, const Markup& markup, pugi::xml_node element, Node& to) {
    Attributes own(markup, element);
    const int times = int(own.number("times")), columns = std::max(1, int(own.number("columns", times)));
    const Vec2 start = own.place("at", to.size, {}), step = own.pair("step", {});
    own.finish();
    for (int i = 0; i < times; ++i) {
        for (auto child : element.children()) {
            Element e(markup, child, i + 1, layout, to.size);
            addNode(e, to, start + Vec2{step.x * (i % columns), step.y * (i / columns)});
        }
    }
}

void addChildren(Layout& layout, const Markup& markup, pugi::xml_node from, Node& to, int repeat) {
    for (auto child : from.children()) {
        const std::string_view name = child.name();
        if (name == "timeline" || name == "template") {
            if (from != markup.root() && std::string_view(from.name()) != "template")
                markup.fault(child, "<" + std::string(name) + "> belongs directly into <layer>");
        } else if (name == "repeat") {
            addRepeated(layout, markup, child, to);
        } else {
            Element e(markup, child, repeat, layout, to.size);
            addNode(e, to, {});
        }
    }
}

void addStandIn(Layout& layout) {
    layout.add(at(make<Panel>("toast", Size{240, 24}), {160, 240}));
    layout.add(at(make<Label>(layout.file, 10, PAPER), {160, 240}));
}

// Returns the parsed layout file. The latest 32 files are kept, because lists build each row from its file.
std::shared_ptr<const Markup> markupOf(const std::string& name) {
    constexpr size_t MOST_KEPT = 32;
    struct Kept {
        std::shared_ptr<const Markup> markup;
        int64_t used = 0;
    };
    static std::map<std::string, Kept> files;
    static int64_t uses = 0;
    Kept& file = files[name];
    file.used = ++uses;
    if (!file.markup) file.markup = Markup::read("layouts/" + name + ".xml");
    if (files.size() > MOST_KEPT)
        files.erase(std::ranges::min_element(files, {}, [](auto& one) { return one.second.used; }));
    return file.markup;
}

}  // namespace

void Layout::read(const Markup& markup, const std::string& part) {
    auto top = markup.root();
    if (!part.empty()) {
        top = top.find_child([&](auto node) {
            return std::string_view(node.name()) == "template" && part == node.attribute("name").value();
        });
    }
    if (!top) {
        reportFault(file, part.empty() ? "contains no layer" : "no template " + part);
        return addStandIn(*this);
    }
    Attributes own(markup, top);
    size = own.size("size", director().DESIGN, part.empty() ? director().DESIGN : Size{300, 40});
    name = own.text("name", name);
    if (own.flag("modal")) blockTouches();
    const double left = own.number("leaves", 0);
    own.finish();
    ++reading;
    addChildren(*this, markup, top, *this, 0);
    if (part.empty()) growToFrame(*this, growing, left);
    if (--reading == 0) growing.clear();
    for (auto element : top.children("timeline")) {
        auto timeline = Timeline::read(markup, element, *this);
        timelines[timeline->name] = timeline;
        if (timeline->automatic) onEnter.push_back([this, name = timeline->name] { play(name); });
    }
    removeMasksLater();
}

void Layout::load(const std::string& name, const std::string& part) {
    file = name;
    if (auto markup = markupOf(name)) return read(*markup, part);
    reportFault("layouts/" + name + ".xml", "missing");
    addStandIn(*this);
}

std::shared_ptr<Layout> loadLayout(const std::string& name, const std::string& part) {
    auto layout = make<Layout>();
    layout->load(name, part);
    return layout;
}

std::vector<std::string> layoutNames() {
    std::vector<std::string> names;
    for (auto& file : assetsIn("layouts", ".xml")) names.push_back(std::filesystem::path(file).stem().string());
    std::ranges::sort(names);
    return names;
}
