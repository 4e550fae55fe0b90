// Colours by their text.
#include "engine/geometry.h"

#include "engine/fault.h"

Colour colourOf(std::string_view text) {
    // clang-format off
    static const std::map<std::string_view, std::string_view> PALETTE{
        {"paper", "#efe3c4"}, {"ink", "#2a2320"},     {"red", "#b23a2a"},   {"jade", "#3d7a5b"},  {"blue", "#2f4d70"},
        {"gold", "#c8963a"},  {"purple", "#6d3f7a"},  {"grey", "#7b7468"},  {"card", "#f8f0da"},  {"bronze", "#b59f6c"},
        {"sand", "#cdbb8d"},  {"lacquer", "#473c35"}, {"white", "#ffffff"}, {"black", "#000000"},
        {"night", "#1f1a17"},  {"brown", "#4a3c30"}, {"stone", "#6b645b"},  {"ash", "#b9b1a2"},  {"sun", "#ffd24a"},
        {"cream", "#fff7df"},
    };
    // clang-format on
    auto named = PALETTE.find(text);
    std::string_view code = named == PALETTE.end() ? text : named->second;
    bool sound = (code.size() == 7 || code.size() == 9) && code[0] == '#' &&
                 code.find_first_not_of("0123456789abcdefABCDEF", 1) == code.npos;
    if (!sound) {
        reportFault("colour", "\"" + std::string(text) + "\" is neither #rrggbb nor a name of the palette");
        return WHITE;
    }
    auto byte = [&](size_t at) { return uint8_t(std::stoi(std::string(code.substr(at, 2)), nullptr, 16)); };
    return {byte(1), byte(3), byte(5), code.size() == 9 ? byte(7) : uint8_t(255)};
}
