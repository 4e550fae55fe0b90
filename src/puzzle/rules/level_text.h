// Levels and boards as text. The head of `assets/data/puzzle/levels.txt` explains the form.
#pragma once

#include <sstream>

#include "puzzle/rules/level.h"

namespace puzzle {

// Reads levels from a text. Faults are reported under the file's `name`, and a level that can't be played is left out.
std::map<int64_t, Level> readLevels(const std::string& text, const std::string& name);

// The board as text, the top row first. Each cell shows its piece's value, and a letter for what else is there.
std::string printArray(const BoardState& board);

// Reads the words of a line one after another. Throws if a number or cell is missing or out of range.
class LineWords {
public:
    explicit LineWords(const std::string& line) : stream(line) {}
    std::string word();  // returns the next word, or "" at the end of the line
    int number(int least = 0, int most = std::numeric_limits<int>::max());
    // Returns the numbers up to the next word.
    std::vector<int> numbers(int least = 0, int most = std::numeric_limits<int>::max());
    Cell cell();
    std::vector<Cell> cells();

private:
    std::istringstream stream;
};

// Calls `read` for each line of a text. What `read` throws is reported with `name` and the line's number.
void readLines(const std::string& text, const std::string& name, const std::function<void(const std::string&)>& read);

}  // namespace puzzle
