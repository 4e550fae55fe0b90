#include "engine/figure_look.h"

#include <pugixml.hpp>

#include "engine/fault.h"
#include "engine/files.h"
#include "engine/pictures.h"

namespace {

// The kinds of parts that a figure's look names, in drawing order.
constexpr std::array LOOK_KINDS{"back", "robe", "face", "beard", "helm", "weapon"};

// The XML elements of a part and the joint that each is drawn for. Arms and legs are drawn twice; those on the side
// away from the viewer are darker.
struct Place {
    const char* element;
    Joint joint;
    bool dark = false;
};
// clang-format off
constexpr Place PLACES[]{
    {"back", Joint::Back},       {"arm", Joint::FarArm, true}, {"fore", Joint::FarFore, true},
      {"leg", Joint::FarLeg, true}, {"shin", Joint::FarShin, true},
    {"leg", Joint::Leg},         {"shin", Joint::Shin},        {"skirt", Joint::Skirt},
    {"body", Joint::Body},       {"hair", Joint::Hair},        {"head", Joint::Head},
    {"weapon", Joint::Weapon},   {"arm", Joint::Arm},          {"fore", Joint::Fore},
};
// clang-format on

const std::map<std::string, std::string> USUAL_COLOURS{{"cloth", "blue"},   {"armour", "#8b7d6b"}, {"trim", "gold"},
                                                       {"skin", "#f1d9b0"}, {"hair", "ink"},       {"metal", "#e9e2d0"},
                                                       {"plume", "red"}};

class Artist {
public:
    Artist(pugi::xml_node look, bool dark) : look(look), dark(dark) {}

    void draw(pugi::xml_node shapes, PartDrawing& into) const {
        for (auto shape : shapes.children()) {
            const std::string_view kind = shape.name();
            const std::string path = shape.attribute("d").value();
            if (kind == "dot") {
                const Vec2 at = pairsOf(shape.attribute("at").value()).front();
                const double radius = shape.attribute("r").as_double();
                grow(into.box, {at.x - radius - 2, at.y - radius - 2}, {at.x + radius + 2, at.y + radius + 2});
                into.shapes += "<circle cx=\"" + number(at.x) + "\" cy=\"" + number(at.y) + "\" r=\"" + number(radius) +
                               "\" fill=\"" + colour(shape) + "\" stroke=\"" + shade(colourOf("ink"), 1) +
                               "\" stroke-width=\"2\"/>";
                continue;
            }
            if (kind == "glyph") {
                drawGlyph(shape, into);
                continue;
            }
            const bool band = kind == "band" || kind == "stripe";
            const double reach = std::max(3., shape.attribute("w").as_double() / 2 + (band ? 3 : 0));
            for (Vec2 at : pairsOf(path)) grow(into.box, at - Vec2{reach, reach}, at + Vec2{reach, reach});
            if (band) {
                const double thick = shape.attribute("w").as_double();
                if (kind == "band") into.shapes += line(path, shade(colourOf("ink"), 1), thick + 6);
                into.shapes += line(path, colour(shape), thick);
                continue;
            }
            const bool filled = kind == "fill", cut = kind == "cut";
            const std::string edge = cut ? shade(colourOf("paper"), dark ? .75 : 1) : shade(colourOf("ink"), 1);
            const double width = shape.attribute("w").as_double(filled ? 3 : 2);
            into.shapes += "<path d=\"" + path + "\" fill=\"" + (filled ? colour(shape) : "none") + "\" stroke=\"" +
                           edge + "\" stroke-width=\"" + number(width) +
                           "\" stroke-linecap=\"round\" stroke-linejoin=\"round\"/>";
        }
    }

    static std::vector<Vec2> pairsOf(std::string text) {
        for (char& c : text)
            if (c == ',' || std::isalpha(static_cast<unsigned char>(c))) c = ' ';
        std::istringstream numbers(text);
        std::vector<Vec2> pairs;
        for (Vec2 at; numbers >> at.x >> at.y;) pairs.push_back(at);
        if (pairs.empty()) pairs.push_back({});
        return pairs;
    }

    static std::string number(double value) {
        char text[32];
        std::snprintf(text, sizeof text, "%.4g", value);
        return text;
    }

private:
    static std::string line(const std::string& path, const std::string& colour, double width) {
        return "<path d=\"" + path + "\" fill=\"none\" stroke=\"" + colour + "\" stroke-width=\"" + number(width) +
               "\" stroke-linecap=\"round\" stroke-linejoin=\"round\"/>";
    }

    void drawGlyph(pugi::xml_node shape, PartDrawing& into) const {
        const auto path = glyphPath(shape.attribute("name").value());
        if (!path) return reportFault("parts.xml", std::string("no glyph ") + shape.attribute("name").value());
        const Vec2 at = pairsOf(shape.attribute("at").value()).front();
        const double size = shape.attribute("size").as_double(60), half = size / 2 + 3;
        grow(into.box, at - Vec2{half, half}, at + Vec2{half, half});
        into.shapes += "<g transform=\"translate(" + number(at.x) + "," + number(at.y) + ") scale(" +
                       number(size / 512) + ") translate(-256,-256)\">" +
                       line(*path, shade(colourOf("ink"), 1), 6 * 512 / size) + "<path d=\"" + *path + "\" fill=\"" +
                       colour(shape) + "\"/></g>";
    }

    static void grow(Rect& box, Vec2 low, Vec2 high) {
        if (box == Rect{}) box = {low.x, low.y, 0, 0};
        const Vec2 far{std::max(box.x + box.w, high.x), std::max(box.y + box.h, high.y)};
        box.x = std::min(box.x, low.x);
        box.y = std::min(box.y, low.y);
        box.w = far.x - box.x;
        box.h = far.y - box.y;
    }

    static std::string shade(Colour colour, double light) {
        auto part = [&](uint8_t value) {
            return int(std::lround(light <= 1 ? value * light : 255 - (255 - value) / light));
        };
        char text[8];
        std::snprintf(text, sizeof text, "#%02x%02x%02x", part(colour.r), part(colour.g), part(colour.b));
        return text;
    }

    // Returns the colour of a shape. Its name may carry a shade: "armour.dark". The figure's look may replace the usual
    // colours.
    std::string colour(pugi::xml_node shape) const {
        std::string name = shape.attribute("as").value();
        double light = dark ? .72 : 1;
        if (size_t dot = name.find('.'); dot != name.npos) {
            light *= name.substr(dot) == ".dark" ? .7 : 1.5;
            name.resize(dot);
        }
        if (auto usual = USUAL_COLOURS.find(name); usual != USUAL_COLOURS.end())
            name = look.attribute(name.c_str()).as_string(usual->second.c_str());
        return shade(colourOf(name), light);
    }

    pugi::xml_node look;
    bool dark;
};

class Wardrobe {
public:
    Wardrobe() {
        load("parts.xml", partsFile);
        load("looks.xml", looksFile);
        for (auto part : partsFile.child("parts").children("part")) parts[part.attribute("name").value()] = part;
        for (auto look : looksFile.child("looks").children("look")) looks[look.attribute("figure").value()] = look;
    }

    const FigureLook* dressed(const std::string& figure) {
        auto made = figures.find(figure);
        if (made != figures.end()) return &made->second;
        auto look = looks.find(figure);
        return look == looks.end() ? nullptr : &(figures[figure] = dress(look->second));
    }

private:
    static void load(const std::string& file, pugi::xml_document& into) {
        auto result = into.load_file(assetPath("skeletons/" + file).c_str());
        if (!result) reportFault(file + ":" + std::to_string(result.offset), result.description());
    }

    pugi::xml_node partNamed(const std::string& name, const std::string& figure) const {
        auto part = parts.find(name);
        if (part != parts.end()) return part->second;
        reportFault("looks.xml: " + figure, "no part " + name);
        return {};
    }

    // Returns the part's drawing for a joint. If the part has none, takes it from the part that its `like` names.
    pugi::xml_node drawing(pugi::xml_node part, const char* element) const {
        auto own = part.child(element);
        auto like = part.attribute("like");
        return own || !like ? own : drawing(partNamed(like.value(), part.attribute("name").value()), element);
    }

    FigureLook dress(pugi::xml_node look) const {
        FigureLook dressed;
        dressed.figure = look.attribute("figure").value();
        dressed.who = look.attribute("who").value();
        dressed.size = look.attribute("size").as_double(1);
        dressed.moves = look.attribute("moves").value();
        for (const char* kind : LOOK_KINDS) {
            const std::string worn = look.attribute(kind).value();
            if (worn.empty()) continue;
            const std::string name = std::string(kind) + "." + worn;
            const auto part = partNamed(name, dressed.figure);
            for (const Place& place : PLACES)
                Artist(look, place.dark).draw(drawing(part, place.element), dressed.parts[size_t(place.joint)]);
            readBuild(part, dressed.build);
            if (part.attribute("grip")) {
                dressed.twoHanded = true;
                dressed.grip = part.attribute("grip").as_double();
            }
        }
        // The hand away from the viewer may hold a second weapon.
        if (const std::string held = look.attribute("hold").value(); !held.empty())
            Artist(look, true)
                .draw(partNamed("weapon." + held, dressed.figure).child("weapon"),
                      dressed.parts[size_t(Joint::FarHold)]);
        for (size_t joint = 0; joint < JOINTS; ++joint)
            frame(dressed.parts[joint], dressed.figure + "/" + std::to_string(joint));
        return dressed;
    }

    // Reads the joints' places from a part that has its own, such as the body of an animal.
    static void readBuild(pugi::xml_node part, Build& build) {
        static const std::pair<const char*, Vec2 Build::*> POINTS[]{{"hip", &Build::hip},
                                                                    {"thigh", &Build::thigh},
                                                                    {"farThigh", &Build::farThigh},
                                                                    {"waist", &Build::waist},
                                                                    {"neck", &Build::neck},
                                                                    {"shoulder", &Build::shoulder},
                                                                    {"farShoulder", &Build::farShoulder},
                                                                    {"back", &Build::back}};
        static const std::pair<const char*, double Build::*> LENGTHS[]{
            {"upperArm", &Build::upperArm}, {"forearm", &Build::forearm}, {"upperLeg", &Build::upperLeg}};
        for (auto [name, point] : POINTS)
            if (auto value = part.attribute(name)) build.*point = Artist::pairsOf(value.value()).front();
        for (auto [name, length] : LENGTHS)
            if (auto value = part.attribute(name)) build.*length = value.as_double();
    }

    static void frame(PartDrawing& part, const std::string& name) {
        if (part.shapes.empty()) return;
        part.name = name;
        part.svg = "<g transform=\"translate(" + Artist::number(-part.box.x) + "," + Artist::number(-part.box.y) +
                   ")\">" + part.shapes + "</g>";
    }

    pugi::xml_document partsFile, looksFile;
    std::unordered_map<std::string, pugi::xml_node> parts, looks;
    std::unordered_map<std::string, FigureLook> figures;
};

}  // namespace

const FigureLook* figureLook(const std::string& figure) {
    static Wardrobe wardrobe;
    return wardrobe.dressed(figure);
}
