// Tests the keys of the player-data records and of the server's notes. Saves store values by their names.
#include <gtest/gtest.h>

#include <filesystem>
#include <regex>

#include "engine/files.h"
#include "heroes/card_record.h"

using KeysByStruct = std::map<std::string, std::string>;

// Returns the keys that the sources register, in their order. Most structs are private to a file, so a test can't ask
// them. Some structs have no keys, but are stored by the names of their members.
static KeysByStruct registeredKeys() {
    const std::regex key(R"(registerKeys?\(([^;&]*),\s+&(\w+)::|NLOHMANN_DEFINE_\w+\((\w+), ([^)]*)\))"),
        space(R"(\s+)");
    KeysByStruct keys;
    for (auto& file : std::filesystem::recursive_directory_iterator(assetPath("../src"))) {
        const std::string code = file.path().extension() == ".cpp" ? readFile(file.path()).value() : "";
        if (code.find("registerKey") == std::string::npos) continue;
        for (std::sregex_iterator found(code.begin(), code.end(), key), end; found != end; ++found) {
            const std::string owner = found->str(2) + found->str(3), names = found->str(1) + found->str(4);
            keys[owner] += owner + ": " + std::regex_replace(names, space, " ") + "\n";
        }
    }
    return keys;
}

TEST(Records, KeysKeepTheirNamesAndOrder) {
    KeysByStruct registered = registeredKeys(), listed;
    for (auto& [owner, keys] : registered) listed[owner];
    std::istringstream lines(readFile(assetPath("../tests/net/keys.txt")).value());
    for (std::string line; std::getline(lines, line);) listed[line.substr(0, line.find(':'))] += line + "\n";
    for (auto& [owner, keys] : listed)
        EXPECT_EQ(keys, registered[owner])
            << "If you have renamed a key, give it back its old name. Otherwise all players lose what is stored under "
               "it.\n"
               "If you have added or removed a key, change tests/net/keys.txt in the same way.";
}

TEST(Records, AcceptOnlyValuesOfTheRightType) {
    CardRecord card;
    const auto& keys = keysOf<CardRecord>();
    EXPECT_TRUE(keys.set(card, keys.code("Skill5Lv"), 7));
    EXPECT_EQ(card.SkillLv[4], 7);
    EXPECT_TRUE(keys.set(card, keys.code("HP"), 80.0));
    for (const Value& wrong :
         {Value("80"), Value(80.5), Value(1e300), Value(UINT64_MAX), Value(nullptr), Value::array(), Value(true)})
        EXPECT_FALSE(keys.set(card, keys.code("HP"), wrong)) << wrong;
    EXPECT_EQ(card.HP, 80);
}
