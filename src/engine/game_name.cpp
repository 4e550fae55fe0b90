#include "engine/game_name.h"

#include "engine/files.h"

const std::string& gameName() {
    static const std::string NAME = [] {
        const std::string file = readFile(assetPath("name.txt")).value_or("");
        return file.substr(0, file.find('\n'));
    }();
    return NAME;
}

std::string withGameName(std::string text) {
    constexpr std::string_view MARK = "{game}";
    for (size_t at = 0; (at = text.find(MARK, at)) != text.npos; at += gameName().size())
        text.replace(at, MARK.size(), gameName());
    return text;
}
