// Checks the game's own table files: they load without a fault, every id that a column names exists, and the rows that
// the code asks for are there.
#include "tests/data/tables_test.h"

#include <filesystem>

#include "engine/fault.h"
#include "engine/figure.h"
#include "engine/files.h"
#include "engine/pictures.h"
#include "items/goods_record.h"

namespace {

using Line = TableBase::Line;
using Cell = TableBase::Cell;

TEST_F(TablesTest, LoadWithoutFault) { findings = faultsIn("Repository."); }

int64_t valueOf(const Cell& cell, int64_t k) {
    return int64_t(std::floor(cell.first + (cell.growth ? cell.amount * double(k) : 0) + 1e-6));
}

// Returns how many of the ids first, first + step, … belong to the same line of a table as the first one.
int64_t covered(const TableBase& table, int64_t first, int64_t step, int64_t count) {
    for (const Line& line : table.allLines()) {
        int64_t at = line.position(first);
        if (at < 0) continue;
        if (step == 0) return count;
        if (step % line.step) return 1;
        return std::min(count, (line.count - 1 - at) / (step / line.step) + 1);
    }
    return 0;
}

std::vector<const TableBase*> tablesOf(const Column& column) {
    std::vector<const TableBase*> targets;
    std::istringstream names(column.refers);
    for (std::string name; names >> name;) targets.push_back(Repository.named(name));
    return targets;
}

// Columns that may also hold a plain number ("number") are checked by the tests that know their meaning.
TEST_F(TablesTest, EveryIdThatAColumnNamesExists) {
    for (const TableBase* table : Repository.all())
        for (const Line& line : table->allLines())
            for (const Cell& cell : line.cells) {
                const Column& column = table->columns[size_t(cell.column)];
                auto targets = tablesOf(column);
                if (targets.empty() || !targets.back() || cell.first == 0) continue;
                bool whole = std::floor(cell.amount) == cell.amount;
                for (int64_t k = 0; k < line.count;) {
                    int64_t id = valueOf(cell, k), most = 0;
                    int64_t step = cell.growth && whole ? int64_t(cell.amount) : 0;
                    int64_t left = cell.growth && !whole ? 1 : line.count - k;
                    for (auto target : targets) most = std::max(most, covered(*target, id, step, left));
                    if (!most) {
                        found(line, column.name, "no row " + std::to_string(id) + " in " + column.refers);
                        break;
                    }
                    k += most;
                }
            }
    for (int64_t id : Repository.Goods.ids()) {
        auto goods = Repository.Goods[id];
        bool hero = goods->Subclass == HERO_FRAGMENT && goods->Value,
             box = goods->Subclass == OPENS_AS_BOX && goods->Value;
        if ((hero && !Repository.Card[goods->Value]) || (box && !Repository.Drop[goods->Value]))
            found(Repository.Goods, id, "Value", "no row " + std::to_string(goods->Value));
    }
}

// Level L of a figure is the row StatsID + L, or StatsID2 + L - 1 for medal levels, which begin at 1.
TEST_F(TablesTest, FiguresHaveTheirLevels) {
    auto needs = [&](int64_t card, int64_t first, int64_t count, const char* column) {
        if (covered(Repository.Stats, first, 1, count) < std::min<int64_t>(count, 500))
            found(Repository.Card, card, column, "levels are missing from " + std::to_string(first));
    };
    for (int64_t id : Repository.Card.ids()) {
        const CardRow& card = *Repository.Card[id];
        if (id / 100000 >= 501 && id / 100000 <= 506) {
            needs(id, card.StatsID, 1201, "StatsID");
            needs(id, card.StatsID2, 3000, "StatsID2");
        }
        if (id / 100000 >= 551 && id / 100000 <= 553 && id % 100 == 1) needs(id, card.StatsID, 10001, "StatsID");
        if (card.Attribute == 4 && card.StatsID2 + 1 != card.StatsID)
            found(Repository.Card, id, "StatsID2", "a soldier's is his StatsID - 1");
    }
}

// The icons, portraits, figures and sounds that columns name must exist.
TEST_F(TablesTest, WhatColumnsShowExists) {
    const auto missing = [](const std::string& text) {
        if (text.ends_with(".png") || text.ends_with(".jpg")) return !pictureExists(text);
        if (text.ends_with(".json")) return !figureData(text);
        if (text.ends_with(".mp3"))
            return !std::filesystem::exists(assetPath("sounds/" + text.substr(0, text.size() - 4) + ".wav"));
        return false;
    };
    for (const TableBase* table : Repository.all())
        for (const Column& column : table->columns) {
            if (column.type != CellType::Text) continue;
            for (const Line& line : table->allLines())
                for (int64_t id : {line.first, line.first + (line.count - 1) * line.step})
                    if (auto text = table->text(id, column.name); text && missing(*text))
                        found(line, column.name, "there is no " + *text);
        }
}

// The code asks for these rows without looking whether they exist.
TEST_F(TablesTest, RequiredRowsExist) {
    struct Run {
        const TableBase& table;
        std::vector<int64_t> first;
        int64_t count = 1, step = 1;
    };
    auto& T = Repository;
    // clang-format off
    std::vector<Run> runs{
        {T.Card, {55000001}, 20},
        {T.Card, {55600001}, 13},
        {T.Card, {55300101}, 36, 100},
        {T.Card, {55100101}, 6, 100},
        {T.Card, {55100801}, 10, 100},
        {T.Card, {55200101}, 42, 100},
        {T.Card, {4000001}, 7, 100},
        {T.Card, {4400101}, 7},
        {T.Card, {50700005, 51500001, 51500004, 51500007, 51500010, 56001001, 56002001}},
        {T.Stats, {408000000}, 101},
        {T.Stats, {407000050}, 351},
        {T.Stats, {700000001}, 3000},
        {T.Stats, {900002000}, 7},
        {T.Stats, {900004001}, 41},
        {T.Skill, {29001001, 29002001}, 20},
        {T.Skill, {29013002, 29013003}},
        {T.Skill, {29201001, 29202001, 29203001, 29204001}, 10},
        {T.Buff, {31496001}},
        {T.Anger, {100001}},
        {T.Soul, {10001, 20001, 30001, 40001, 50001}, 9},
        {T.Upgrade, {301001, 302001, 303001}, 25},
        {T.Upgrade, {300101, 300201, 300301, 300401, 300501, 300601}, 25},
        {T.Star, {51100001, 51200001, 51300001, 51400001, 51500001, 51600001}, 6},
        {T.Goods, {500001}, 6},
        {T.Goods, {500071}, 4},
        {T.Goods, {520001}, 23},
        {T.Goods, {530001, 530002, 530013, 530023, 530024, 530026}},
        {T.Goods, {530101}, 20},
        {T.Goods, {540001}, 3},
        {T.Goods, {540005}, 6},
        {T.Item, {10011101, 10021101, 10031101, 10041101, 10012101, 10022101, 10032101, 10042101, 10013101, 10014101, 10024101, 10034101,
                  10044101, 10014201, 10015101, 10025101, 10035101, 10045101, 10015201, 10015301}, 6},
        {T.Item, {10010100, 10020100, 10030100, 10040100, 10050100, 10060100}, 7},
        {T.Item, {11210001, 11250001, 11310001, 11350001, 11410001, 11450001}, 130},
        {T.Item, {110000001}, 12},
        {T.Item, {110000101, 110000102, 110000105, 110000107}},
        {T.Item, {120000001, 140000001}, 7},
        {T.Item, {130000001}, 3},
        {T.Suit, {411, 421, 511, 521, 531}, 6},
        {T.Refine, {20011, 20021, 20031, 20041}, 6},
        {T.Refine, {10000}, 4},
        {T.Random, {11, 21, 31, 41, 51, 61, 71, 81, 91, 101}, 6},
        {T.Intensify, {10001, 20001, 30001, 40001}, 6},
        {T.Medal, {100050}, 996, 10},
        {T.Expend, {0}, 3001},
        {T.Flag, {1}, 20},
        {T.Mission, {1000001}, 10000},
        {T.Mission, {100101}, 6},
        {T.Mission, {100201}, 9},
        {T.Mission, {100301, 100401}, 15},
        {T.Mission, {200101}, 2},
        {T.Mission, {200201}, 3},
        {T.Mission, {200301, 200401}, 5},
        {T.Dekaron, {100001}, 36},
        {T.Instance, {100001, 200001, 300001}, 8},
        {T.Instance, {100011, 100021}, 6},
        {T.Instance, {100031}},
        {T.Tower, {100001}, 99},
        {T.March, {100001}, 15},
        {T.Dungeon, {10001, 10002, 10003, 10004, 10005, 10006}, 6, 10000},
        {T.Mirror, {101, 201, 301, 401, 501, 601}, 6},
        {T.Mine, {1001, 3001}, 100},
        {T.Mine, {2001}, 12},
        {T.Treasurehunt, {1001}, 5},
        {T.HangUp, {100001}, 27},
        {T.Office, {1}, 41},
        {T.Robotnames, {1}, 221},
        {T.Task, {100000}, 24},
        {T.Achieve, {200000, 200301, 200401, 200901, 201001, 201101, 201201, 201701}},
        {T.Achieve, {200001, 200101, 200201, 200501, 200601, 200701, 200801, 201301, 201401, 201501, 201601}, 10},
        {T.Guidetask, {300000}, 16},
        {T.Shop, {101001, 108072, 108073, 108084, 108085, 108094}},
        {T.Shop, {701001}, 12, 1000},
    };
    // clang-format on
    // Heroes by their lowest star, each with all rows that the code finds by the hero's number.
    const std::vector<std::vector<int64_t>> HEROES{
        {10, 11, 15, 31, 32, 39, 42, 43, 44, 51, 52, 53},
        {7, 12, 13, 14, 16, 18, 20, 24, 56, 57, 58, 59, 60, 62, 63},
        {1, 4, 5, 17, 19, 21, 22, 23, 26, 33, 34, 35, 36, 46, 55, 61, 64, 67},
        {8, 25, 29, 30},
    };
    for (int64_t star = 1; star <= 4; ++star)
        for (int64_t hero : HEROES[size_t(star - 1)]) {
            const int64_t first = 50000000 + star * 100000 + hero;
            runs.push_back({T.Card, {first}, 7 - star, 100000});
            runs.push_back({T.Star, {first}, 7 - star, 100000});
            runs.push_back({T.Advanced, {1000001 + hero * 1000}, 12});
            runs.push_back({T.Fate, {hero * 10 + 1}, 2});
            runs.push_back({T.Produce, {first}});
            runs.push_back({T.Skill, {22000001 + hero * 1000}});
            runs.push_back({T.Skill, {23000001 + hero * 1000, 24000001 + hero * 1000}, 150});
            runs.push_back({T.Stats, {700000000 + hero * 10000}, 1201});
            runs.push_back({T.Stats, {700002000 + hero * 10000}, 3000});
            runs.push_back({T.Stats, {700005001 + hero * 10000}, 6});
            runs.push_back({T.Stats, {700005101 + hero * 10000}, 12});
        }
    for (const Run& run : runs)
        for (int64_t first : run.first)
            for (int64_t k = 0; k < run.count; ++k)
                if (!run.table.has(first + k * run.step)) {
                    findings.push_back(run.table.name + ": no row " + std::to_string(first + k * run.step));
                    break;
                }
    // These rows may not exist: their ids mean "none", or lie past the end of a list that the code reads.
    for (auto [table, id] : std::initializer_list<std::pair<const TableBase&, int64_t>>{{T.Skill, 0},
                                                                                        {T.Skill, 1},
                                                                                        {T.Stats, 409003101},
                                                                                        {T.Dekaron, 99997},
                                                                                        {T.Dekaron, 100000},
                                                                                        {T.Dekaron, 100037}})
        if (table.has(id)) findings.push_back(table.name + ": row " + std::to_string(id) + " must not exist");
}

// Every skill mode, target and buff that fights have a rule for must be used by a figure.
TEST_F(TablesTest, FiguresUseEveryRuleOfTheFight) {
    std::set<int> modes, targets, areas, buffs;
    auto useBuff = [&](int id) {
        if (id) buffs.insert(Repository.Buff[id]->Type);
    };
    for (int64_t id : Repository.Card.ids()) {
        if (id / 1000000 < 50) continue;  // figures of the match-3 mode
        const CardRow& card = *Repository.Card[id];
        for (int skillId :
             {card.Skill0, card.SkillID[0], card.SkillID[1], card.SkillID[3], card.TransAttack, card.TransSkill}) {
            if (!skillId) continue;
            const SkillRow& skill = *Repository.Skill[skillId];
            modes.insert(skill.SkillMode);
            targets.insert(skill.Target);
            if (skill.FriendlyBuffID) targets.insert(skill.Target2);
            areas.insert(skill.PointTarget);
            for (int buff : skill.BuffID) useBuff(buff);
            useBuff(skill.OneselfBuffID), useBuff(skill.FriendlyBuffID);
        }
    }
    auto all = [&](const char* what, const std::set<int>& used, int first, int last, const std::set<int>& without) {
        for (int rule = first; rule <= last; ++rule)
            if (used.contains(rule) == without.contains(rule))
                findings.push_back(std::string(what) + " " + std::to_string(rule) +
                                   (used.contains(rule) ? " has no rule" : " is used by nobody"));
    };
    all("SkillMode", modes, 0, 17, {});
    all("Target", targets, 0, 33, {0});
    all("PointTarget", areas, 0, 14, {7, 8, 9, 10, 11});
    all("buff type", buffs, 0, 36, {0, 6, 7});
}

// Several lines of a table file may describe the same row if they stand in different blocks and fill different columns.
TEST_F(TablesTest, RunsOfRowsDontOverlap) {
    auto shareAColumn = [](const Line& a, const Line& b) {
        return std::ranges::find_first_of(a.cells, b.cells, {}, &Cell::column, &Cell::column) != a.cells.end();
    };
    for (const TableBase* table : Repository.all()) {
        if (table == &Repository.ItemPkg) continue;
        std::vector<const Line*> lines;
        for (const Line& line : table->allLines()) lines.push_back(&line);
        std::sort(lines.begin(), lines.end(), [](auto a, auto b) { return a->first < b->first; });
        for (size_t i = 0; i < lines.size(); ++i)
            for (size_t j = i + 1; j < lines.size(); ++j) {
                const Line &a = *lines[i], &b = *lines[j];
                if (b.first > a.first + (a.count - 1) * a.step) break;
                if (a.block != b.block && !shareAColumn(a, b)) continue;
                for (int64_t k = 0; k < b.count; ++k)
                    if (a.position(b.first + k * b.step) >= 0) {
                        found(b, table->columns[0].name,
                              std::to_string(b.first + k * b.step) + " stands in " + a.place + " too");
                        break;
                    }
            }
    }
}

TEST_F(TablesTest, NumbersInTextsResolve) {
    for (const TableBase* table : Repository.all())
        for (const Line& line : table->allLines())
            for (const Cell& cell : line.cells) {
                const Column& column = table->columns[size_t(cell.column)];
                if (column.type != CellType::Text || cell.text.find('{') == std::string::npos) continue;
                for (int64_t id : {line.first, line.first + (line.count - 1) * line.step}) {
                    std::string text = table->text(id, column.name).value_or("{");
                    if (text.find('{') != std::string::npos) found(line, column.name, "unknown number in " + text);
                }
            }
}

}  // namespace
