/*
 * Turns the level text into one nested record per level on the first request, and answers later
 * requests from the same map. A line that starts with a digit opens a level and makes it the
 * current one, and the lines after it write their rules into that record. The word board switches
 * to reading rows, which count down from 8 to 1 before rules are read again. A line that throws is
 * reported with its number, and reading goes on with the next.
 */
#include "puzzle/rules/map_condition.h"

#include <sstream>

#include "engine/fault.h"
#include "engine/files.h"

namespace puzzle {

namespace {

enum PlayMode { SCORE = 1, TOYS = 3, LIGHTS = 4, PIECES = 5 };
enum Thing {
    REMOVED = 8,
    BARRIER = 41,
    RECLAIM = 42,
    FREEZE = 45,
    ICE_CUBE = 46,
    TOY = 69,
    LIGHT = 65,
    TURBO = 66,
    SHELL = 53,
    CRYSTAL = 54
};

// clang-format off
// What a letter of a board puts on its cell. Diamonds and shells are the cell's own pieces.
const std::map<char, std::vector<int>> LETTERS{
    {'.', {}},       {'#', {-1}},     {'^', {-2}},  {'o', {-7}},  {'r', {ICE_CUBE}}, {'R', {ICE_CUBE, ICE_CUBE}}, {'s', {FREEZE}}, {'b', {BARRIER}},
    {'d', {RECLAIM}}, {'p', {52}},    {'m', {47}},  {'M', {56}},  {'W', {64}},       {'f', {55}},                 {'F', {57}},     {'c', {59}},
    {'k', {}},       {'h', {}},
};
// clang-format on

// The picture of something to collect.
std::string iconOf(int kind) {
    static const std::map<int, int> PICTURES{{1, 23},  {2, 24},  {3, 25},  {4, 26},  {5, 27},  {6, 28},
                                             {8, 48},  {31, 45}, {41, 29}, {42, 39}, {45, 51}, {46, 40},
                                             {47, 43}, {52, 47}, {54, 36}, {56, 43}, {59, 32}, {64, 43},
                                             {65, 45}, {67, 33}, {68, 54}, {69, 38}, {108, 47}};
    // A kind without an entry gets picture 45: kind 999 gives Demand_45.png.
    auto found = PICTURES.find(kind);
    return "Demand_" + std::to_string(found == PICTURES.end() ? 45 : found->second) + ".png";
}

Value target(int kind, int64_t count) { return {{"type", kind}, {"num", count}, {"icon", iconOf(kind)}}; }

// What the stars of a level pay: coins, and energy from two stars on. Later levels pay more coins.
Value awardsOf(int64_t level) {
    // Up to level 1001 nothing is added, then 10 coins a level until the rise ends at 1000: level
    // 1011 adds 100, level 1101 and later ones 1000.
    const int64_t more = 10 * std::clamp<int64_t>(level - 1001, 0, 100);
    auto award = [](const char* type, const char* icon, int64_t value) {
        return Value{{"type", type}, {"icon", icon}, {"value", value}};
    };
    return Value::array({Value::array({award("Money", "Item16.png", 300 + more)}),
                         Value::array({award("Power", "Item11.png", 2), award("Money", "Item16.png", 500 + more)}),
                         Value::array({award("Power", "Item11.png", 3), award("Money", "Item16.png", 700 + more)})});
}

Value itemsOf(const std::vector<int>& items) {
    Value list = Value::array();
    for (int item : items) list.push_back(Value{{"itemID", item}});
    return list;
}

Value emptyLevel(int64_t level, const std::string& text) {
    return {
        {"gateDesc", text},
        {"caculateType", 1},
        {"pMapName", "map01.tmx"},
        {"wayIcon", "XCUI28_" + std::to_string(65 + level % 5) + ".png"},
        {"awards", awardsOf(level)},
        {"randomStorm", Value::object()},
        {"tempItemData", Value::object()},
        {"pBuffData", Value::object()},
        {"items", itemsOf({110000003, 110000011, 110000005, 110000006, 110000002})},
        {"eliminatElements", {{"randomNum", 5}, {"Inevitable", Value::array()}, {"NotInevitable", Value::array()}}}};
}

// Reads up to the first word that isn't a number. That failed read puts the stream into an error
// state, which has to be cleared before the caller can read the word: "2 7 exits 18" returns 2 and
// 7, and exits comes next.
std::vector<int> numbers(std::istream& words) {
    std::vector<int> all;
    for (int number; words >> number;) all.push_back(number);
    words.clear();
    return all;
}

class Reader {
public:
    std::map<int64_t, Value> levels;

    void line(const std::string& text) {
        // This test has to come first: # at the start of a board row is a cell, but elsewhere it
        // begins a comment.
        if (boardRow > 0) return boardLine(text);
        if (text.empty() || text[0] == '#') return;
        if (std::isdigit(static_cast<unsigned char>(text[0]))) {
            const int64_t number = std::atoll(text.c_str());
            // The text begins after the first tab. Without a tab, npos + 1 wraps to 0, and the
            // whole line becomes the text. A level number that occurs again replaces the earlier
            // record with a fresh one.
            level = &(levels[number] = emptyLevel(number, text.substr(std::min(text.find('\t') + 1, text.size()))));
            return;
        }
        std::istringstream words(text);
        std::string name;
        words >> name;
        // The pointer is tested first because rule dereferences it. A rule above the first level
        // is therefore reported as unknown.
        if (!level || !rule(name, words)) throw std::runtime_error("unknown \"" + name + "\"");
    }

private:
    // Returns false for an unknown name. Where a rule reads with at, a missing number throws
    // instead, and puzzleLevels reports it.
    bool rule(const std::string& name, std::istringstream& words) {
        Value& to = *level;
        if (name == "steps") to["gateStep"] = numbers(words).at(0);
        else if (name == "time") to["gateTime"] = numbers(words).at(0);
        else if (name == "stars") {
            auto stars = numbers(words);
            to["starCondition"] = {
                {"1", stars.at(0)}, {"2", stars.at(1)}, {"3", stars.at(2)}, {"max", stars.at(2) * 2}};
        } else if (name == "colours") colours(words);
        else if (name == "goal") goal(words);
        else if (name == "score")
            to["passCondition"][std::to_string(SCORE)] = Value::array({target(numbers(words).at(0), 0)});
        else if (name == "lights")
            to["passCondition"][std::to_string(LIGHTS)] = Value::array({target(LIGHT, numbers(words).at(0))});
        else if (name == "toys") toys(words);
        else if (name == "items") to["items"] = itemsOf(numbers(words));
        else if (name == "groundhog") groundhog(numbers(words));
        else if (name == "ball") {
            auto ball = numbers(words);
            to["ballStepInfo"][std::to_string(ball.at(0))] = {{"step", ball.at(1)}, {"awards", ball.at(2)}};
        } else if (name == "bomb") {
            auto bomb = numbers(words);
            to["bombBarrierInfo"][std::to_string(bomb.at(0))] = {
                {"step", bomb.at(1)}, {"type", bomb.at(2)}, {"num", bomb.at(3)}};
        } else if (name == "rate") {
            std::string kind;
            double share = 0;
            words >> kind >> share;
            to["eliminatElements"]["InevitableRate"][kind] = share;
        } else if (name == "at" || name == "set") {
            std::string key, value;
            words >> key;
            // The value may contain spaces, so it takes the rest of the line. The rule at appends
            // it to a cell's list; set replaces a whole field, even a default one.
            std::getline(words, value);
            if (name == "at") to["pBuffData"][key].push_back(Value::parse(value));
            else to[key] = Value::parse(value);
        } else if (name == "board") boardRow = 8;
        else return false;
        return true;
    }

    void colours(std::istringstream& words) {
        Value& elements = (*level)["eliminatElements"];
        int count = 0;
        std::string always;
        // The word between the count and the colours is dropped: "5 always 1 2" stores 5 and the
        // colours 1 and 2.
        words >> count >> always;
        elements["randomNum"] = count;
        for (int colour : numbers(words)) elements["Inevitable"].push_back(colour);
    }

    void goal(std::istringstream& words) {
        Value& targets = (*level)["passCondition"][std::to_string(PIECES)];
        char star = 0;
        int64_t count = 0;
        // Reads kind, separator and count until a group is incomplete: "1*20 2*15" gives two
        // targets. The separator character isn't checked.
        for (int kind; words >> kind >> star >> count;) targets.push_back(target(kind, count));
    }

    // Lanterns drop into the named columns and leave at the exits; without names, into all columns and out at the
    // lowest cells.
    void toys(std::istringstream& words) {
        int count = 0;
        words >> count;
        Value toy = target(TOY, count);
        toy["toyStep"] = 8;
        // Numbers after columns are columns, and those after any other word are exits: "columns 2
        // 7 exits 18" stores columns 2 and 7 and an exit at row 1, column 8.
        for (std::string what; words >> what;)
            for (int number : numbers(words))
                if (what == "columns") toy["pointCols"].push_back(number);
                else toy["pointouts"].push_back(Value::array({number / 10, number % 10}));
        (*level)["passCondition"][std::to_string(TOYS)] = Value::array({toy});
    }

    // Each cell of the road gets a light that names the first cell as its start. The first cell
    // also gets the turbo, which holds the whole road.
    void groundhog(const std::vector<int>& road) {
        Value& things = (*level)["pBuffData"];
        for (int key : road)
            things[std::to_string(key)].push_back(
                {{"type", LIGHT}, {"path", {{"1", {{"state", 0}, {"sPoint", road.front()}}}}}});
        things[std::to_string(road.front())].push_back({{"type", TURBO}, {"subType", 1}, {"points", road}});
    }

    void boardLine(const std::string& text) {
        if (text.size() != 8) throw std::runtime_error("a board has 8 cells a row");
        for (int column = 1; column <= 8; ++column) {
            const char letter = text[size_t(column - 1)];
            // The first line of a board is row 8, so its second letter has the key 82.
            const std::string key = std::to_string(boardRow * 10 + column);
            auto things = LETTERS.find(letter);
            if (things == LETTERS.end()) throw std::runtime_error(std::string("unknown letter ") + letter);
            for (int thing : things->second) (*level)["pBuffData"][key].push_back(thing);
            // These letters add nothing to pBuffData, so placeExits can still choose their cells
            // as exits.
            if (letter == 'k' || letter == 'h')
                (*level)["nodeInfoExtra"][key]["subType"] = int(letter == 'k' ? CRYSTAL : SHELL);
        }
        if (--boardRow == 0) placeExits();
    }

    // Fills in exits for a level whose toys line names none. It runs once the last board row is
    // read, so the toys line has to stand above that row.
    void placeExits() {
        const std::string toysMode = std::to_string(TOYS);
        if (!level->contains("passCondition") || !(*level)["passCondition"].contains(toysMode)) return;
        Value& toy = (*level)["passCondition"][toysMode][0];
        if (toy.contains("pointouts")) return;
        // Takes the lowest cell of each column that has no entry in pBuffData. If column 3 has an
        // entry in row 1 but none in row 2, its exit is row 2. A full column gets none.
        for (int column = 1; column <= 8; ++column)
            for (int row = 1; row <= 8; ++row)
                if (!(*level)["pBuffData"].contains(std::to_string(row * 10 + column))) {
                    toy["pointouts"].push_back(Value::array({row, column}));
                    break;
                }
    }

    // Points into levels. It stays valid while more levels are added, because a std::map doesn't
    // move its entries.
    Value* level = nullptr;
    int boardRow = 0;
};

}  // namespace

const std::map<int64_t, Value>& puzzleLevels() {
    // The lambda runs once, at the first call. If readFile returns no text, the map stays empty.
    static const std::map<int64_t, Value> levels = [] {
        const std::string name = "puzzle/levels.txt";
        Reader reader;
        std::istringstream lines(readFile(assetPath("data/" + name)).value_or(""));
        int number = 0;
        for (std::string line; std::getline(lines, line);) {
            ++number;
            try {
                reader.line(line);
            } catch (const std::exception& error) {
                reportFault(name + ":" + std::to_string(number), error.what());
            }
        }
        // A plain return would copy the map, since a member isn't moved implicitly.
        return std::move(reader.levels);
    }();
    return levels;
}

const Value& MapCondition(int64_t level) {
    static const Value NONE;
    auto found = puzzleLevels().find(level);
    return found == puzzleLevels().end() ? NONE : found->second;
}

}  // namespace puzzle
