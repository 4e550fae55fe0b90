// Colours by name or code.
#include "engine/geometry.h"

#include "engine/fault.h"

namespace {
const std::map<std::string_view, std::string_view>& palette() {
    // clang-format off
    static const std::map<std::string_view, std::string_view> PALETTE{
        // Colours for text on light backgrounds, and their counterparts for dark ones. Each has a contrast of at least
        // 4.5 to 1 on all backgrounds of its kind.
        {"ink",    "#2a2320"}, {"paper", "#efe3c4"},
        {"grey",   "#625b50"}, {"ash",   "#c9c1b1"},
        {"red",    "#a93324"}, {"rose",  "#ff9a86"},
        {"jade",   "#2f664a"}, {"mint",  "#a7e3a0"},
        {"blue",   "#2f4d70"}, {"sky",   "#b9d8ee"},
        {"purple", "#6d3f7a"}, {"lilac", "#dfaae6"},
        {"amber",  "#82520a"}, {"gold",  "#d6a548"}, {"sun", "#ffd24a"},
        // The colours of backgrounds and lines.
        {"white", "#ffffff"}, {"cream", "#fff7df"}, {"card",    "#f8f0da"}, {"sand",  "#cdbb8d"}, {"bronze", "#b59f6c"},
        {"stone", "#6b645b"}, {"brown", "#4a3c30"}, {"lacquer", "#473c35"}, {"night", "#1f1a17"}, {"black",  "#000000"},
        {"ochre", "#b9791f"},
    };
    // clang-format on
    return PALETTE;
}
}  // namespace

bool isInPalette(std::string_view name) { return palette().contains(name); }

Colour colourOf(std::string_view text) {
    auto named = palette().find(text);
    std::string_view code = named == palette().end() ? text : named->second;
    bool sound = (code.size() == 7 || code.size() == 9) && code[0] == '#' &&
                 code.find_first_not_of("0123456789abcdefABCDEF", 1) == code.npos;
    if (!sound) {
        reportFault("colour", "\"" + std::string(text) + "\" is neither #rrggbb nor a name of the palette");
        return WHITE;
    }
    auto byte = [&](size_t at) { return uint8_t(std::stoi(std::string(code.substr(at, 2)), nullptr, 16)); };
    return {byte(1), byte(3), byte(5), code.size() == 9 ? byte(7) : uint8_t(255)};
}
