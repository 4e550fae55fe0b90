// Draws the effects of assets/skeletons/effects.xml: shapes that move, turn, grow and fade, alone or as many copies.
#include "engine/fault.h"
#include "engine/figure_parts.h"
#include "engine/painter.h"
#include "engine/recipe.h"

namespace {

// The values that an effect's keys set. y points upwards; `out` is the distance from the middle of all copies.
enum class Way { X, Y, Out, Scale, Wide, High, Turn, Alpha, Count };
constexpr size_t WAYS = size_t(Way::Count);
// This table and the next are indexed by `Way`, so their order must match it. The names are
// literals, so `.data()` ends with a zero and can serve as a C string.
constexpr std::array<std::string_view, WAYS> WAY_NAMES{"x", "y", "out", "scale", "wide", "high", "turn", "alpha"};
constexpr std::array<double, WAYS> AT_REST{0, 0, 0, 1, 1, 1, 0, 1};

struct Shown {
    Recipe shape;
    std::string name;
    int times = 1;
    double around = 0, from = 0;  // the angle between two copies of a shape, and the first copy's angle, in degrees
    double delay = 0;             // seconds from one copy's start to the next
    Vec2 scatter;                 // the farthest random distance of a copy from its place
    Blend blend = Blend::Normal;
    std::array<Track, WAYS> tracks;

    double value(Way way, double seconds) const {
        const Track& track = tracks[size_t(way)];
        return track.keys.empty() ? AT_REST[size_t(way)] : track.value(seconds);
    }
};

struct Act {
    double seconds = 1;
    bool loop = false;
    std::vector<Shown> parts;
};

// Collects the nodes of shapes, palettes and animations at the start, but reads an animation only
// when `act` is first asked for it. The nodes point into `file`, which must therefore live as long
// as they do.
class Effects {
public:
    Effects() : file(Markup::read("skeletons/effects.xml")) {
        if (!file) return;  // figure_data.cpp has already reported the missing file
        for (auto shape : file->root().children("shape")) shapes[shape.attribute("name").value()] = shape;
        for (auto colours : file->root().children("colours")) palettes[colours.attribute("name").value()] = colours;
        for (auto effect : file->root().children("effect")) {
            std::istringstream names(effect.attribute("names").value());
            for (std::string name; names >> name;)
                for (auto node : effect.children("animation"))
                    acts[name + "/" + node.attribute("name").value()] = {node, {}};
        }
    }

    const Act* act(const std::string& effect, const std::string& animation) {
        auto found = acts.find(effect + "/" + animation);
        if (found == acts.end()) return nullptr;
        // The result is kept per effect name, because that name chooses the default palette: two
        // names of one effect can differ in colour.
        if (!found->second.second) found->second.second = read(found->second.first, effect);
        return &*found->second.second;
    }

private:
    Act read(pugi::xml_node animation, const std::string& effect) const {
        Act act{animation.attribute("seconds").as_double(1), animation.attribute("loop").as_bool(), {}};
        // Length and loop have already been taken from the requested animation; only the shapes
        // come through `like`. The loop goes from one animation to the next until one has a `show`
        // node or no other is found.
        for (auto like = animation; !animation.child("show") && (like = animation.parent().find_child_by_attribute(
                                                                     "name", animation.attribute("like").value()));)
            animation = like;
        for (auto node : animation.children("show")) act.parts.push_back(shown(node, effect));
        return act;
    }

    Shown shown(pugi::xml_node node, const std::string& effect) const {
        Attributes own(*file, node);
        Shown part;
        const std::string shape = own.text("shape");
        if (auto found = shapes.find(shape); found != shapes.end())
            part.shape.chain.push_back({file.get(), found->second});
        else own.fault("no shape " + shape);
        // Without `colours`, the effect's own name picks the palette. A missing palette isn't
        // reported, and the shape is then used without one.
        if (auto found = palettes.find(own.text("colours", effect)); found != palettes.end())
            part.shape.chain.push_back({file.get(), found->second});
        if (!part.shape.chain.empty())
            part.shape.size = Attributes(*file, part.shape.chain[0].second).size("size", {}, {100, 100});
        // `drawingRegion` gets this name for the drawing, so it has to contain what changes the
        // picture. The shape "ring" in the effect "FxRed" gives "effect/ring/FxRed".
        part.name = "effect/" + shape + "/" + own.text("colours", effect);
        part.times = int(own.number("times", 1));
        part.around = own.number("around");
        part.from = own.number("from");
        part.delay = own.number("delay");
        part.scatter = own.pair("scatter", {});
        if (own.flag("glow")) part.blend = Blend::Add;
        // An attribute on the node itself becomes a key at time 0. It goes in before the child
        // keys: alpha 0 here and a child key with alpha 1 at 0.5 give two keys, at 0 and 0.5.
        for (size_t way = 0; way < WAYS; ++way)
            if (own.has(WAY_NAMES[way].data())) part.tracks[way].keys.push_back({0, own.number(WAY_NAMES[way].data())});
        for (auto key : node.children("key")) {
            Attributes values(*file, key);
            const double at = values.number("at");
            for (size_t way = 0; way < WAYS; ++way)
                if (values.has(WAY_NAMES[way].data()))
                    part.tracks[way].keys.push_back({at, values.number(WAY_NAMES[way].data())});
            values.finish();
        }
        own.finish();
        return part;
    }

    std::shared_ptr<const Markup> file;
    std::unordered_map<std::string, pugi::xml_node> shapes, palettes;
    std::unordered_map<std::string, std::pair<pugi::xml_node, std::optional<Act>>> acts;
};

Transform turnedBy(double degrees, Vec2 at) {
    const double angle = degrees * M_PI / 180, c = std::cos(angle), s = std::sin(angle);
    return {c, -s, s, c, at.x, at.y};
}

// A random number from -1 to 1 that stays the same for a copy in every frame.
double chance(int copy, int salt) {
    const auto mixed = uint32_t(copy * 2654435761u + uint32_t(salt) * 40503u);
    // The remainder runs from 0 to 2000, so the result has steps of 0.001. For copy 0 and salt 1,
    // `mixed` is 40503, the shift leaves 158, and the result is -0.842.
    return double((mixed >> 8) % 2001) / 1000 - 1;
}

}  // namespace

void drawEffect(Painter& painter, const std::string& effect, const std::string& animation, double seconds) {
    static Effects effects;
    const Act* act = effects.act(effect, animation);
    if (!act) return;
    const Paint paint = painter.now;
    for (const Shown& part : act->parts) {
        const Size size = part.shape.size;
        for (int copy = 0; copy < part.times; ++copy) {
            double now = seconds - copy * part.delay;
            // A copy whose delay hasn't passed is left out, except in a loop, which looks as if it
            // had been running before. With a delay of 0.2, copy 3 at 0.5 seconds is at -0.1; in a
            // loop of 1 second, `floor` gives -1 and the time becomes 0.9.
            if (now < 0 && !act->loop) continue;
            now = act->loop ? now - std::floor(now / act->seconds) * act->seconds : now;
            auto value = [&](Way way) { return part.value(way, now); };
            const double alpha = value(Way::Alpha), scale = value(Way::Scale);
            const double wide = scale * value(Way::Wide), high = scale * value(Way::High);
            if (alpha <= .01 || wide <= .01 || high <= .01) continue;
            const Vec2 place{value(Way::X) + part.scatter.x * chance(copy, 1),
                             value(Way::Y) + part.scatter.y * chance(copy, 2)};
            // Builds the transform from the outside in: the copy's place and angle, then the step
            // outwards with the copy's own turn, then the size. The size is innermost so that it
            // doesn't stretch `out`. With `from` 30 and `around` 90, copy 2 has an angle of 210
            // degrees.
            Transform whole = turnedBy(part.from + copy * part.around, place);
            whole = turnedBy(value(Way::Turn), {0, value(Way::Out)}).within(whole);
            whole = Transform{wide, 0, 0, high, 0, 0}.within(whole);
            // Each copy starts from the caller's paint; otherwise the tints and transforms of
            // earlier copies would add up.
            painter.now = paint;
            painter.now.transform = whole.within(paint.transform);
            // The cap at 1 keeps the product within a byte. The check above has already dropped
            // copies with an alpha near or below zero.
            painter.now.tint.a = uint8_t(paint.tint.a * std::min(alpha, 1.));
            if (part.blend != Blend::Normal) painter.now.blend = part.blend;
            const Region region = drawingRegion(
                part.name, [&] { return part.shape.svg(false); }, size, painter.pixelsPerPoint());
            painter.picture(region, {-size.w / 2, -size.h / 2, size.w, size.h});
        }
    }
    painter.now = paint;
}
