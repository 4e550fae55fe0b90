// The static tables of `assets/data`: `Repository.Card[id]->Name`. One line of a file may stand for a run of rows,
// which are computed when asked for. assets/data/README.md describes the files.
#pragma once

#include "runtime/tables.h"

// A row of a table. Where there is none it tests false and reads as all defaults. What it points to stays for the run.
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
    size_t offset = 0;   // in the row's struct
    std::string refers;  // tables one of which has a row of this id: "Skill", "Goods Card"
};

// What all tables have in common: reading lines and computing the rows that they stand for.
class TableBase {
public:
    std::string name, file;       // "March", "CampaignRepository"
    std::vector<Column> columns;  // the first one is the key

    // Reads `file`.dat and every `file`.TOPIC.dat beside it. False if a line had no key, so that its row is missing.
    bool load();
    bool read(std::string_view content, const std::string& fileName);
    bool has(int64_t id) const;
    // All ids, rising.
    const std::vector<int64_t>& ids() const;

    // A number or text of a row by its column's name, also through ids: "BuffID1.StatsID.AttackPct".
    std::optional<double> number(int64_t id, std::string_view path) const;
    std::optional<std::string> text(int64_t id, std::string_view path) const;

    // One cell of a line. Row k of a run holds first + amount × k^power, or first × amount^k.
    struct Cell {
        int column = 0;
        char growth = 0;  // '+', '*' or none
        double first = 0, amount = 0, power = 1;
        std::string text;
    };
    struct Line {
        std::string place;  // "CardRepository.dat:14"
        int block = 0;      // lines below one header
        int64_t first = 0, step = 1, count = 1;
        std::vector<Cell> cells;

        // Place of an id in the run, from 0; -1 if it isn't there.
        int64_t position(int64_t id) const;
    };
    const std::vector<Line>& allLines() const { return lines; }
    const Column* column(std::string_view name) const;

protected:
    // Fills a row of this table's struct; false if no line holds the id.
    bool compute(int64_t id, void* row) const;
    void fill(const Line& line, int64_t id, void* row) const;
    std::vector<Line> lines;

private:
    struct Block;
    Block readHeader(const std::vector<std::string>& cells, const std::string& place);
    bool readLine(std::vector<std::string> cells, const Block& block, const std::string& place);
    bool readCell(const Column& column, const std::string& text, int64_t count, Cell& cell) const;

    // Calls `use` with each line that counts for an id, the last one first: of the lines below one header only the
    // last.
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

// What a table's rule changes in a computed row. Most tables have none.
template <class R>
void completeRow(R&) {}
// A hero's slot n stays empty below star n.
template <>
void completeRow(CardRow& row);
// Who names no magic has as much of it as attack.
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
    mutable std::unordered_map<int64_t, R> rows;  // those asked for so far
};

// The lines of one package in file order.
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
    Table<ExpRow> Exp;      // no file: filled at start from constants
    Table<UnionRow> Union;  // no file: empty

    // The 39 tables in the order in which they are loaded, then `Exp` and `Union`.
    const std::vector<TableBase*>& all() const { return tables; }
    const TableBase* named(std::string_view name) const;

private:
    std::vector<TableBase*> tables;
};

extern StaticTables Repository;

// Loads table `index`, 1 to 39; any other index loads nothing. False if a line had no key.
bool readDataFile(int index);
// All of them at once, for tests, tools and the server. A second call does nothing.
void loadRepository();
