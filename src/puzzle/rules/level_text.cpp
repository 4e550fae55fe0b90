/*
 * Turns the text of the levels into `Level` objects, and a board back into text for reading.
 * `readLevels` hands each line to the `LevelReader` of the current level, which takes it either as
 * a row of the board or as a word with its values. A new level number, or the end of the text,
 * finishes the level before it: missing values are filled in, and the whole is checked. Whatever
 * is wrong throws through `require`, is reported with its place, and costs only the level in which
 * it stands.
 */
#include "puzzle/rules/level_text.h"

#include "engine/fault.h"

namespace puzzle {

namespace {

// clang-format off
const std::map<char, std::string> LETTERS{
    {'.', ""},          {'#', "wall"},       {'^', "gap"},          {'o', "hole"},              {'_', "empty"},
    {'r', "rock"},      {'R', "rock rock"},  {'Q', "rock rock rock"},                           {'b', "wood"},
    {'d', "desert"},    {'D', "desert desert"},                     {'s', "sand"},              {'i', "frost"},
    {'m', "jumper"},    {'M', "bigJumper"},  {'W', "swallower"},    {'p', "poison"},            {'f', "frog"},
    {'k', "crystal"},   {'h', "shell"},      {'F', "flower cd=3"},  {'t', "toy"},               {'u', "ufo"},
    {'y', "disguise"},  {'a', "rabbit isMust=1"},                   {'g', "colourDoor"},        {'w', "windBag count=2"},
    {'x', "flipDoor"},  {'X', "flipDoor closed"},                   {'z', "iceStorm subType=46 eliminateNum=3"},
    {'|', "fenceLeft"}, {'=', "fenceDown"},  {':', "bambooLeft"},   {'-', "bambooDown"},
    {'c', "cloud subType=1"},   {'C', "cloud subType=2"},   {'$', "cloud subType=3"},   {'*', "cloud subType=4"},
    {'@', "cloud subType=5"},
};
// These fields belong to the overlay named last in the cell. `putThings` looks in `PIECE_FIELDS`
// first, so a name that stood in both tables would never reach the overlay.
const std::map<std::string, int8_t Overlay::*> OVERLAY_FIELDS{
    {"subType", &Overlay::subType}, {"eliminateNum", &Overlay::eliminateNum}, {"count", &Overlay::count},
    {"cd", &Overlay::cd},           {"direction", &Overlay::direction},
};
// These fields go to the cell's piece, even if an overlay was named just before.
const std::map<std::string, int8_t Piece::*> PIECE_FIELDS{
    {"value", &Piece::iconIndex},         {"subStep", &Piece::subStep},           {"award", &Piece::award},
    {"barrierType", &Piece::barrierType}, {"subTypeCount", &Piece::subTypeCount}, {"tempItem", &Piece::tempItem},
};
// Words that set the piece's `iconIndex`, so they replace a colour. The words of `PIECE_KINDS` set
// `subType` instead and leave the colour as it is.
const std::map<std::string, Kind> PIECE_VALUES{
    {"crystal", pTYPE_Element_Crystal}, {"toy", pBuffer_TYPE_Toy1}, {"ufo", pTYPE_Element_UFO}, {"swallower", pTYPE_JUMP_MONSTER3},
};
const std::map<std::string, Kind> PIECE_KINDS{
    {"ball", pTYPE_Element_Ball_Step}, {"bomb", pTYPE_Element_Bomb_Barrier}, {"shell", pTYPE_Element_Shell}, {"rabbit", pTYPE_Element_Rabbit},
};
// clang-format on

void require(bool holds, const std::string& otherwise) {
    // The exception must be a `std::runtime_error`, because `readLines` and `readLevels` catch
    // just that type to report it and read on.
    if (!holds) throw std::runtime_error(otherwise);
}

// The kinds that a storm or a bomb may lay. `check` and `checkNumbers` refuse levels that name
// another one.
bool isCover(int kind) {
    return kind == pTYPE_Element_Barrier || kind == pBuffer_TYPE_Freeze || kind == pBuffer_TYPE_IceCube;
}

// Puts the pieces and obstacles that the words name into a cell. `field=value` sets a value of the thing named last.
void putThings(Square& square, LineWords things) {
    // Stays null until the first overlay is named, so `cd=3` without an overlay before it is
    // refused as unknown.
    Overlay* last = nullptr;
    for (std::string word; !(word = things.word()).empty();) {
        if (const size_t sign = word.find('='); sign != std::string::npos) {
            const std::string field = word.substr(0, sign);
            // The range keeps the value within an `int8_t`, so the cast loses nothing.
            const auto value = int8_t(LineWords(word.substr(sign + 1)).number(-1, 127));
            if (field == "isMust") square.piece.isMust = value;
            else if (PIECE_FIELDS.contains(field)) square.piece.*PIECE_FIELDS.at(field) = value;
            else if (last && OVERLAY_FIELDS.contains(field)) last->*OVERLAY_FIELDS.at(field) = value;
            else require(false, "unknown \"" + field + "\"");
            continue;
        }
        const KindFacts* overlay = std::ranges::find(KIND_FACTS, word, &KindFacts::name);
        // `insert` gives null when the cell can't take the overlay. A word that is repeated
        // inserts its kind again: `R` stands for `rock rock` and calls it twice.
        if (overlay != std::end(KIND_FACTS)) require(last = square.insert(overlay->kind), "too much in one cell");
        else
            require(PIECE_VALUES.contains(word) || PIECE_KINDS.contains(word) || word == "disguise",
                    "unknown \"" + word + "\"");
        // These tests follow for overlay words too, so a word that stands in both tables makes an
        // overlay and changes the piece.
        if (PIECE_VALUES.contains(word)) square.piece.iconIndex = int8_t(PIECE_VALUES.at(word));
        if (PIECE_KINDS.contains(word)) square.piece.subType = int8_t(PIECE_KINDS.at(word));
        square.piece.isDisguise |= word == "disguise";
    }
}

// Builds one level from its lines. Use one reader for each level, pass the lines in their order,
// and call `finish` once at the end, because it moves the level out.
class LevelReader {
public:
    // The rows exist from the start, so that lines such as `at` can reach their cells even before
    // the `board` line. The rows of the board later add to what is there.
    LevelReader(int64_t wayPoint, const std::string& goal) : level{wayPoint, goal} { level.rows.resize(pMaxRow); }

    // True from the `board` line until all its rows are in. `readLevels` asks this too, since a
    // row may begin with a digit or `#` and would otherwise pass for a level's number or a
    // comment.
    bool readsBoard() const { return nextRow < boardRows; }
    int64_t wayPoint() const { return level.wayPoint; }

    void line(const std::string& text) {
        if (readsBoard()) return boardLine(text);
        LineWords words(text);
        const std::string name = words.word();
        // Each of the three returns false without touching `words` if it doesn't know the name, so
        // the next one still finds all the values.
        require(goalLine(name, words) || pieceLine(name, words) || obstacleLine(name, text, words),
                "unknown \"" + name + "\"");
    }

    Level finish() {
        // Finds each column's top before `completeToys`, which relies on it. A column with gaps in
        // rows 8 and 7 gets 6; one of gaps alone gets 0.
        for (int col = 1; col <= pMaxCol; ++col) {
            int& top = level.colMaxRow[size_t(col)] = pMaxRow;
            while (top > 0 && at({top, col}).has(pTYPE_HELL)) --top;
        }
        if (level.mode == PVEPlayModelToy) completeToys();
        check();
        return std::move(level);
    }

private:
    // Shares the index rule of `Level::at`. The cast is allowed because `level` itself isn't const
    // here.
    Square& at(Cell cell) { return const_cast<Square&>(level.at(cell)); }

    bool goalLine(const std::string& name, LineWords& words) {
        if (name == "steps") level.gateStep = words.number(1);
        else if (name == "time") level.gateTime = words.number(1);
        else if (name == "stars") level.starCondition = {words.number(1), words.number(1), words.number(1)};
        else if (name == "scores") level.usualScores = {words.number(1), words.number(1), words.number(1)};
        else if (name == "items") level.items = words.numbers();
        else if (name == "calculation") level.caculateType = words.number(0, ElimCalculateType2);
        else if (name == "goal") goal(words);
        else if (name == "toys") toys(words, pBuffer_TYPE_Toy1);
        else if (name == "cargos") toys(words, pTYPE_Element_UFO);
        else if (name == "score") score(words);
        else if (name == "lights")
            level.mode = PVEPlayModelLight, level.passCondition = {{pTYPE_Element_Turbo, words.number(1)}};
        else return false;
        return true;
    }

    bool pieceLine(const std::string& name, LineWords& words) {
        Level::Colours& colours = level.eliminatElements;
        // The value is an argument, so it is read before the columns: `generators 3 1 2` sets
        // columns 1 and 2 to 3.
        auto forColumns = [&](auto& byColumn, auto value) {
            for (int col : words.numbers(1, pMaxCol)) byColumn[size_t(col)] = value;
        };
        if (name == "colours") {
            colours.randomNum = words.number(3, pNormalMax_ICON);
            // Each word starts a list that ends at the next word. `never` fills the excluded
            // colours, and any other word the certain ones; a repeated word replaces its list.
            for (std::string which; !(which = words.word()).empty();)
                (which == "never" ? colours.NotInevitable : colours.Inevitable) = words.numbers(1, pNormalMax_ICON);
        } else if (name == "rate") {
            colours.InevitableRate.push_back({words.number(1, pTYPE_Element_Combinant), words.number(1, 9)});
        } else if (name == "channel") {
            // The column comes first, then its values. A second line for the same column replaces
            // the first.
            auto& channel = colours.channelElemets[size_t(words.number(1, pMaxCol))];
            channel = words.numbers(1, pTYPE_Element_Crystal);
        } else if (name == "generators") forColumns(level.VertexColMaxRow, words.number(1, pMaxRow));
        else if (name == "disguises") forColumns(level.disguiseRate, words.number(0, 100));
        else if (name == "leftFirst") forColumns(level.firstSearch, true);
        else if (name == "portal") level.portals.push_back({words.cell(), words.cell()});
        else if (name == "hiddenPortals") level.showPortals = false;
        else if (name == "board") board(words);
        else return false;
        return true;
    }

    bool obstacleLine(const std::string& name, const std::string& text, LineWords& words) {
        // Gives a letter a meaning for this level, and has to come before the rows that use it.
        // The digits 1 to 8 and the dot can't be changed, as `boardLine` handles them before it
        // looks at the table.
        if (name == "letter") {
            const std::string letter = words.word();
            require(letter.size() == 1, "one letter is wanted");
            letters[letter[0]] = text.substr(text.find(letter, name.size()) + 1);
        } else if (name == "at") {
            // The things begin at the first character that is neither a digit nor a space: in `at
            // 12 13 rock` at index 9. Without any, `npos` is cut to the text's length, and the
            // cells stay as they are.
            const size_t things = std::min(text.find_first_not_of(" 0123456789", name.size()), text.size());
            // Every cell needs its own `LineWords`, since reading uses the words up.
            for (Cell cell : words.cells()) putThings(at(cell), LineWords(text.substr(things)));
        } else if (name == "rabbits") {
            level.randomPutIn = {.step = words.number(), .count = words.number(), .exitRow = words.number(1, pMaxRow)};
            for (Cell hole : words.cells()) level.randomPutIn.position.add(hole);
        } else if (name == "storm") level.randomStorm = {words.number(), words.number(1), words.number(1)};
        else if (name == "swallowers") level.JumperMonster3Info = {words.number(), words.number(), words.numbers()};
        else if (name == "groundhog") groundhog(words.cells());
        else if (name == "snowman") snowman(words);
        else if (name == "blood") level.blood = words.number(1);
        else if (name == "rect")
            level.validRects.push_back({words.number(), words.number(), words.number(), words.number()});
        else if (name == "road") road(words);
        else if (name == "boss")
            level.roadInfo.monster.push_back({words.number(1, 7), words.number(), words.number(1), words.number(1),
                                              words.number(), words.numbers(0, 9)});
        else return false;
        return true;
    }

    void score(LineWords& words) {
        level.mode = PVEPlayModelScore, level.passScore = words.number(1);
        // Only the first `{score}` in the description is replaced by the number.
        const std::string named = "{score}";
        if (const size_t at = level.gateDesc.find(named); at != std::string::npos)
            level.gateDesc.replace(at, named.size(), std::to_string(level.passScore));
    }

    void goal(LineWords& words) {
        for (std::string target; !(target = words.word()).empty();) {
            // `5*20` becomes `5 20`, which reads as type 5 and number 20. Targets add up over
            // several words and lines, whereas `toys` and `lights` replace the whole list.
            std::ranges::replace(target, '*', ' ');
            LineWords parts(target);
            level.passCondition.push_back({parts.number(1), parts.number()});
        }
    }

    void toys(LineWords& words, Kind kind) {
        level.mode = PVEPlayModelToy;
        level.passCondition = {{kind, words.number(1)}};
        for (std::string what; !(what = words.word()).empty();) {
            if (what == "every") level.toys.toyStep = words.number(1);
            else if (what == "landing") level.toys.landingRow = words.number(1, pMaxRow);
            else if (what == "columns") level.toys.pointCols = words.numbers(1, pMaxCol);
            else if (what == "exits")
                for (Cell exit : words.cells()) level.toys.pointouts.add(exit);
            else require(false, "unknown \"" + what + "\"");
        }
    }

    // Unless the level says otherwise, toys enter all open columns and leave at their lowest cells.
    void completeToys() {
        // Both are settled before the loop, because it fills these lists itself: after the first
        // column they would no longer be empty, and the other columns would get nothing.
        const bool anyColumn = level.toys.pointCols.empty(), anyExit = !level.toys.pointouts;
        for (int col = 1; col <= pMaxCol; ++col) {
            const int top = level.colMaxRow[size_t(col)];
            // Climbs past walls, gaps and holes. With a gap in row 1 and a wall in row 2 the exit
            // is row 3; if nothing is left up to `top`, the column has no exit.
            int lowest = 1;
            while (lowest <= top && at({lowest, col}).hasAny(kinds(pTYPE_WALL, pTYPE_HELL, pTYPE_HOLL))) ++lowest;
            if (anyExit && lowest <= top) level.toys.pointouts.add({lowest, col});
            const bool open = top && !at({top, col}).hasAny(BLOCKS_FILL);
            if (anyColumn && open) level.toys.pointCols.push_back(col);
            // Columns that the level names itself must be open as well, or the level is refused.
            require(open || !std::ranges::count(level.toys.pointCols, col),
                    "toys can't enter column " + std::to_string(col));
        }
        require(!level.toys.pointCols.empty(), "toys can enter nowhere");
    }

    void groundhog(const std::vector<Cell>& path) {
        require(path.size() > 1, "a path has two cells or more");
        // The path is stored first, so that its size is the groundhog's number below: the first
        // path gives `subType=1`.
        level.paths.push_back(path);
        for (Cell cell : path) putThings(at(cell), LineWords("light"));
        // The light has to lie in the cell already, because the result of `find` is used at once.
        // Only the first cell starts with its light on.
        at(path.front()).find(pTYPE_Element_Light)->state = 1;
        putThings(at(path.front()), LineWords("groundhog subType=" + std::to_string(level.paths.size())));
    }

    void snowman(LineWords& words) {
        const Cell corner = words.cell();
        const auto count = int8_t(words.number(0, CELL_COUNT));
        int8_t quarter = 0;
        // The snowman covers two by two cells, which carry the quarters 1 to 4 and the same count.
        // If `area` yields fewer than four, the level is refused.
        for (Cell cell : area(corner, shifted(corner, 1, 1)))
            at(cell).put({.value = pTYPE_Element_SnowMan, .subType = ++quarter, .count = count});
        require(quarter == 4, "a snowman needs four cells");
        for (Cell point : words.cells()) level.snowmanPoints.push_back(point);
    }

    void road(LineWords& words) {
        Level::Road& road = level.roadInfo;
        road.initCount = words.number(1);
        // Unlike the road's own cells, this one isn't held to the board's bounds, as it lies
        // before the entrance.
        road.startKey = getRowCol(words.number());
        road.roads = words.cells();
        // Three monsters need a road of five cells or more. This must come before `first` below,
        // which may not ask for more cells than there are.
        require(road.initCount + 2 <= road.totalCount(), "the road is too short");
        for (Cell cell : road.roads) putThings(at(cell), LineWords("road"));
        for (Cell cell : std::span(road.roads).first(size_t(road.initCount)))
            at(cell).piece.subType = pType_Barrier_CNFill;
    }

    void board(LineWords& words) {
        // The height is optional, and without it the board has `pMaxRow` rows. Extra rows are
        // added at the end, which is below the others.
        const std::vector<int> height = words.numbers(pMaxRow, 100);
        boardRows = size_t(height.empty() ? pMaxRow : height[0]);
        nextRow = 0;
        level.rows.resize(boardRows);
    }

    void boardLine(const std::string& text) {
        // The row counts before its length is checked. So a faulty row still uses up its place,
        // and the reader leaves the board after the right number of lines.
        auto& row = level.rows[nextRow++];
        require(text.size() == pMaxCol, "a board has 8 cells a row");
        for (size_t col = 0; col < pMaxCol; ++col) {
            const char letter = text[col];
            if (letter >= '1' && letter <= '8') row[col].piece.iconIndex = int8_t(letter - '0');
            else if (letter != '.') {
                // Has to precede the lookup, because `[]` would add an empty entry for an unknown
                // letter and hide the mistake.
                require(letters.contains(letter), std::string("unknown letter ") + letter);
                putThings(row[col], LineWords(letters[letter]));
            }
        }
    }

    void check() const {
        // `boardRows` is still 0 if there was no `board` line, and `readsBoard` is still true if
        // rows are lacking.
        require(boardRows && !readsBoard(), "its board is missing or too short");
        require(level.gateStep || level.gateTime, "it has neither steps nor a time");
        require(level.passScore || !level.passCondition.empty(), "it has no goal");
        const Level::Colours& colours = level.eliminatElements;
        // The colours drawn at random and the excluded ones must fit into the normal ones
        // together.
        require(colours.randomNum + int(colours.NotInevitable.size()) <= pNormalMax_ICON, "too few colours are left");
        // A storm with step 0 is no storm, so its type doesn't matter.
        require(!level.randomStorm.step || isCover(level.randomStorm.type), "no storm brings that");
        const Level::Road& road = level.roadInfo;
        require(!level.hasClouds() || (road.roads.empty() && level.paths.empty()), "roads and paths can't scroll");
        // Refuses a road without a boss as well as a boss without a road.
        require(road.roads.empty() == road.monster.empty(), "a road and its bosses belong together");
        for (const Level::RoadBoss& boss : road.monster)
            require(!boss.RMCountLevel.empty(), "a boss lacks its monsters' hits");
        for (const auto& row : level.rows)
            for (const Square& square : row) checkNumbers(square);
    }

    void checkNumbers(const Square& square) const {
        require(square.piece.subType != pTYPE_Element_Bomb_Barrier || isCover(square.piece.barrierType),
                "no bomb lays that");
        for (const Overlay& overlay : square.overlays()) {
            const int kind = overlay.value;
            // Kinds not listed here need no numbers and pass. The values are compared with the
            // finished level, for instance with the number of paths, so the order of the lines in
            // the text doesn't matter.
            const bool complete =
                kind == pTYPE_Element_ReScure    ? isColour(overlay.subType) && overlay.count
                : kind == pTYPE_Element_IceStorm ? isCover(overlay.subType) && overlay.subType != pBuffer_TYPE_Freeze
                : kind == pTYPE_Element_Turbo    ? overlay.subType > 0 && overlay.subType <= int(level.paths.size())
                : kind == pTYPE_Locked_Door      ? overlay.subType == DOOR_POST && overlay.direction && overlay.cd
                : kind == pType_Barrier_CNFill   ? !level.roadInfo.roads.empty()
                                                 : true;
            require(complete, "its " + std::string(factsOf(kind).name) + " lacks its numbers");
        }
    }

    Level level;
    // A copy, so that a `letter` line changes nothing for the levels that follow.
    std::map<char, std::string> letters = LETTERS;
    size_t boardRows = 0, nextRow = 0;
};

// Returns the letter by which `printArray` shows an obstacle.
char letterOf(const Overlay& overlay) {
    const std::string_view name = factsOf(overlay.value).name;
    if (overlay.value == pTYPE_Element_Light) return overlay.state ? '+' : ',';
    if (overlay.value == pTYPE_ClosedDoor) return 'X';
    // Goes backwards because small letters sort after capitals: a rock is found as `r` before `R`
    // and `Q`, whose first word is the same. An overlay without a letter shows the capital of its
    // name.
    for (auto letter = LETTERS.rbegin(); letter != LETTERS.rend(); ++letter)
        if (LineWords(letter->second).word() == name) return letter->first;
    return char(std::toupper(name[0]));
}

}  // namespace

// Returns an empty string at the end of the line, which is how the loops over words stop.
std::string LineWords::word() {
    std::string next;
    stream >> next;
    return next;
}

int LineWords::number(int least, int most) {
    int value = 0;
    // A word in the number's place fails here, and so does a number too large for an `int`. Both
    // limits of the range below are allowed values.
    require(bool(stream >> value), "a number is missing");
    require(value >= least && value <= most, std::to_string(value) + " is out of range");
    return value;
}

// Takes numbers up to the first thing that doesn't start with a digit, and leaves that for the
// next call. The list may be empty, and a minus sign ends it.
std::vector<int> LineWords::numbers(int least, int most) {
    std::vector<int> all;
    while (std::isdigit((stream >> std::ws).peek())) all.push_back(number(least, most));
    return all;
}

// Reads a cell's key and refuses one outside the board, so callers may use the result as an index.
Cell LineWords::cell() {
    const Cell cell = getRowCol(number());
    require(checkBound(cell), std::to_string(keyOf(cell)) + " is no cell");
    return cell;
}

std::vector<Cell> LineWords::cells() {
    std::vector<Cell> all;
    while (std::isdigit((stream >> std::ws).peek())) all.push_back(cell());
    return all;
}

// Calls `read` for each line, blank ones included, so the numbers in the reports match the text. A
// `std::runtime_error` ends only its own line.
void readLines(const std::string& text, const std::string& name, const std::function<void(const std::string&)>& read) {
    std::istringstream lines(text);
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        try {
            read(line);
        } catch (const std::runtime_error& error) {
            reportFault(name + ":" + std::to_string(number), error.what());
        }
    }
}

std::map<int64_t, Level> readLevels(const std::string& text, const std::string& name) {
    std::map<int64_t, Level> levels;
    std::optional<LevelReader> reader;
    bool damaged = false;
    auto finish = [&] {
        // Skips a damaged level and clears the mark for the next one.
        if (!reader || std::exchange(damaged, false)) return;
        try {
            // If a number comes twice, the later level replaces the earlier one.
            levels.insert_or_assign(reader->wayPoint(), reader->finish());
        } catch (const std::runtime_error& error) {
            reportFault(name + ": level " + std::to_string(reader->wayPoint()), error.what());
        }
    };
    readLines(text, name, [&](const std::string& line) {
        if (!reader || !reader->readsBoard()) {
            if (line.empty() || line[0] == '#') return;
            if (std::isdigit(static_cast<unsigned char>(line[0]))) {
                finish();
                // The description follows the tab. Without a tab, `npos + 1` is 0, and the whole
                // line with its number becomes the description.
                reader.emplace(std::atoll(line.c_str()), line.substr(line.find('\t') + 1));
                return;
            }
        }
        require(reader.has_value(), "a level's number is missing");
        // The mark is set before the line is read, and taken back only if nothing is thrown.
        // Restoring `before` instead of false keeps an earlier fault of the same level in mind.
        const bool before = std::exchange(damaged, true);
        reader->line(line);
        damaged = before;
    });
    // No further number follows the last level, so it has to be finished here.
    finish();
    return levels;
}

std::string printArray(const BoardState& board) {
    std::string text;
    // Prints the top row first, with four characters for a cell. A piece of value 3 under a rock
    // shows as `3r`.
    for (int row = pMaxRow; row >= 1; --row)
        for (int col = 1; col <= pMaxCol; ++col) {
            const Square& square = board[{row, col}];
            std::string cell = square.piece                ? std::to_string(square.piece.iconIndex)
                               : square.overlays().empty() ? "."
                                                           : "";
            // Only the first overlay is shown. The `!` marks a piece that has more to it than its
            // value, but it gives way to an overlay.
            if (!square.overlays().empty()) cell += letterOf(square.overlays().front());
            else if (square.piece.subType || square.piece.isDisguise || square.piece.tempItem) cell += '!';
            text += cell + (col == pMaxCol ? "\n" : std::string(4 - cell.size(), ' '));
        }
    return text;
}

}  // namespace puzzle
