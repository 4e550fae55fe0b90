// Reads timelines from layout files and plays them.
#include "engine/timeline.h"

#include "engine/fault.h"
#include "engine/handlers.h"

namespace {

using Timeline = Layout::Timeline;

// clang-format off
const std::map<std::string, Ease> EASES = {
    {"linear", Ease::Linear},     {"in", Ease::In},           {"out", Ease::Out},
    {"in-out", Ease::InOut},      {"back-in", Ease::BackIn},  {"back-out", Ease::BackOut},
    {"bounce", Ease::BounceOut},  {"elastic", Ease::ElasticOut},
    {"sine-in", Ease::SineIn},    {"sine-out", Ease::SineOut}, {"sine-in-out", Ease::SineInOut},
};
// clang-format on

std::vector<Timeline::Key>& track(Timeline& timeline, const std::string& node, Timeline::Property property) {
    for (auto& known : timeline.tracks)
        if (known.node == node && known.property == property) return known.keys;
    timeline.tracks.push_back({node, property, {}});
    return timeline.tracks.back().keys;
}

void readKey(Timeline& timeline, Attributes& key, const std::string& node) {
    const double at = key.number("at");
    const Ease ease = key.choice("ease", EASES, Ease::Linear);
    auto add = [&](const char* attribute, Timeline::Property property, Vec2 value) {
        if (key.has(attribute)) track(timeline, node, property).push_back({at, value, ease});
    };
    add("position", Timeline::Position, key.pair("position", {}));
    add("move", Timeline::Move, key.pair("move", {}));
    add("scale", Timeline::Scale, key.pair("scale", {}));
    add("rotation", Timeline::Rotation, {key.number("rotation"), 0});
    add("opacity", Timeline::Opacity, {key.number("opacity"), 0});
    add("visible", Timeline::Visible, {double(key.flag("visible")), 0});
    if (key.has("call")) timeline.calls.push_back({at, key.text("call")});
    timeline.seconds = std::max(timeline.seconds, at);
    key.finish();
}

Vec2 current(const Node& node, Timeline::Property property, Vec2 place) {
    switch (property) {
        case Timeline::Position:
            return node.position;
        case Timeline::Move:
            return node.position - place;
        case Timeline::Scale:
            return node.scale;
        case Timeline::Rotation:
            return {node.rotation, 0};
        case Timeline::Opacity:
            return {node.opacity, 0};
        case Timeline::Visible:
            return {double(node.visible), 0};
    }
    return {};
}

void put(Node& node, Timeline::Property property, Vec2 place, Vec2 value) {
    switch (property) {
        case Timeline::Position:
            node.position = value;
            break;
        case Timeline::Move:
            node.position = place + value;
            break;
        case Timeline::Scale:
            node.scale = value;
            break;
        case Timeline::Rotation:
            node.rotation = value.x;
            break;
        case Timeline::Opacity:
            node.opacity = value.x;
            break;
        case Timeline::Visible:
            node.visible = value.x > 0;
            break;
    }
}

// Returns the value of a track at a time. A track with several keys starts with the value of its first key. A track
// with a single key starts with the node's present value.
Vec2 valueAt(const Timeline::Track& track, Vec2 from, double time) {
    if (track.keys.size() > 1) from = track.keys.front().value;
    double since = 0;
    for (auto& key : track.keys) {
        if (time < key.at) {
            if (track.property == Timeline::Visible) return from;
            return from + (key.value - from) * easePart(key.ease, (time - since) / (key.at - since));
        }
        from = key.value;
        since = key.at;
    }
    return from;
}

// Returns the tag of the child that a timeline's call such as "$7Z1" turns into a mask: the number before the last "Z".
int maskTag(const std::string& key) {
    const size_t end = key.rfind('Z');
    if (end == std::string::npos) return 0;
    size_t begin = end;
    while (begin > 0 && isdigit(static_cast<unsigned char>(key[begin - 1]))) --begin;
    return std::atoi(key.substr(begin, end - begin).c_str());
}

}  // namespace

std::shared_ptr<const Timeline> Timeline::read(const Markup& markup, pugi::xml_node element, const Layout& layout) {
    auto timeline = std::make_shared<Timeline>();
    Attributes own(markup, element);
    timeline->name = own.text("name");
    timeline->seconds = own.number("seconds");
    timeline->loop = own.flag("loop");
    timeline->automatic = own.flag("auto");
    own.finish();
    std::string node;  // the node of the previous key, which is used for keys that name no node
    for (auto child : element.children()) {
        Attributes key(markup, child);
        if (std::string_view(child.name()) != "key") {
            key.fault("a timeline holds keys, not <" + std::string(child.name()) + ">");
            continue;
        }
        node = key.text("node", node);
        if (key.has("node") && !layout.find(node)) key.fault("no node " + node);
        readKey(*timeline, key, node);
    }
    auto byTime = [](auto& a, auto& b) { return a.at < b.at; };
    for (auto& track : timeline->tracks) std::stable_sort(track.keys.begin(), track.keys.end(), byTime);
    std::stable_sort(timeline->calls.begin(), timeline->calls.end(), byTime);
    return timeline;
}

struct Layout::Playing {
    struct Moved {
        const Timeline::Track* track;
        std::weak_ptr<Node> node;
        Vec2 place, from;
    };
    std::shared_ptr<const Timeline> timeline;
    std::vector<Moved> moved;
    double time = 0;
    size_t called = 0;  // how many of the timeline's function calls were made since it started or repeated
    std::function<void()> ended;
    bool stopped = false;

    void show() const {
        for (auto& part : moved)
            if (auto node = part.node.lock())
                put(*node, part.track->property, part.place, valueAt(*part.track, part.from, time));
    }
    bool moves(const Playing& other) const {
        return std::ranges::any_of(moved, [&](auto& mine) {
            return std::ranges::any_of(other.moved, [&](auto& its) { return mine.track->node == its.track->node; });
        });
    }
    // Advances the timeline by one frame and makes the calls that are due. A call may play, stop or remove anything,
    // even this timeline.
    void advance(double seconds, Layout& layout) {
        time += seconds;
        const double length = timeline->seconds;
        do {
            while (!stopped && called < timeline->calls.size() && timeline->calls[called].at <= time)
                layout.callKey(timeline->calls[called++].function);
            if (stopped || time < length) break;
            if (!timeline->loop || length <= 0) {
                time = length;
                stopped = true;
                show();
                if (ended) std::exchange(ended, {})();
                return;
            }
            time -= length;
            called = 0;
        } while (true);
        if (!stopped) show();
    }
};

void Layout::play(const std::string& timeline, std::function<void()> onEnd) { playFrom(timeline, 0, std::move(onEnd)); }

void Layout::playFrom(const std::string& name, double seconds, std::function<void()> onEnd) {
    auto found = timelines.find(name);
    if (found == timelines.end()) {
        reportFault(file, "no timeline " + name);
        if (onEnd) after(0, std::move(onEnd));
        return;
    }
    auto play = std::make_shared<Playing>();
    play->timeline = found->second;
    play->time = seconds;
    play->ended = std::move(onEnd);
    for (auto& track : play->timeline->tracks) {
        auto node = find(track.node);
        if (!node) continue;
        const Vec2 place = places.emplace(track.node, node->position).first->second;
        play->moved.push_back({&track, node, place, current(*node, track.property, place)});
    }
    auto& calls = play->timeline->calls;
    while (play->called < calls.size() && calls[play->called].at < seconds) ++play->called;
    std::erase_if(plays, [&](auto& other) {
        const bool ends = other->timeline == play->timeline || other->moves(*play);
        if (ends) other->stopped = true;
        return ends;
    });
    plays.push_back(play);
    play->show();
}

void Layout::stop() {
    for (auto& play : plays) play->stopped = true;
    plays.clear();
}

bool Layout::has(const std::string& timeline) const { return timelines.contains(timeline); }

double Layout::seconds(const std::string& timeline) const {
    auto found = timelines.find(timeline);
    if (found != timelines.end()) return found->second->seconds;
    reportFault(file, "no timeline " + timeline);
    return 0;
}

std::string Layout::playing() const { return plays.empty() ? "" : plays.back()->timeline->name; }

bool Layout::moves(const Node& member) const {
    return std::ranges::any_of(plays, [&](auto& play) {
        return !play->stopped &&
               std::ranges::any_of(play->moved, [&](auto& part) { return part.node.lock().get() == &member; });
    });
}

void Layout::resetPlaces() {
    for (auto& [name, place] : places)
        if (auto node = find(name)) node->position = place;
}

void Layout::tick(double seconds) {
    const auto now = plays;  // a copy of the running timelines, because a timeline's calls may start others
    for (auto& play : now)
        if (!play->stopped) play->advance(seconds, *this);
    std::erase_if(plays, [](auto& play) { return play->stopped; });
}

// Makes a call that a timeline has reached. "&" moves nodes back to their places in the layout. "$" names a mask, which
// removeMasksLater handles. "@" marks a hit and has no effect here. Anything else is the name of a handler.
void Layout::callKey(const std::string& key) {
    if (key.starts_with('&')) return resetPlaces();
    if (!key.starts_with('$') && !key.starts_with('@')) trapped([&] { callHandler(key, *this); });
}

// A call such as "$7Z1" makes the child with tag 7 a mask, which is removed after the length of the default timeline.
void Layout::removeMasksLater() {
    for (auto& [name, timeline] : timelines) {
        for (auto& call : timeline->calls) {
            if (!call.function.starts_with('$')) continue;
            if (auto mask = childWithTag(maskTag(call.function)))
                mask->run(sequence({delay(seconds("Default Timeline")), removeSelf()}));
            else reportFault(file, "no mask for " + call.function);
        }
    }
}
