// Reads the lengths, events and slots of all figures and effects from assets/skeletons. Fights and drawing use them.
#include <pugixml.hpp>

#include "engine/fault.h"
#include "engine/figure_parts.h"
#include "engine/files.h"

namespace {

// Reads a number with single precision, which skeletons use for times and places. The results of fights depend on the
// exact value.
double single(const char* text) { return std::strtof(text, nullptr); }

// Reads a slot's path, a list of times and places: "0.4:110,20 1.2:20,210".
SlotPath readPath(const std::string& text) {
    SlotPath path;
    for (size_t at = 0; at < text.size();) {
        size_t end = std::min(text.find(' ', at), text.size());
        const std::string stop = text.substr(at, end - at);
        size_t colon = stop.find(':'), comma = stop.find(',');
        // A stop without a colon or a comma is skipped. `strtof` ends at the first character that
        // can't belong to the number, so the parts need no cutting: "0.4:110,20" gives 0.4, 110
        // and 20.
        if (colon != stop.npos && comma != stop.npos)
            path.stops.push_back({single(stop.c_str()), {single(&stop[colon + 1]), single(&stop[comma + 1])}});
        at = end + 1;
    }
    // `SlotPath::place` reads the first and the last stop unchecked, so an empty path gets one
    // default stop.
    if (path.stops.empty()) path.stops.push_back({});
    return path;
}

std::vector<std::pair<std::string, SlotPath>> readSlots(pugi::xml_node parent) {
    std::vector<std::pair<std::string, SlotPath>> slots;
    for (auto slot : parent.children("slot"))
        slots.emplace_back(slot.attribute("name").value(), readPath(slot.attribute("path").value()));
    return slots;
}

// Reads the keys that turn and move a figure's joints. In an animation that loops, the values return to their first
// key.
void readTracks(pugi::xml_node node, FigureMotion& motion) {
    std::map<Turn, Track> tracks;
    for (auto key : node.children("key")) {
        const double at = key.attribute("at").as_double();
        for (auto value : key.attributes()) {
            if (value.name() == std::string_view("at")) continue;
            if (auto turn = turnNamed(value.name())) tracks[*turn].keys.push_back({at, value.as_double()});
            else reportFault("skeletons: " + motion.animation.name, std::string("no joint ") + value.name());
        }
    }
    for (auto& [turn, track] : tracks) {
        auto& keys = track.keys;
        // Adds copies of keys from the rounds before and after, so that values run on across the
        // seam. With a length of 2 and keys at 0.5 and 1.5, the copies are at -0.5, 2.5 and 3.5.
        // The file must list keys in time order, as nothing sorts them.
        if (motion.animation.loop && keys.size() > 1) {
            const double length = motion.animation.seconds;
            // These are copies because the insertions below move the vector's elements.
            const Track::Key first = keys[0], second = keys[1], last = keys.back();
            keys.insert(keys.begin(), {last.at - length, last.value});
            keys.push_back({first.at + length, first.value});
            keys.push_back({second.at + length, second.value});
        }
        motion.tracks.emplace_back(turn, std::move(track));
    }
}

FigureMotion readMotion(pugi::xml_node node) {
    FigureMotion motion;
    motion.animation.name = node.attribute("name").value();
    motion.animation.seconds = single(node.attribute("seconds").value());
    // `Figure::State::pose` divides by the length, and `Figure::tick` subtracts it until less than
    // one length is left. With a length of zero, a looping animation would never leave that loop.
    if (motion.animation.seconds <= 0) {
        reportFault("skeletons: " + motion.animation.name, "an animation needs a length");
        motion.animation.seconds = 1 / 30.;
    }
    motion.animation.loop = node.attribute("loop").as_bool();
    for (auto event : node.children("event"))
        motion.animation.events.push_back(
            {event.attribute("name").value(), event.attribute("text").value(), single(event.attribute("at").value())});
    // `Figure::tick` walks through the events with one rising index, so they must be in time
    // order. Events at the same moment keep their order from the file.
    std::ranges::stable_sort(motion.animation.events, {}, &FigureEvent::at);
    motion.slots = readSlots(node);
    // `like` borrows only the keys of the animation with that name; length, loop, events and slots
    // remain this node's own. Just one step is followed: a `like` on the other animation has no
    // effect here.
    auto moves = node;
    if (auto like = node.attribute("like")) moves = node.parent().find_child_by_attribute("name", like.value());
    readTracks(moves, motion);
    return motion;
}

// Looks for the name as a whole word in a list separated by spaces. In "Card2010 Card201", the
// search for "Card201" rejects the match at 0, where a "0" follows, and accepts the one at 9.
bool listed(std::string_view names, std::string_view name) {
    for (size_t at = names.find(name); at != names.npos; at = names.find(name, at + 1)) {
        size_t end = at + name.size();
        if ((at == 0 || names[at - 1] == ' ') && (end == names.size() || names[end] == ' ')) return true;
    }
    return false;
}

class Skeletons {
public:
    Skeletons() {
        readFigures();
        readEffects();
    }

    const FigureData* find(const std::string& name) const {
        auto found = all.find(name);
        return found == all.end() ? nullptr : &found->second;
    }

private:
    // The returned node points into `document`, so the caller must keep the document while it uses
    // the node. If the file is missing, the node is null and loops over its children don't run.
    static pugi::xml_node open(pugi::xml_document& document, const std::string& file, const char* root) {
        auto result = document.load_file(assetPath("skeletons/" + file).c_str());
        if (!result) reportFault(file + ":" + std::to_string(result.offset), result.description());
        return document.child(root);
    }

    void readFigures() {
        pugi::xml_document shared, looks;
        auto figures = open(shared, "figures.xml", "figures");
        // Holds the animations that have no `only`. Figures that no `only` names share this one
        // set.
        const auto common = std::make_shared<const FigureData::Parts>(figureParts(figures, ""));
        for (auto look : open(looks, "looks.xml", "looks").children("look")) {
            const std::string name = look.attribute("figure").value();
            bool own = false;
            for (auto node : figures.children()) own |= listed(node.attribute("only").value(), name);
            addSkeleton(name, own ? std::make_shared<const FigureData::Parts>(figureParts(figures, name)) : common);
        }
    }

    // Collects the animations of a figure. Each also exists for the transformed figure ("TRANS_"), with the same times.
    // A <cast> becomes three animations: "Attack", "Skill" and "Passive".
    static FigureData::Parts figureParts(pugi::xml_node figures, const std::string& figure) {
        FigureData::Parts parts;
        parts.slots = readSlots(figures);
        for (auto node : figures.children()) {
            const bool cast = node.name() == std::string_view("cast");
            if (!cast && node.name() != std::string_view("animation")) continue;
            if (auto only = node.attribute("only"); only && !listed(only.value(), figure)) continue;
            const FigureMotion motion = readMotion(node);
            // A cast named "1" is stored six times: as "Attack1", "Skill1" and "Passive1", and as
            // each of these after "TRANS_". A name that already starts with "TRANS_" doesn't get
            // it a second time.
            for (std::string prefix :
                 cast ? std::vector<std::string>{"Attack", "Skill", "Passive"} : std::vector<std::string>{""})
                for (std::string form : {"", "TRANS_"})
                    if (!motion.animation.name.starts_with("TRANS_") || form.empty())
                        addMotion(parts, motion, form + prefix + motion.animation.name);
        }
        return parts;
    }

    void readEffects() {
        pugi::xml_document document;
        for (auto effect : open(document, "effects.xml", "effects").children("effect")) {
            FigureData::Parts parts;
            for (auto node : effect.children("animation")) {
                FigureMotion motion = readMotion(node);
                // Lists the slot for the whole effect too, with one default stop, so that
                // `hasSlot` finds it without knowing the animation. During this animation its own
                // path still goes first.
                for (auto& [slot, path] : motion.slots) parts.slots.emplace_back(slot, SlotPath{{{}}});
                addMotion(parts, motion, motion.animation.name);
            }
            const auto shared = std::make_shared<const FigureData::Parts>(std::move(parts));
            std::istringstream names(effect.attribute("names").value());
            for (std::string name; names >> name;) addSkeleton(name, shared);
        }
    }

    // Takes the motion by value, so the caller can store it again under another name. The name
    // inside equals the key, which lets `Silhouette::draw` find the motion by `playing()`. A
    // repeated name replaces the earlier motion.
    static void addMotion(FigureData::Parts& parts, FigureMotion motion, const std::string& name) {
        motion.animation.name = name;
        parts.motions[name] = std::move(motion);
    }

    void addSkeleton(const std::string& name, std::shared_ptr<const FigureData::Parts> parts) {
        FigureData& data = all[name];
        data.name = name;
        data.parts = std::move(parts);
    }

    std::unordered_map<std::string, FigureData> all;
};

}  // namespace

// Moves in a straight line between two stops and rests at the first or last one outside them. For
// "0.4:110,20 1.2:20,210" at 0.8, half the way is done, which gives 65,115. Two stops at the same
// time make a jump: the comparison fails for that pair, so nothing is divided by zero.
Vec2 SlotPath::place(double seconds) const {
    if (seconds <= stops.front().at) return stops.front().place;
    for (size_t i = 1; i < stops.size(); ++i) {
        const Stop &from = stops[i - 1], &to = stops[i];
        if (seconds < to.at) return from.place + (to.place - from.place) * ((seconds - from.at) / (to.at - from.at));
    }
    return stops.back().place;
}

Pose FigureMotion::pose(double seconds) const {
    Pose pose = STANDING;
    for (auto& [turn, track] : tracks) pose[size_t(turn)] = track.value(seconds);
    return pose;
}

const FigureMotion* FigureData::Parts::motion(const std::string& animation) const {
    auto found = motions.find(animation);
    return found == motions.end() ? nullptr : &found->second;
}

// A path from the animation `during` goes before the general one of the same name. `during` may be
// null; then only the general slots count.
const SlotPath* FigureData::Parts::slot(const std::string& slot, const FigureMotion* during) const {
    if (during)
        for (auto& [name, path] : during->slots)
            if (name == slot) return &path;
    for (auto& [name, path] : slots)
        if (name == slot) return &path;
    return nullptr;
}

const FigureAnimation* FigureData::animation(const std::string& name) const {
    auto motion = parts->motion(name);
    return motion ? &motion->animation : nullptr;
}

std::vector<std::string> FigureData::animations() const {
    std::vector<std::string> names;
    for (auto& [name, motion] : parts->motions) names.push_back(name);
    std::ranges::sort(names);
    return names;
}

const FigureEvent* FigureData::event(const std::string& animation, const std::string& event) const {
    if (auto motion = parts->motion(animation))
        for (auto& known : motion->animation.events)
            if (known.name == event) return &known;
    return nullptr;
}

// Cuts at the first underscore only: "Skins_L_arm1" leaves "L_arm1", which has index 1 in the
// table and so becomes `Joint(1)`.
std::optional<Joint> skinJoint(std::string_view slot) {
    // The slots' names in the order of `Joint`. Left limbs are those on the side away from the viewer.
    constexpr std::string_view PARTS[JOINTS] = {"Pifeng1", "L_arm1", "L_arm2", "Wuqi2",  "L_leg1",
                                                "L_leg2",  "R_leg1", "R_leg2", "Skirt",  "Body",
                                                "Hair",    "Head",   "Wuqi1",  "R_arm1", "R_arm2"};
    if (!slot.starts_with("Skins_") && !slot.starts_with("Skins1_")) return {};
    auto part = std::ranges::find(PARTS, slot.substr(slot.find('_') + 1));
    if (part == std::end(PARTS)) return {};
    return Joint(part - PARTS);
}

// A joint counts as a slot only if the figure has a look, since `Figure::placeCarriers` needs the
// look to work out where the joint is.
bool FigureData::hasSlot(const std::string& slot) const {
    return parts->slot(slot, nullptr) || (skinJoint(slot) && figureLook(name));
}

Vec2 FigureData::slot(const std::string& slot, const std::string& animation, double seconds) const {
    auto path = parts->slot(slot, parts->motion(animation));
    return path ? path->place(seconds) : Vec2{};
}

// The first call reads the files. The skeletons then stay until the program ends, so callers may
// keep the pointer. For a name without ".json", `find` returns `npos` and `substr` keeps the whole
// name.
const FigureData* figureData(const std::string& name) {
    static const Skeletons skeletons;
    return skeletons.find(name.substr(0, name.find(".json")));
}
