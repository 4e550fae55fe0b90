#include "runtime/text.h"

#include "engine/label.h"
#include "host/value.h"

size_t characterLength(std::string_view text, size_t at) {
    auto lead = static_cast<unsigned char>(text[at]);
    size_t length = lead >= 0xf0 && lead < 0xf8   ? 4
                    : lead >= 0xe0 && lead < 0xf0 ? 3
                    : lead >= 0xc0 && lead < 0xe0 ? 2
                                                  : 1;
    if (at + length > text.size()) return 1;
    for (size_t i = 1; i < length; ++i)
        if ((text[at + i] & 0xc0) != 0x80) return 1;
    return length;
}

std::vector<std::string> str2tab(const std::string& text) {
    std::vector<std::string> list;
    for (size_t at = 0, length; at < text.size(); at += length) {
        length = characterLength(text, at);
        list.push_back(text.substr(at, length));
    }
    return list;
}

CharacterCount countStr(const std::string& text) {
    CharacterCount count;
    for (auto& character : str2tab(text)) {
        ++count.all;
        ++(character.size() == 1 ? count.singleByte : count.multiByte);
    }
    return count;
}

std::string tab2Str(const std::vector<std::string>& characters, double width, double fontSize, double scale) {
    std::string text;
    double line = 0;
    for (auto& character : characters) {
        line += fontSize * fontWidth * scale * (character.size() == 1 ? 1 : 2);
        if (line > width) {
            text += '\n';
            line = 0;
        }
        text += character;
    }
    return text;
}

namespace {
std::string versionText(int64_t version, size_t parts, const char* separator) {
    const std::array numbers{version / 100000000, version / 1000000 % 100, version / 1000 % 1000, version % 1000};
    std::string text;
    for (size_t i = 0; i < parts; ++i) text += (i ? separator : "") + std::to_string(numbers[i]);
    return text;
}
}  // namespace

std::string getDotNumberString(int64_t version) { return versionText(version, 3, "."); }
std::string getTotalDotNumberString(int64_t version) { return versionText(version, 4, "."); }
std::string getNoDotString(int64_t version) { return versionText(version, 4, ""); }
std::string getBigVersionString(int64_t version) { return versionText(version, 1, ""); }

std::string getNormalVersionNumber(const std::string& version) {
    std::string digits;
    for (size_t at = 0; at < version.size(); at += 2) digits += version[at];
    return digits;
}

std::string plainNumber(double number) {
    char text[32];
    std::snprintf(text, sizeof text, "%.14g", number);
    return text;
}

std::string getCommaNumberString(int64_t number) {
    std::string text = std::to_string(number);
    int first = number < 0 ? 1 : 0;
    for (int at = int(text.size()) - 3; at > first; at -= 3) text.insert(text.begin() + at, ',');
    return text;
}

std::string getAdaptStringWithLineWidth(const std::string& text, double width, int* count) {
    std::string broken;
    double line = 0;
    int counted = 0;
    for (auto& character : str2tab(text)) {
        broken += character;
        if (character == "\n") {
            line = 0;
            continue;
        }
        ++counted;
        line += character.size() == 1 ? .5 : 1;
        if (line >= width) {
            broken += '\n';
            line = 0;
        }
    }
    if (count) *count = counted;
    return broken;
}

int getTextLines(const std::string& text) { return 1 + int(std::ranges::count(text, '\n')); }

std::string getNumPart(const std::string& text) {
    size_t plus = text.find('+');
    return plus == std::string::npos ? text : text.substr(plus);
}

std::vector<std::string> Split(const std::string& text, const std::string& separator) {
    std::vector<std::string> pieces;
    size_t from = 0;
    for (size_t to; !separator.empty() && (to = text.find(separator, from)) != std::string::npos;
         from = to + separator.size())
        pieces.push_back(text.substr(from, to - from));
    pieces.push_back(text.substr(from));
    return pieces;
}

std::vector<std::string> split(const std::string& text, const std::string& separators) {
    std::vector<std::string> pieces;
    for (size_t from = 0; (from = text.find_first_not_of(separators, from)) != std::string::npos;) {
        size_t to = std::min(text.find_first_of(separators, from), text.size());
        pieces.push_back(text.substr(from, to - from));
        from = to;
    }
    return pieces;
}

std::map<std::string, std::string> GetPayInfoTable(const std::string& given) {
    std::map<std::string, std::string> table;
    Value read = Value::parse(given, nullptr, false);
    if (read.is_object())
        for (auto& [key, value] : read.items())
            table[key] = value.is_string() ? value.get<std::string>() : value.dump();
    return table;
}

bool safeCheck(const std::string& text) { return text.find_first_of("\\'\")(=%") == std::string::npos; }

int CeratAdvancedString(const std::vector<TextSegment>& segments, const TextPlace& place, Node* parent) {
    const double full = place.lineWidth * place.fontSize;
    int lines = 1, tag = place.firstTag;
    double x = 0;
    auto put = [&](const std::string& text, const TextSegment& segment) {
        if (text.empty()) return;
        if (parent) {
            auto label = make<Label>(text, place.fontSize, segment.colour);
            label->tag = ++tag;
            parent->add(at(label, place.start + Vec2{x, -place.lineSpacing * (lines - 1)}, place.anchor));
        }
        x += textWidth(text, place.fontSize);
    };
    for (auto& segment : segments) {
        std::string piece;
        for (auto& character : str2tab(segment.text)) {
            if (x + textWidth(piece + character, place.fontSize) > full && x + piece.size() > 0) {
                put(std::exchange(piece, ""), segment);
                ++lines;
                x = 0;
            }
            piece += character;
        }
        put(piece, segment);
    }
    return lines;
}
