#include "runtime/word_filter.h"

#include "engine/fault.h"
#include "engine/files.h"
#include "runtime/text.h"

namespace {
std::vector<std::string> readWords(const std::string& name) {
    auto file = readFile(assetPath("words/" + name));
    if (!file) reportFault("words/" + name, "missing");
    return split(file.value_or(""), "\r\n");
}

bool holdsOneOf(const std::string& text, const std::vector<std::string>& words) {
    return std::ranges::any_of(words, [&](auto& word) { return text.find(word) != std::string::npos; });
}
}  // namespace

bool CheckIsBadWords(const std::string& text) {
    static const auto words = readWords("forbidden.txt");
    return holdsOneOf(text, words);
}

bool CheckIsBadWords1(const std::string& text) {
    static const auto words = readWords("advertising.txt");
    return holdsOneOf(text, words);
}

bool CheckIsSpecialStr(const std::string& text) {
    return std::ranges::any_of(str2tab(text), [](auto& character) {
        auto lead = static_cast<unsigned char>(character[0]);
        return character.size() > 3 || lead == 0 || (character.size() == 1 && lead > 127);
    });
}
