/*
 * Parses XML text into a tree and turns attribute strings into numbers, places, sizes, colours and
 * choices. The text is kept beside the tree, because line numbers in error reports come from
 * counting its line breaks up to an element's offset. Attribute values are read through `has`,
 * which notes the name, and `text`, which fills in the repetition. `finish` compares the noted
 * names with the element's attributes, so it has to come after the last read.
 */
#include "engine/markup.h"

#include <charconv>

#include "engine/fault.h"
#include "engine/files.h"
#include "engine/game_name.h"

Markup::Markup(std::string place, std::string content) : place(std::move(place)), text(std::move(content)) {
    // load_buffer parses a copy, so `text` stays unchanged and the offsets still match it.
    auto result = document.load_buffer(text.data(), text.size());
    // Here plain `place` would be the parameter, which has already been moved from.
    if (!result) reportFault(this->place + ":" + std::to_string(line(result.offset)), result.description());
}

std::shared_ptr<const Markup> Markup::read(const std::string& file) {
    auto content = readFile(assetPath(file));
    if (!content) return nullptr;
    return std::make_shared<Markup>(file.substr(file.rfind('/') + 1), withGameName(std::move(*content)));
}

int Markup::line(ptrdiff_t offset) const {
    auto end = text.begin() + std::clamp<ptrdiff_t>(offset, 0, ptrdiff_t(text.size()));
    return 1 + int(std::count(text.begin(), end, '\n'));
}

void Markup::fault(pugi::xml_node element, const std::string& what) const {
    reportFault(place + ":" + std::to_string(line(element.offset_debug())), what);
}

std::string entryOf(std::string_view list, int index) {
    const int count = 1 + int(std::ranges::count(list, '|'));
    // For "a|b|c" and index 4, 4 % 3 skips one entry and leaves "b|c". `skip` is less than
    // `count`, so a separator is always found.
    for (int skip = index % count; skip > 0; --skip) list.remove_prefix(list.find('|') + 1);
    return std::string(list.substr(0, list.find('|')));
}

bool Attributes::has(const char* name) {
    // `asked` keeps views, not copies, so names must outlive this object, as literals do.
    asked.insert(name);
    return bool(element.attribute(name));
}

std::string Attributes::text(const char* name, const std::string& otherwise) {
    if (!has(name)) return otherwise;
    std::string value = element.attribute(name).value();
    // Repetitions count from 1 and entries from 0: in repetition 2, "a|b{n}" becomes "b{n}" and
    // then "b2". With `repeat` 0 the value stays as written.
    if (repeat && value.find('|') != std::string::npos) value = entryOf(value, repeat - 1);
    const std::string turn = std::to_string(repeat);
    for (size_t at; repeat && (at = value.find("{n}")) != std::string::npos;) value.replace(at, 3, turn);
    return value;
}

double Attributes::number(const char* name, double otherwise) {
    return has(name) ? measure(name, text(name), 0) : otherwise;
}

bool Attributes::flag(const char* name, bool otherwise) {
    return choice<bool>(name, {{"yes", true}, {"no", false}}, otherwise);
}

Colour Attributes::colour(const char* name, Colour otherwise) { return has(name) ? colourOf(text(name)) : otherwise; }

Vec2 Attributes::pair(const char* name, Vec2 otherwise) { return place(name, {}, otherwise); }

Vec2 Attributes::place(const char* name, Size within, Vec2 otherwise) {
    if (!has(name)) return otherwise;
    auto [x, y] = two(name, ',', within);
    return {x, y};
}

Size Attributes::size(const char* name, Size within, Size otherwise) {
    if (!has(name)) return otherwise;
    auto [w, h] = two(name, 'x', within);
    return {w, h};
}

std::pair<double, double> Attributes::two(const char* name, char between, Size whole) {
    const std::string value = text(name);
    const size_t at = value.find(between);
    // A single value is measured against each side: "50%" within 200x100 gives 100 and 50.
    if (at == std::string::npos) return {measure(name, value, whole.w), measure(name, value, whole.h)};
    return {measure(name, std::string_view(value).substr(0, at), whole.w),
            measure(name, std::string_view(value).substr(at + 1), whole.h)};
}

// Reads a length such as "12", "50%" or "100%-12". `whole` is what 100% means.
double Attributes::measure(const char* name, std::string_view word, double whole) {
    double sum = 0;
    const char *at = word.data(), *end = at + word.size();
    auto blanks = [&] {
        while (at != end && *at == ' ') ++at;
    };
    for (blanks(); at != end; blanks()) {
        // from_chars accepts a minus sign but no plus. "100%-12" of 200 is therefore read as 200
        // and -12, which add up to 188.
        if (*at == '+') ++at;
        double term = 0;
        auto [next, error] = std::from_chars(at, end, term);
        if (error != std::errc()) {
            fault(std::string(name) + "=\"" + element.attribute(name).value() + "\" is no number");
            // The terms before the error still count: "12abc" is reported and gives 12.
            return sum;
        }
        at = next;
        if (at != end && *at == '%') {
            term *= whole / 100;
            ++at;
        }
        sum += term;
    }
    return sum;
}

void Attributes::finish() const {
    for (auto attribute : element.attributes())
        if (!asked.contains(attribute.name()))
            fault("<" + std::string(element.name()) + "> has no attribute " + attribute.name());
}
