// Reads the table files and computes the rows that their lines stand for.
#include "runtime/repository.h"

#include <charconv>

#include "engine/fault.h"
#include "engine/files.h"
#include "runtime/coin.h"

StaticTables Repository;

namespace {

// Empty parts are kept, so that a line's cells stay aligned with the columns of its header. Even
// an empty text gives one part, so the result always has a first element.
std::vector<std::string> partsOf(std::string_view text, char by) {
    std::vector<std::string> parts;
    for (size_t from = 0;;) {
        size_t to = text.find(by, from);
        std::string_view part = text.substr(from, to == text.npos ? to : to - from);
        while (!part.empty() && part.back() == ' ') part.remove_suffix(1);
        while (!part.empty() && part.front() == ' ') part.remove_prefix(1);
        parts.emplace_back(part);
        if (to == text.npos) return parts;
        from = to + 1;
    }
}

// Reads a number at the beginning of a text and removes it, with the spaces behind it.
template <class T>
bool take(std::string_view& text, T& number) {
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc()) return false;
    text.remove_prefix(size_t(end - text.data()));
    text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
    return true;
}

bool takeWord(std::string_view& text, std::string_view word) {
    if (!text.starts_with(word)) return false;
    text.remove_prefix(word.size());
    text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
    return true;
}

void replaceAll(std::string& text, const std::string& what, const std::string& by) {
    // The search goes on behind the inserted text, so a replacement that contains `what` can't
    // cause an endless loop.
    for (size_t at = text.find(what); at != text.npos; at = text.find(what, at + by.size()))
        text.replace(at, what.size(), by);
}

// Reads an amount and removes it. Idle gold has the form "1.5b", everything else is a plain number.
bool takeAmount(std::string_view& text, bool idleGold, double& number) {
    if (!take(text, number)) return false;
    if (idleGold && !text.empty() && text[0] >= 'a' && text[0] <= 'z') {
        // The letter a stands for a thousand, b for a thousand thousands and so on, so "1.5b" is
        // 1500000.
        number *= std::pow(1000.0, text[0] - 'a' + 1);
        takeWord(text, text.substr(0, 1));
    }
    return true;
}

// Computes a cell's value for the id at position k of its line, where k is 0 for the first id.
// "100+20" gives 160 at k = 3. A power applies to k and not to the amount, so "100+2^2" gives 118
// there. "100*1.5" gives 225 at k = 2.
double valueAt(const TableBase::Cell& cell, int64_t k) {
    if (cell.growth == '+') return cell.first + cell.amount * (cell.power == 1 ? double(k) : std::pow(k, cell.power));
    if (cell.growth == '*') return cell.first * std::pow(cell.amount, k);
    return cell.first;
}

// Rounds down. Values that are only just below a whole number, because of rounding errors, count as whole.
double whole(double value) { return std::floor(value + std::min(1e-3, 1e-9 * std::max(1.0, std::abs(value)))); }

// Formats a number for a text: without its sign and with at most two decimals.
std::string shown(double value) {
    char text[64];
    snprintf(text, sizeof text, "%.2f", std::abs(value));
    std::string number = text;
    // The text always has two decimals here, so only zeros behind the point can go: "12.50"
    // becomes "12.5", and "100.00" becomes "100." and then "100".
    number.erase(number.find_last_not_of('0') + 1);
    if (number.back() == '.') number.pop_back();
    return number;
}

}  // namespace

// The header of a block of lines in a table's file: its columns, the default value of each column's empty cells, and
// names for digits of the key.
struct TableBase::Block {
    struct Head {
        // Stays -1 for a column that the table doesn't know; readLine skips such cells.
        int column = -1;
        std::string otherwise;
    };
    int index = 0;
    std::string keyForm;  // form of the keys, such as "50<S>00<NNN>"; empty if any key is allowed
    std::vector<Head> heads;

    // Finds the named digits of a key. Returns false if the key doesn't have the block's form.
    bool name(const std::string& key, std::vector<std::pair<std::string, std::string>>& names) const {
        // Walks through the form and the key side by side. For "50<S>00<NNN>" and the key 50300012
        // it finds "<S>" as "3" and "<NNN>" as "012". The names keep their angle brackets, because
        // readLine searches the cells for them in that form. The key must end where the form ends.
        size_t at = 0;
        for (size_t i = 0; i < keyForm.size(); ++i) {
            if (keyForm[i] == '<') {
                size_t end = std::min(keyForm.find('>', i), keyForm.size());
                size_t digits = end - i - 1;
                if (at + digits > key.size()) return false;
                names.emplace_back(keyForm.substr(i, digits + 2), key.substr(at, digits));
                at += digits, i = end;
            } else if (at >= key.size() || key[at++] != keyForm[i]) {
                return false;
            }
        }
        return keyForm.empty() || at == key.size();
    }
};

// Returns the place of an id in the line's range, or -1 if the line doesn't contain it. With first
// 100, step 10 and count 5, the id 120 has position 2, while 125 and 150 give -1.
int64_t TableBase::Line::position(int64_t id) const {
    int64_t distance = id - first;
    if (distance < 0 || distance > (count - 1) * step) return -1;
    return distance % step ? -1 : distance / step;
}

const Column* TableBase::column(std::string_view name) const {
    auto found = std::find_if(columns.begin(), columns.end(), [&](const Column& c) { return c.name == name; });
    return found == columns.end() ? nullptr : &*found;
}

// Reads all files whose names begin with the table's file name and a dot, and goes on after a bad
// one. The result is false if a line had to be dropped; unknown columns and bad cells are only
// reported.
bool TableBase::load() {
    bool complete = true;
    lines.clear();
    for (auto& found : assetsIn("data", ".dat")) {
        if (!found.starts_with(file + ".")) continue;
        if (auto content = readFile(assetPath("data/" + found))) complete &= read(*content, found);
    }
    return complete;
}

bool TableBase::read(std::string_view content, const std::string& fileName) {
    Block block;
    bool complete = true;
    int number = 0;
    // ids() builds this list from the lines when it is empty, so it must be emptied whenever lines
    // are added.
    sortedIds.clear();
    while (!content.empty()) {
        size_t end = std::min(content.find('\n'), content.size());
        std::string_view line = content.substr(0, end);
        content.remove_prefix(std::min(end + 1, content.size()));
        ++number;
        if (line.ends_with('\r')) line.remove_suffix(1);
        if (line.find_first_not_of(" \t") == line.npos || line[0] == '#') continue;
        std::string place = fileName + ":" + std::to_string(number);
        auto cells = partsOf(line, '\t');
        // A line whose first cell names the key column starts a new block, and the lines below it
        // follow its columns. `block` is local, so each file needs a header of its own.
        if (cells[0] == columns[0].name || cells[0].starts_with(columns[0].name + "="))
            block = readHeader(cells, place);
        else if (block.heads.empty())
            reportFault(place, "stands above the first line of column names"), complete = false;
        else complete &= readLine(std::move(cells), block, place);
    }
    return complete;
}

TableBase::Block TableBase::readHeader(const std::vector<std::string>& cells, const std::string& place) {
    Block block;
    // eachLine tells blocks apart by this number, so it must differ between all blocks of the
    // table, also across files.
    block.index = ++blocks;
    for (const std::string& cell : cells) {
        size_t equals = std::min(cell.find('='), cell.size());
        std::string name = cell.substr(0, equals);
        Block::Head head{-1, equals < cell.size() ? cell.substr(equals + 1) : ""};
        if (const Column* known = column(name)) head.column = int(known - columns.data());
        else if (!name.empty()) reportFault(place, "unknown column " + name);
        block.heads.push_back(head);
    }
    // In the first cell, the text behind "=" is the form of the keys and not a default value, so
    // it is moved out of the head.
    block.keyForm = std::exchange(block.heads[0].otherwise, "");
    return block;
}

// Turns one line of text into a Line with its range of ids and its filled cells. A bad key drops
// the whole line, whereas a bad cell is reported and left out, and the rest of the line still
// counts.
bool TableBase::readLine(std::vector<std::string> cells, const Block& block, const std::string& place) {
    Line line{place, block.index};
    std::string_view key = cells[0];
    bool valid = take(key, line.first);
    if (valid && takeWord(key, "..")) {
        int64_t last = 0;
        // "100..140 step 10" gives first 100, step 10 and count 5. The last id must be one that
        // the steps reach, so "100..145 step 10" is refused.
        valid = take(key, last) && (!takeWord(key, "step ") || take(key, line.step)) && line.step > 0;
        valid = valid && last >= line.first && (last - line.first) % line.step == 0;
        if (valid) line.count = (last - line.first) / line.step + 1;
    }
    if (!valid || !key.empty()) {
        reportFault(place, "invalid data, repName:" + name + ", " + columns[0].name + " \"" + cells[0] + "\"");
        return false;
    }
    std::vector<std::pair<std::string, std::string>> names;
    // The names take their digits from the first id of a range and keep them for all its ids. A
    // key of another form is reported, but its line is still used.
    if (!block.name(std::to_string(line.first), names))
        reportFault(place, cells[0] + " hasn't the form " + block.keyForm);

    if (cells.size() > block.heads.size()) reportFault(place, "more cells than columns");
    cells.resize(block.heads.size());
    for (size_t i = 1; i < cells.size(); ++i) {
        // An empty cell takes the default of its column's header. If that is empty too, no cell is
        // stored, and the column keeps what an earlier block or the row itself holds.
        std::string& text = cells[i].empty() ? cells[i] = block.heads[i].otherwise : cells[i];
        int index = block.heads[i].column;
        if (text.empty() || index < 0) continue;
        // This comes before the number is read, so that a name can supply some of its digits: with
        // "<S>" as "3", "1<S>00" is read as 1300.
        for (auto& [what, by] : names) replaceAll(text, what, by);
        Cell cell{index};
        if (readCell(columns[size_t(index)], text, line.count, cell)) line.cells.push_back(std::move(cell));
        else reportFault(place, "column " + columns[size_t(index)].name + ": bad number \"" + text + "\"");
    }
    lines.push_back(std::move(line));
    return true;
}

// Reads a cell as text, or as a number that may be followed by growth: an operator, an amount and
// an optional power. Anything left over makes the cell invalid.
bool TableBase::readCell(const Column& column, const std::string& text, int64_t count, Cell& cell) const {
    if (column.type == CellType::Text) {
        cell.text = text;
        return true;
    }
    bool idleGold = column.type == CellType::IdleGold;
    std::string_view rest = text;
    if (!takeAmount(rest, idleGold, cell.first)) return false;
    if (rest.empty()) {
        // Idle gold without growth keeps its text, which fill then shows just as the file has it.
        if (idleGold) cell.text = text;
    } else {
        // A minus counts as adding a negative amount. It stays in the text so that takeAmount
        // reads it as the sign: "500-20" grows by -20.
        cell.growth = rest[0] == '-' ? '+' : rest[0];
        if (rest[0] != '-') rest.remove_prefix(1);
        if ((cell.growth != '+' && cell.growth != '*') || !takeAmount(rest, idleGold, cell.amount)) return false;
        if (takeWord(rest, "^") && !take(rest, cell.power)) return false;
        if (!rest.empty()) return false;
    }
    double most = column.type == CellType::Int ? 2147483647.0 : column.type == CellType::Long ? 9e15 : 1e81;
    // Growth can leave the type's range although the first value fits, so the last id's value is
    // checked too. In an int column, "2000000000+100000000" for three ids ends at 2200000000 and
    // is refused.
    return std::abs(cell.first) <= most && std::abs(valueAt(cell, count - 1)) <= most;
}

bool TableBase::has(int64_t id) const {
    return std::any_of(lines.begin(), lines.end(), [&](const Line& line) { return line.position(id) >= 0; });
}

const std::vector<int64_t>& TableBase::ids() const {
    if (sortedIds.empty()) {
        for (const Line& line : lines)
            for (int64_t k = 0; k < line.count; ++k) sortedIds.push_back(line.first + k * line.step);
        std::sort(sortedIds.begin(), sortedIds.end());
        // Several blocks may contain the same id, which should appear only once.
        sortedIds.erase(std::unique(sortedIds.begin(), sortedIds.end()), sortedIds.end());
    }
    return sortedIds;
}

// Passes the lines that contain an id to `use`, from the last to the first, but only one for each
// block. Within a block the last matching line hides the earlier ones entirely, even where its own
// cells are empty. Lines of different blocks complement each other.
template <class F>
void TableBase::eachLine(int64_t id, F use) const {
    int taken = 0;
    for (auto line = lines.rbegin(); line != lines.rend(); ++line) {
        // Remembering one block is enough because the lines of a block stand together in `lines`.
        if (line->block == taken || line->position(id) < 0) continue;
        taken = line->block;
        use(*line);
    }
}

// Columns that no line gives keep the value that the row came with. Returns false, with the row
// untouched, if no line contains the id.
bool TableBase::compute(int64_t id, void* row) const {
    std::vector<const Line*> found;
    eachLine(id, [&](const Line& line) { found.push_back(&line); });
    // Fills the row from all lines that contain its id, in the order of the file. If two lines give the same column,
    // the later line counts.
    for (auto line = found.rbegin(); line != found.rend(); ++line) fill(**line, id, row);
    return !found.empty();
}

// Writes the id and the line's cells into a row through the columns' offsets, so `row` must point
// to the struct that these columns describe, and the line must contain the id. Columns without a
// cell aren't touched.
void TableBase::fill(const Line& line, int64_t id, void* row) const {
    *reinterpret_cast<int*>(static_cast<char*>(row) + columns[0].offset) = int(id);
    const int64_t k = line.position(id);
    for (const Cell& cell : line.cells) {
        const Column& column = columns[size_t(cell.column)];
        void* place = static_cast<char*>(row) + column.offset;
        double value = valueAt(cell, k);
        switch (column.type) {
            case CellType::Int:
                *static_cast<int*>(place) = int(whole(value));
                break;
            case CellType::Long:
                *static_cast<int64_t*>(place) = int64_t(whole(value));
                break;
            case CellType::Real:
                *static_cast<double*>(place) = value;
                break;
            case CellType::WholeReal:
                *static_cast<double*>(place) = whole(value);
                break;
            case CellType::Text:
                *static_cast<std::string*>(place) = written(cell.text, id);
                break;
            case CellType::IdleGold:
                *static_cast<std::string*>(place) = cell.growth ? coinValue(value) : cell.text;
                break;
        }
    }
}

// Follows a path such as "BuffID1.StatsID.AttackPct" from row to row and returns the cell at its end.
TableBase::Found TableBase::follow(int64_t id, std::string_view path) const {
    size_t dot = std::min(path.find('.'), path.size());
    const Column* first = column(path.substr(0, dot));
    if (!first) return {};
    Found found{this, id};
    // Lines come last to first here, so the first cell found is the one that would win in compute.
    // That gives the same value without building a row.
    eachLine(id, [&](const Line& line) {
        for (const Cell& cell : line.cells)
            if (!found.cell && cell.column == first - columns.data())
                found.cell = &cell, found.position = line.position(id);
    });
    // A known column without a cell still returns this table. The callers then give 0 or an empty
    // text, unlike for a path that leads nowhere.
    if (dot == path.size() || !found.cell) return found;
    int64_t next = int64_t(whole(valueAt(*found.cell, found.position)));
    // A column may refer to several tables, whose names are separated by spaces. The first one
    // that contains the id is followed.
    for (const std::string& table : partsOf(first->refers, ' '))
        if (const TableBase* target = Repository.named(table); target && target->has(next))
            return target->follow(next, path.substr(dot + 1));
    return {};
}

std::optional<double> TableBase::number(int64_t id, std::string_view path) const {
    Found found = follow(id, path);
    if (!found.table) return {};
    return found.cell ? valueAt(*found.cell, found.position) : 0;
}

std::optional<std::string> TableBase::text(int64_t id, std::string_view path) const {
    Found found = follow(id, path);
    if (!found.table) return {};
    return found.cell ? found.table->written(found.cell->text, found.id) : "";
}

// Replaces the paths in braces by the numbers and names that they lead to: "{StatsID.Attack}", "{BuffID1.PlusPctPhy%}"
// for ten-thousandths as a percentage, "{CD/1000}" for milliseconds as seconds. A path that leads nowhere stays as it
// is.
std::string TableBase::written(const std::string& text, int64_t id) const {
    // Shared by all tables, since a path can lead from one to another and back. Beyond five nested
    // texts, the braces are left as they stand.
    static int depth = 0;  // limits the recursion if a text refers to itself
    if (text.find('{') == text.npos || depth > 4) return text;
    ++depth;
    std::string result;
    size_t from = 0;
    for (size_t open; (open = text.find('{', from)) != text.npos;) {
        size_t close = text.find('}', open);
        if (close == text.npos) break;
        result += text.substr(from, open - from);
        std::string path = text.substr(open + 1, close - open - 1);
        bool percent = path.ends_with('%');
        if (percent) path.pop_back();
        double divisor = percent ? 100 : 1;
        if (size_t slash = path.find('/'); slash != path.npos) {
            // A divisor that is missing, unreadable or below 1 counts as 1, which also rules out a
            // division by zero. "{CD/1000}" shows 1500 as "1.5".
            divisor = std::max(1.0, std::atof(path.c_str() + slash + 1));
            path.resize(slash);
        }
        Found found = follow(id, path);
        // The braces are copied as well, so a wrong path stays visible in the text.
        if (!found.table) result += text.substr(open, close - open + 1);
        else if (found.cell && !found.cell->text.empty()) result += found.table->written(found.cell->text, found.id);
        else result += shown(found.cell ? valueAt(*found.cell, found.position) / divisor : 0) + (percent ? "%" : "");
        from = close + 1;
    }
    --depth;
    return result + text.substr(from);
}

template <>
void completeRow(CardRow& row) {
    // Only ids from 50100000 to 50699999 are changed. There, the skills in slots above the row's
    // Star are cleared: with Star 4, slots 5 and 6 become 0. Star must not be negative, since it
    // determines the index.
    if (row.ID / 100000 < 501 || row.ID / 100000 > 506) return;
    for (int slot = row.Star + 1; slot <= 6; ++slot) row.SkillID[size_t(slot - 1)] = 0;
}

template <>
void completeRow(StatsRow& row) {
    // A 0 counts as not given and takes the value of the attack, so a row can't have 0 here while
    // its attack is higher.
    if (row.Magic == 0) row.Magic = row.Attack;
    if (row.MagicPct == 0) row.MagicPct = row.AttackPct;
}

// Unlike compute, this makes a row of its own from each line that contains the id, also from
// several lines of one block, in the order of reading. The finished package is kept for later
// calls. An id without lines gives an empty result, which isn't kept.
Row<Package> PackageTable::operator[](int64_t id) const {
    if (auto found = packages.find(id); found != packages.end()) return &found->second;
    Package package;
    for (const Line& line : lines) {
        if (line.position(id) < 0) continue;
        fill(line, id, &package.rows.emplace_back());
        ItemPkgRow& row = package.rows.back();
        // A line without a greatest count gets its least one, so that the range is never reversed.
        row.MaxCount = std::max(row.MaxCount, row.MinCount);
        package.totalRate += row.ItemRate;
    }
    if (package.rows.empty()) return {};
    return &packages.emplace(id, std::move(package)).first->second;
}

const TableBase* StaticTables::named(std::string_view name) const {
    for (const TableBase* table : tables)
        if (table->name == name) return table;
    return nullptr;
}

constexpr int DATA_FILES = 39;
// Marks the files that were read one by one, so that loadRepository reads only the rest.
static std::array<bool, DATA_FILES> isRead;

// Reads the table with that number, counted from 1 in the order of Repository.all(). Numbers out
// of range do nothing and count as success. The file is marked before loading, so loadRepository
// doesn't try a failed one again.
bool readDataFile(int index) {
    if (index < 1 || index > DATA_FILES) return true;
    isRead[size_t(index - 1)] = true;
    return Repository.all()[size_t(index - 1)]->load();
}

// The order of the tables doesn't matter, because paths to other tables are followed when rows are
// computed and not while files are read.
void loadRepository() {
    for (int index = 1; index <= DATA_FILES; ++index)
        if (!isRead[size_t(index - 1)]) readDataFile(index);
}
