// The static tables of `assets/data`: `Repository.Card[id]->Name`. One line of a file may stand for a whole run of
// rows; each row is computed when it is first needed. assets/data/README.md describes the files.
#pragma once

#include "runtime/tables.h"

// A row of a table, or no row. A missing row converts to false and has the default value in all columns. The row stays
// valid until the program ends.
template <class R>
class Row {
public:
    Row(const R* row = nullptr) : row(row) {}
    explicit operator bool() const { return row; }
    const R* operator->() const { return &**this; }
    const R& operator*() const {
        static const R NONE;
        return row ? *row : NONE;
    }

private:
    const R* row;
};

enum class CellType { Int, Long, Real, WholeReal, Text, IdleGold };

struct Column {
    std::string name;
    CellType type = CellType::Int;
    size_t offset = 0;   // where the column's value is stored in the row's struct
    std::string refers;  // names of tables whose ids this column holds: "Skill", "Goods Card"
};

// The base class of all tables. It reads the lines of the files and computes the rows that they stand for.
class TableBase {
public:
    std::string name, file;       // name of the table, and of its file: "March", "CampaignRepository"
    std::vector<Column> columns;  // the first column is the key

    // Reads `file`.dat and every `file`.TOPIC.dat. Returns false if a row is missing because its line had no valid key.
    bool load();
    bool read(std::string_view content, const std::string& fileName);
    bool has(int64_t id) const;
    // All ids of the table in ascending order.
    const std::vector<int64_t>& ids() const;

    // Returns a number or text of a row by the name of its column. A path can lead through ids to other tables:
    // "BuffID1.StatsID.AttackPct".
    std::optional<double> number(int64_t id, std::string_view path) const;
    std::optional<std::string> text(int64_t id, std::string_view path) const;

    // One line of a table's file may stand for a whole run of rows. This is one of its cells. Row k of the run gets
    // first + amount × k^power, or first × amount^k.
    struct Cell {
        int column = 0;
        char growth = 0;  // how the value grows along the run: '+', '*' or 0
        double first = 0, amount = 0, power = 1;
        std::string text;
    };
    struct Line {
        std::string place;  // the file and line that this line was read from, "CardRepository.dat:14"
        int block = 0;      // number of the block; a block is the lines below one header
        int64_t first = 0, step = 1, count = 1;
        std::vector<Cell> cells;

        // Returns the position of an id in the run, from 0; -1 if the run doesn't contain it.
        int64_t position(int64_t id) const;
    };
    const std::vector<Line>& allLines() const { return lines; }
    const Column* column(std::string_view name) const;

protected:
    // Fills the struct of a row. Returns false if no line contains the id.
    bool compute(int64_t id, void* row) const;
    void fill(const Line& line, int64_t id, void* row) const;
    std::vector<Line> lines;

private:
    struct Block;
    Block readHeader(const std::vector<std::string>& cells, const std::string& place);
    bool readLine(std::vector<std::string> cells, const Block& block, const std::string& place);
    bool readCell(const Column& column, const std::string& text, int64_t count, Cell& cell) const;

    // Calls `use` with each line of the table's files that applies to an id, beginning with the last. Of each block,
    // only the last such line applies.
    template <class F>
    void eachLine(int64_t id, F use) const;
    struct Found {
        const TableBase* table = nullptr;
        int64_t id = 0;
        const Cell* cell = nullptr;
        int64_t position = 0;
    };
    Found follow(int64_t id, std::string_view path) const;
    std::string written(const std::string& text, int64_t id) const;

    int blocks = 0;
    mutable std::vector<int64_t> sortedIds;
};

// Adjusts a row after it was computed. Most tables don't need this.
template <class R>
void completeRow(R&) {}
// A hero has no skill in slots above the number of stars.
template <>
void completeRow(CardRow& row);
// In the table of stats, a row without a value for magic attacks uses its value for normal attacks.
template <>
void completeRow(StatsRow& row);

template <class R>
class Table : public TableBase {
public:
    Row<R> operator[](int64_t id) const {
        if (auto found = rows.find(id); found != rows.end()) return &found->second;
        R row;
        if (!compute(id, &row)) return {};
        completeRow(row);
        return &rows.emplace(id, std::move(row)).first->second;
    }

private:
    mutable std::unordered_map<int64_t, R> rows;  // the rows that were computed so far
};

// A package: a list of rewards from which drops and chests are drawn. The lines stand in the order of the file.
struct Package {
    std::vector<ItemPkgRow> rows;
    double totalRate = 0;
};

class PackageTable : public TableBase {
public:
    Row<Package> operator[](int64_t id) const;

private:
    mutable std::unordered_map<int64_t, Package> packages;
};

struct StaticTables {
    StaticTables();

    Table<DungeonRow> Dungeon;
    Table<SkillRow> Skill;
    Table<StatsRow> Stats;
    Table<BuffRow> Buff;
    Table<CardRow> Card;
    Table<ItemRow> Item;
    Table<MissionRow> Mission;
    Table<ExpendRow> Expend;
    Table<GoodsRow> Goods;
    Table<UpgradeRow> Upgrade;
    Table<StarRow> Star;
    Table<DropRow> Drop;
    PackageTable ItemPkg;
    Table<AngerRow> Anger;
    Table<RefineRow> Refine;
    Table<ProduceRow> Produce;
    Table<ShopRow> Shop;
    Table<InstanceRow> Instance;
    Table<MirrorRow> Mirror;
    Table<TaskRow> Task;
    Table<FateRow> Fate;
    Table<TowerRow> Tower;
    Table<MarchRow> March;
    Table<RobotnamesRow> Robotnames;
    Table<FlagRow> Flag;
    Table<IntensifyRow> Intensify;
    Table<ExchangeRow> Exchange;
    Table<AchieveRow> Achieve;
    Table<SoulRow> Soul;
    Table<HangUpRow> HangUp;
    Table<DekaronRow> Dekaron;
    Table<AdvancedRow> Advanced;
    Table<OfficeRow> Office;
    Table<MedalRow> Medal;
    Table<MineRow> Mine;
    Table<TreasurehuntRow> Treasurehunt;
    Table<GuidetaskRow> Guidetask;
    Table<RandomRow> Random;
    Table<SuitRow> Suit;
    Table<ExpRow> Exp;      // this table has no file; it is filled at startup from constants
    Table<UnionRow> Union;  // this table has no file and stays empty

    // All tables: the 39 with files in the order in which they are loaded, then `Exp` and `Union`.
    const std::vector<TableBase*>& all() const { return tables; }
    const TableBase* named(std::string_view name) const;

private:
    std::vector<TableBase*> tables;
};

extern StaticTables Repository;

// Loads the file of table `index`, from 1 to 39. Other numbers load nothing. Returns false if a row is missing.
bool readDataFile(int index);
// Loads all tables that aren't loaded yet. Used by tests, tools and the server.
void loadRepository();
