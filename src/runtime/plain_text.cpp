#include "runtime/plain_text.h"

#include "engine/lettering.h"
#include "engine/widgets.h"
#include "runtime/word_filter.h"

namespace {
// The characters that a new name may contain. The game's fonts have all of them, and hardly two look the same. Greek
// and Cyrillic letters are missing because they look like Latin ones.
constexpr std::pair<char32_t, char32_t> NAME_LETTERS[] = {
    {' ', '~'},       {U'·', U'·'},     {U'À', U'ſ'},   {U'‘', U'’'},   {U'“', U'”'},   {U'…', U'…'},
    {U'①', U'⑳'},     {U'★', U'☆'},     {U'♀', U'♀'},   {U'♂', U'♂'},   {U'♠', U'♪'},   {U'、', U'。'},
    {U'々', U'々'},   {U'〇', U'〇'},   {U'《', U'】'}, {U'ぁ', U'ゖ'}, {U'ァ', U'ヺ'}, {U'ー', U'ヾ'},
    {0x3400, 0x4dbf}, {0x4e00, 0x9fff}, {U'가', U'힣'}, {U'！', U'～'}};

bool isNameLetter(char32_t sign) {
    return std::ranges::any_of(NAME_LETTERS, [&](auto& range) { return sign >= range.first && sign <= range.second; });
}

bool isWide(char32_t sign) { return sign >= 0x1100; }  // true for characters as wide as a Chinese one

// Returns the beginning of a name that fits into `room`.
std::u32string cut(const std::u32string& signs, NameRoom room) {
    size_t kept = 0;
    while (kept < signs.size() && room.letters-- > 0 && (room.width -= isWide(signs[kept]) ? 2 : 1) >= 0) ++kept;
    return signs.substr(0, kept);
}
}  // namespace

std::string readableText(std::string_view text) {
    std::u32string signs = signsOf(text);
    std::erase_if(signs, isInvisible);
    while (!signs.empty() && isBlank(signs.back())) signs.pop_back();
    signs.erase(signs.begin(), std::ranges::find_if_not(signs, isBlank));
    return textOf(signs);
}

bool isPlainText(std::string_view text, size_t mostLetters) {
    const std::u32string signs = signsOf(text);
    // Damaged UTF-8 decodes to characters that are encoded differently, so the comparison finds it.
    return !signs.empty() && signs.size() <= mostLetters && textOf(signs) == text &&
           std::ranges::none_of(signs, isInvisible);
}

std::string whyNoName(const std::string& name, NameRoom room) {
    const std::u32string signs = signsOf(name);
    if (signs.empty()) return "名字不能为空";
    if (cut(signs, room) != signs)
        return "名字最多" + std::to_string(std::min(room.letters, room.width / 2)) + "个汉字或" +
               std::to_string(room.letters) + "个字母";
    if (CheckIsBadWords(name)) return "名字不能包含敏感词";
    if (name.starts_with(' ') || name.ends_with(' ') || name.find("  ") != name.npos ||
        std::ranges::any_of(signs, [](char32_t sign) { return sign != ' ' && isBlank(sign); }))
        return "名字不能包含全角或连续的空格";
    if (textOf(signs) != name || !std::ranges::all_of(signs, isNameLetter)) return "名字不能包含表情或特殊符号";
    return "";
}

void boundName(TextField& input, NameRoom room) {
    input.onChange = [&input, room] { input.text = textOf(cut(signsOf(input.text), room)); };
}

std::string madeName(const std::string& name, NameRoom room) {
    std::u32string made;
    for (char32_t sign : signsOf(name)) {
        if (isBlank(sign)) sign = ' ';
        if (isNameLetter(sign) && (sign != ' ' || (!made.empty() && made.back() != ' '))) made += sign;
    }
    const std::string text = readableText(textOf(cut(made, room)));
    return CheckIsBadWords(text) ? "" : text;
}
