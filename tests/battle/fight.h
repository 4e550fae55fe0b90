// Small fights for tests. A test writes the table rows for them itself: `row(Repository.Skill, "SkillMode=13")`.
#pragma once

#include "battle/rules/world.h"
#include "runtime/repository.h"

// Adds a row to a data table and returns its id. Related rows have ids that differ only in the last three digits. The
// new row is related to no other, and its last three digits belong to no real hero.
inline int row(TableBase& table, const std::string& cells) {
    static int last = 900000501;
    last += 1000;
    std::string head = table.columns[0].name, line = std::to_string(last);
    std::istringstream words(cells);
    for (std::string word; words >> word;) {
        const size_t equals = word.find('=');
        head += "\t" + word.substr(0, equals);
        line += "\t" + word.substr(equals + 1);
    }
    table.read(head + "\n" + line + "\n", "test");
    return last;
}

// Returns the id of a new melee warrior with 1000 HP who hits for 100 each second. `more` adds or replaces Card cells.
inline int fighter(const std::string& more = "", const std::string& stats = "") {
    // Another test may have started a game, which reads the tables again without these rows.
    static int attack = 0, rhythm = 0;
    if (!Repository.Skill[attack]) attack = row(Repository.Skill, "SkillAction1=AttackStrike Target=14 SkillNumber=1");
    if (!Repository.Stats[rhythm]) rhythm = row(Repository.Stats, "AttackInterval=1 AttackIntervalPct=10000");
    const std::string base = std::to_string(row(Repository.Stats, stats.empty() ? "MaxHP=1000 Attack=100" : stats));
    std::string cells =
        "Model=Card001.json StatsID=" + base + " StarID=" + base + " AttackID=" + std::to_string(rhythm);
    for (std::string cell :
         {"Attribute=1", "CardType=1", "PosType=2", "AttackType=1", "Range=3", "Scale=4", "Speed=60", "Distance=40"})
        if ((" " + more).find(" " + cell.substr(0, cell.find('=') + 1)) == std::string::npos) cells += " " + cell;
    if ((" " + more).find(" Skill0=") == std::string::npos) cells += " Skill0=" + std::to_string(attack);
    return row(Repository.Card, cells + " " + more);
}

// A fight whose figures already stand where the test puts them.
class SmallFight : public GameScene {
public:
    explicit SmallFight(int type = CombatTypeInstance) : GameScene(type) { random.SRANDOM(7); }

    void line(std::vector<int> friends, std::vector<int> enemies, double gap = 30) {
        SideEntries mine, theirs;
        for (int id : friends) mine.cards.push_back({.UUID = int64_t(1001 + mine.cards.size()), .DataID = id});
        for (int id : enemies) theirs.cards.push_back({.UUID = int64_t(101 + theirs.cards.size()), .DataID = id});
        line(mine, theirs, gap);
    }
    void line(const SideEntries& friends, const SideEntries& enemies, double gap, double apart = 20) {
        setSides(friends, enemies);
        for (int side : {CardGroupFriend, CardGroupEnemy})
            for (size_t i = 0; i < currentCards[size_t(side)].size(); ++i) {
                Card& card = *currentCards[size_t(side)][i];
                card.setPos(160 + (side == CardGroupFriend ? -1 : 1) * (gap / 2 + apart * double(i)), 300);
                card.groupMoveX = card.posX, card.groupMoveY = card.posY;
                card.isOn = true;
                card.stay();
            }
    }
    Card& hero(size_t i = 0) { return *currentCards[CardGroupFriend][i]; }
    Card& foe(size_t i = 0) { return *currentCards[CardGroupEnemy][i]; }
    void run(double seconds) {
        for (double end = time + seconds - 1e-9; time < end && !isOver;) step();
    }
    // Stops all figures, so that a test sees only what it does itself.
    void hold() {
        for (Card* card : cards) card->isCanDoAction = false;
    }
};

// The table columns of a fighter who never attacks.
constexpr const char* STILL = "Skill0=0";
