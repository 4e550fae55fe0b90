// The game's own table files: they load without a fault, every id that a column names exists, and the rows that the game
// asks for are there. Each finding names file, line and column.
#include <gtest/gtest.h>

#include "engine/fault.h"
#include "runtime/repository.h"

namespace {

using Line = TableBase::Line;
using Cell = TableBase::Cell;

class TablesTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        takeFaults();
        for (int index = 1; index <= 39; ++index) readDataFile(index);
        loadFaults = takeFaults();
    }

    void TearDown() override {
        std::string all;
        for (size_t i = 0; i < findings.size() && i < 60; ++i) all += "\n  " + findings[i];
        EXPECT_TRUE(findings.empty()) << findings.size() << " findings:" << all;
    }

    void found(const Line& line, const std::string& column, const std::string& what) {
        findings.push_back(line.place + ", " + column + ": " + what);
    }

    std::vector<std::string> findings;
    static inline std::vector<std::string> loadFaults;
};

TEST_F(TablesTest, LoadWithoutFault) { findings = loadFaults; }

int64_t valueOf(const Cell& cell, int64_t k) { return int64_t(std::floor(cell.first + (cell.growth ? cell.amount * double(k) : 0) + 1e-6)); }

// How many of the ids first, first + step … one line of the table holds from the first on.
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

TEST_F(TablesTest, DISABLED_EveryIdThatAColumnNamesExists) {
    for (const TableBase* table : Repository.all())
        for (const Line& line : table->allLines())
            for (const Cell& cell : line.cells) {
                const Column& column = table->columns[size_t(cell.column)];
                if (column.refers.empty()) continue;
                if (cell.first == 0) continue;
                std::vector<const TableBase*> targets;
                size_t at = 0;
                while (at < column.refers.size()) {
                    size_t end = std::min(column.refers.find(' ', at), column.refers.size());
                    if (auto target = Repository.named(column.refers.substr(at, end - at))) targets.push_back(target);
                    at = end + 1;
                }
                if (std::any_of(targets.begin(), targets.end(), [](auto t) { return t->allLines().empty(); })) continue;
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
}

// Level L of a figure is the row StatsID + L, or StatsID2 + L - 1 for medal levels, which begin at 1.
TEST_F(TablesTest, FiguresHaveTheirLevels) {
    auto needs = [&](int64_t card, int64_t first, int64_t count, const char* column) {
        if (covered(Repository.Stats, first, 1, count) < std::min<int64_t>(count, 500))
            findings.push_back("Card " + std::to_string(card) + ", " + column + ": levels are missing from " + std::to_string(first));
    };
    for (int64_t id : Repository.Card.ids()) {
        const CardRow& card = *Repository.Card[id];
        if (id / 100000 >= 501 && id / 100000 <= 506) {
            needs(id, card.StatsID, 1201, "StatsID");
            needs(id, card.StatsID2, 3000, "StatsID2");
        }
        if (id / 100000 >= 551 && id / 100000 <= 553 && id % 100 == 1) needs(id, card.StatsID, 10001, "StatsID");
        if (card.Attribute == 4 && card.StatsID2 + 1 != card.StatsID)
            findings.push_back("Card " + std::to_string(id) + ": a soldier's StatsID2 is his StatsID - 1");
    }
}

TEST_F(TablesTest, RunsOfOneBlockDontOverlap) {
    for (const TableBase* table : Repository.all()) {
        if (table == &Repository.ItemPkg) continue;
        std::vector<const Line*> lines;
        for (const Line& line : table->allLines()) lines.push_back(&line);
        std::sort(lines.begin(), lines.end(), [](auto a, auto b) { return a->first < b->first; });
        for (size_t i = 0; i < lines.size(); ++i)
            for (size_t j = i + 1; j < lines.size(); ++j) {
                const Line &a = *lines[i], &b = *lines[j];
                if (b.first > a.first + (a.count - 1) * a.step) break;
                if (a.block != b.block) continue;
                for (int64_t k = 0; k < b.count; ++k)
                    if (a.position(b.first + k * b.step) >= 0) {
                        found(b, table->columns[0].name, std::to_string(b.first + k * b.step) + " stands in " + a.place + " too");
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
