#include "engine/recipe.h"

#include <charconv>
#include <filesystem>
#include <numbers>
#include <random>

#include "engine/fault.h"
#include "engine/figure.h"
#include "engine/files.h"
#include "engine/lettering.h"

namespace {

// A family of pictures whose names contain a number or a glyph's name: "Items_%d.jpg", "Player_%03d.jpg",
// "Skill_%g.png".
struct Family {
    std::string before, after;
    bool glyph = false;
    size_t digits = 0;  // the number of digits; 0 for no leading zeros
    int from = 0, to = 0;
    const Markup* file;
    pugi::xml_node element;

    // Returns the variable part of a name; none if the name doesn't belong to the family.
    std::optional<std::string> middle(const std::string& name) const {
        if (name.size() <= before.size() + after.size() || !name.starts_with(before) || !name.ends_with(after))
            return {};
        std::string middle = name.substr(before.size(), name.size() - before.size() - after.size());
        if (glyph) return glyphPath(middle) ? std::optional(middle) : std::nullopt;
        if (middle.size() > 9 || middle.find_first_not_of("0123456789") != std::string::npos) return {};
        const int number = std::stoi(middle);
        return number >= from && number <= to && middle == written(number) ? std::optional(middle) : std::nullopt;
    }
    std::string written(int number) const {
        const std::string text = std::to_string(number);
        return text.size() < digits ? std::string(digits - text.size(), '0') + text : text;
    }
};

struct Book {
    std::vector<std::shared_ptr<const Markup>> files;
    using Entry = std::pair<const Markup*, pugi::xml_node>;
    // A <drawing> isn't a picture of its own. Pictures use it as a part, by naming it in "like".
    std::unordered_map<std::string, Entry> single, drawings;
    std::vector<Family> families;
    std::unordered_map<std::string, std::optional<Recipe>> found;
    std::map<std::string, NumberStyle> numbers;
    std::map<std::string, LandscapeLook> landscapes;
    std::vector<std::string> names;

    Book() {
        for (auto& path : assetsIn("pictures", ".xml")) {
            auto file = Markup::read("pictures/" + path);
            if (!file || std::string_view(file->root().name()) != "pictures") continue;
            files.push_back(file);
            for (auto element : file->root().children()) read(*file, element);
        }
    }

    void read(const Markup& file, pugi::xml_node element) {
        const std::string name = element.attribute("name").value();
        const std::string_view kind = element.name();
        if (kind == "numbers") return readNumbers(file, element);
        if (kind == "landscape")
            return void(landscapes[name] = {readLayers(element.attribute("layers").value()),
                                            element.attribute("weather").value()});
        if (kind == "drawing") return void(drawings.emplace(name, Entry(&file, element)));
        if (kind != "picture") return file.fault(element, "no element <" + std::string(kind) + ">");
        if (name.find('%') != std::string::npos) return readFamily(file, element, name);
        if (!single.emplace(name, Entry(&file, element)).second) file.fault(element, name + " has two recipes");
        names.push_back(name);
    }

    void readFamily(const Markup& file, pugi::xml_node element, const std::string& name) {
        const size_t mark = name.find('%'), kind = name.find_first_of("dg", mark);
        if (kind == std::string::npos) return file.fault(element, name + " needs %d or %g");
        Family family{name.substr(0, mark), name.substr(kind + 1), name[kind] == 'g'};
        family.digits = size_t(std::atoi(name.substr(mark + 1, kind - mark - 1).c_str()));
        family.from = element.attribute("from").as_int(1);
        family.to = element.attribute("to").as_int(0);
        family.file = &file;
        family.element = element;
        if (!family.glyph) {
            if (family.to < family.from) file.fault(element, name + " needs its last number in \"to\"");
            for (int number = family.from; number <= family.to && number < family.from + 60; ++number)
                names.push_back(family.before + family.written(number) + family.after);
        }
        families.push_back(std::move(family));
    }

    // Reads a landscape's layers. Each has a picture, a pace and optionally a drift: "ridge.far .12, clouds .05+2".
    static std::vector<LandscapeLayer> readLayers(std::string text) {
        std::vector<LandscapeLayer> layers;
        std::ranges::replace(text, ',', ' ');
        std::istringstream words(text);
        for (LandscapeLayer layer; words >> layer.picture >> layer.pace; layer.drift = 0) {
            if (words.peek() == '+') words >> layer.drift;
            layers.push_back(layer);
        }
        return layers;
    }

    void readNumbers(const Markup& file, pugi::xml_node element) {
        Attributes own(file, element);
        NumberStyle style;
        const std::string name = own.text("name");
        style.size = own.number("size", style.size);
        style.colour = own.colour("colour", WHITE);
        style.edge = own.colour("edge", {0, 0, 0});
        style.edgeWidth = own.number("width");
        own.finish();
        numbers[name] = style;
    }

    std::optional<Recipe> find(const std::string& name) {
        Recipe recipe;
        if (auto exact = single.find(name); exact != single.end()) {
            recipe.chain.push_back(exact->second);
        } else {
            for (auto& family : families) {
                auto middle = family.middle(name);
                if (!middle) continue;
                recipe.chain.push_back({family.file, family.element});
                recipe.n = *middle;
                if (!family.glyph) recipe.turn = std::stoi(*middle) - family.from;
                break;
            }
        }
        if (recipe.chain.empty()) return {};
        follow(recipe);
        recipe.size = sizeOf(recipe.value("size"));
        recipe.slice = pairOf(recipe.value("slice"));
        recipe.round = std::atof(recipe.value("round").c_str());
        const std::string letters = recipe.value("letters");
        recipe.letters = colourOf(letters.empty() ? "ink" : letters);
        if (const std::string ground = recipe.value("behind"); !ground.empty())
            recipe.ground = colourOf(ground.starts_with('$') ? recipe.value(ground.substr(1)) : ground);
        return recipe;
    }

    void follow(Recipe& recipe) {
        for (std::string like; !(like = recipe.chain.back().second.attribute("like").value()).empty();) {
            auto [file, element] = recipe.chain.back();
            auto drawing = drawings.find(like), picture = single.find(like);
            if ((drawing == drawings.end() && picture == single.end()) || recipe.chain.size() > 8)
                return file->fault(element, "there is no drawing or picture " + like + " for \"like\"");
            recipe.chain.push_back(drawing != drawings.end() ? drawing->second : picture->second);
        }
    }

    static Vec2 pairOf(const std::string& text) {
        const size_t comma = text.find(',');
        const double x = std::atof(text.c_str());
        return {x, comma == std::string::npos ? x : std::atof(text.c_str() + comma + 1)};
    }
    static Size sizeOf(std::string text) {
        std::ranges::replace(text, 'x', ',');
        const Vec2 both = pairOf(text);
        return both.x > 0 && both.y > 0 ? Size{both.x, both.y} : Size{32, 32};
    }
};

Book& book() {
    static Book one;
    return one;
}

class Drawing {
public:
    Drawing(const Recipe& recipe, bool bare) : recipe(recipe), bare(bare) {}

    std::string text() {
        for (auto [file, element] : recipe.chain) {
            if (!element.first_child()) continue;
            for (auto child : element.children()) add(*file, child);
            break;
        }
        return std::move(out);
    }

private:
    // Replaces "$fill" and the like in a value by the attribute of that name. The attribute belongs to the picture, or
    // to one that the picture names in "like".
    std::string filled(const Markup& file, pugi::xml_node element, std::string value) {
        int steps = 0;  // the number of replaced names; it is limited, because a replacement may contain further names
        for (size_t at; (at = value.find('$')) != std::string::npos && ++steps < 20;) {
            size_t end = at + 1;
            while (end < value.size() && isalpha(static_cast<unsigned char>(value[end]))) ++end;
            const std::string name = value.substr(at + 1, end - at - 1);
            const std::string word = recipe.value(name);
            if (word.empty()) file.fault(element, "nothing says what $" + name + " is");
            value.replace(at, end - at, word);
        }
        return value;
    }

    void add(const Markup& file, pugi::xml_node element) {
        const std::string_view name = element.name();
        if (name == "back") {
            if (!bare)
                for (auto child : element.children()) add(file, child);
        } else if (name == "glyph") {
            addGlyph(file, element);
        } else if (name == "text") {
            addText(file, element);
        } else if (name == "ridge") {
            addRidge(file, element);
        } else if (name == "figure") {
            addFigure(file, element);
        } else if (name == "part") {
            addPart(file, element);
        } else if (element.type() == pugi::node_element) {
            out += "<" + std::string(name);
            for (auto attribute : element.attributes()) {
                std::string value = filled(file, element, attribute.value());
                if (attribute.name() == std::string_view("stroke-dasharray")) value = wholeDashes(file, element, value);
                out += " " + std::string(attribute.name()) + "=\"" + value + "\"";
            }
            out += ">";
            for (auto child : element.children()) add(file, child);
            out += "</" + std::string(name) + ">";
        }
    }

    std::string own(const Markup& file, pugi::xml_node element, const char* name, const char* otherwise) {
        return filled(file, element, element.attribute(name).as_string(otherwise));
    }

    // Adjusts the dashes of a circle or rectangle, so that a whole number of them fits around it. Otherwise the outline
    // would end within a dash, and SDL_image would draw stray lines. The factor 1.001 makes the outline end in a gap.
    std::string wholeDashes(const Markup& file, pugi::xml_node element, std::string dashes) {
        const auto length = [&](const char* name) { return std::atof(own(file, element, name, "0").c_str()); };
        const double around = 2 * std::numbers::pi * (length("r") + length("rx")) - 8 * length("rx") +
                              2 * (length("width") + length("height"));
        std::ranges::replace(dashes, ' ', ',');
        const Vec2 dash = Book::pairOf(dashes);
        if (around <= 0) return dashes;
        const double fit = 1.001 * around / (dash.x + dash.y) / std::max(std::round(around / (dash.x + dash.y)), 1.);
        return std::to_string(dash.x * fit) + "," + std::to_string(dash.y * fit);
    }

    void addGlyph(const Markup& file, pugi::xml_node element) {
        const std::string name = own(file, element, "name", ""), fill = own(file, element, "fill", "paper");
        auto path = glyphPath(name);
        if (!path) return file.fault(element, "no glyph " + name);
        const std::string at = own(file, element, "at", "0,0"), size = own(file, element, "size", "20");
        out += "<g transform=\"translate(" + at + ") rotate(" + own(file, element, "turn", "0") + ") scale(" +
               std::to_string(std::atof(size.c_str()) / 512) + ") translate(-256,-256)\"";
        if (element.attribute("opacity")) out += " opacity=\"" + own(file, element, "opacity", "1") + "\"";
        out += ">";
        if (element.attribute("edge"))
            out += "<path fill=\"" + own(file, element, "edge", "") + "\" stroke=\"" + own(file, element, "edge", "") +
                   "\" stroke-width=\"" + own(file, element, "width", "40") + "\" stroke-linejoin=\"round\" d=\"" +
                   *path + "\"/>";
        out += "<path fill=\"" + fill + "\" d=\"" + *path + "\"/></g>";
    }

    // Adds a text, centred at "at".
    void addText(const Markup& file, pugi::xml_node element) {
        const Lettering words = letteringPath(filled(file, element, element.text().get()));
        const double size = std::atof(own(file, element, "size", "10").c_str());
        const std::string path = " d=\"" + words.path + "\"/>";
        out += "<g transform=\"translate(" + own(file, element, "at", "0,0") + ") scale(" + std::to_string(size) +
               ") translate(" + std::to_string(-words.width / 2) + "," + std::to_string(.38) + ")\">";
        if (element.attribute("edge")) {
            const std::string edge = own(file, element, "edge", "ink");
            const double width = 2 * std::atof(own(file, element, "width", "1").c_str()) / size;
            out += "<path fill=\"" + edge + "\" stroke=\"" + edge + "\" stroke-width=\"" + std::to_string(width) +
                   "\" stroke-linejoin=\"round\"" + path;
        }
        out += "<path fill=\"" + own(file, element, "fill", "paper") + "\"" + path + "</g>";
    }

    // Adds a range of mountains. "y" is the height of their foot. The outline repeats after "width", so copies fit
    // beside each other.
    void addRidge(const Markup& file, pugi::xml_node element) {
        auto number = [&](const char* name, const char* otherwise) {
            return std::atof(own(file, element, name, otherwise).c_str());
        };
        const double y = number("y", "0"), height = number("height", "60"), width = number("width", "480"),
                     rough = number("rough", "1");
        std::minstd_rand chance(uint32_t(number("seed", "1")) * 7919);
        std::array<double, 6> phase;
        for (double& one : phase) one = double(chance() % 10000) / 10000 * 2 * std::numbers::pi;
        std::string path = "M0," + std::to_string(y);
        for (double x = 0; x <= width + .1; x += width / 120) {
            double sum = 0;
            for (size_t k = 0; k < phase.size(); ++k)
                sum += std::sin(x / width * 2 * std::numbers::pi * double(k + 1) + phase[k]) / double(k + 1) *
                       (k > 1 ? rough : 1);
            path += " L" + std::to_string(x) + "," + std::to_string(y - (std::abs(sum) + .3) * height);
        }
        out += "<path fill=\"" + own(file, element, "fill", "grey") + "\" d=\"" + path + " L" + std::to_string(width) +
               "," + std::to_string(y) + " Z\"/>";
    }

    // Adds the portrait of a figure, centred at "at". With an "animation", adds the whole figure at one frame of it,
    // with its feet at "at".
    void addFigure(const Markup& file, pugi::xml_node element) {
        const std::string name = own(file, element, "name", ""), animation = own(file, element, "animation", "");
        const double size = std::atof(own(file, element, "size", "34").c_str());
        const double frame = std::atof(own(file, element, "frame", "1").c_str()),
                     frames = std::atof(own(file, element, "of", "1").c_str());
        out += "<g transform=\"translate(" + own(file, element, "at", "17,17") + ") scale(" +
               std::to_string(size / (animation.empty() ? 100 : 200)) + ")" +
               (animation.empty() ? " translate(-50,-50)\">" + figurePortrait(name)
                                  : "\">" + figureFrame(name, animation, (frame - 1) / frames)) +
               "</g>";
    }

    // Adds another picture, centred at "at" and as wide as "size".
    void addPart(const Markup& file, pugi::xml_node element) {
        const std::string name = own(file, element, "picture", "");
        const Recipe* part = depth < 6 ? recipeOf(name) : nullptr;
        if (!part) return file.fault(element, "no picture " + name);
        ++depth;
        const double width = std::atof(own(file, element, "size", "0").c_str());
        out += "<g transform=\"translate(" + own(file, element, "at", "0,0") + ") scale(" +
               std::to_string(width > 0 ? width / part->size.w : 1) + ") translate(" +
               std::to_string(-part->size.w / 2) + "," + std::to_string(-part->size.h / 2) + ")\">" +
               part->svg(element.attribute("bare").as_bool()) + "</g>";
        --depth;
    }

    static inline int depth = 0;
    const Recipe& recipe;
    const bool bare;
    std::string out;
};

}  // namespace

std::string Recipe::value(const std::string& attribute) const {
    if (attribute == "n" && !n.empty()) return n;
    for (auto& link : chain)
        if (auto found = link.second.attribute(attribute.c_str())) return entryOf(found.value(), turn);
    return "";
}

std::string Recipe::svg(bool bare) const { return Drawing(*this, bare).text(); }

const Recipe* recipeOf(const std::string& name) {
    Book& all = book();
    auto known = all.found.find(name);
    if (known == all.found.end()) known = all.found.emplace(name, all.find(name)).first;
    return known->second ? &*known->second : nullptr;
}

std::vector<std::string> pictureNames() { return book().names; }

const LandscapeLook& landscapeLook(const std::string& name) {
    auto& all = book().landscapes;
    auto found = all.find(name);
    if (found != all.end()) return found->second;
    reportFault("pictures", "no landscape " + name);
    static const LandscapeLook NONE;
    return NONE;
}

const NumberStyle& numberStyle(const std::string& style) {
    auto& styles = book().numbers;
    auto found = styles.find(style);
    if (found != styles.end()) return found->second;
    reportFault("theme.xml", "no numbers " + style);
    static const NumberStyle PLAIN;
    return PLAIN;
}
