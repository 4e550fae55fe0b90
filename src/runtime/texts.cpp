#include "runtime/texts.h"

#include <sstream>

#include "engine/fault.h"
#include "engine/files.h"
#include "engine/game_name.h"

using Texts = std::map<int64_t, std::vector<std::string>>;

static Texts readTexts(const std::string& file) {
    Texts texts;
    auto content = readFile(assetPath("data/texts/" + file + ".txt"));
    if (!content) reportFault(file + ".txt", "no such file");
    std::istringstream lines(withGameName(content.value_or("")));
    for (std::string line; std::getline(lines, line);) {
        size_t tab = line.find('\t');
        if (line.empty() || line[0] == '#') continue;
        if (tab == line.npos) reportFault(file + ".txt", "no number: " + line);
        else texts[std::atoll(line.c_str())].push_back(line.substr(tab + 1));
    }
    return texts;
}

const std::vector<std::string>& textLines(const std::string& file, int64_t number) {
    static std::map<std::string, Texts> files;
    auto found = files.find(file);
    if (found == files.end()) found = files.emplace(file, readTexts(file)).first;
    return found->second[number];
}

static std::string wholeText(const std::string& file, int64_t number) {
    std::string text;
    for (const std::string& line : textLines(file, number)) text += (text.empty() ? "" : "\n") + line;
    return text;
}

std::string ruleText(int number) { return wholeText("rules", number); }
std::string g_formatStrs(int number) { return wholeText("numbered", number); }
std::string LoginErrorInforTable(int64_t code) { return wholeText("login_errors", code); }
