// Levels and boards as text. The head of `assets/data/puzzle/levels.txt` explains the form.
#pragma once

#include <sstream>

#include "puzzle/rules/level.h"

namespace puzzle {

// What is wrong in the text is reported as a fault of `name`; a level that can't be played is left out.
std::map<int64_t, Level> readLevels(const std::string& text, const std::string& name);

// The top row first; in each cell the value of its piece and the letter of what else is there.
std::string printArray(const BoardState& board);

// The words of one line. What is missing or out of range throws.
class LineWords {
public:
    explicit LineWords(const std::string& line) : stream(line) {}
    std::string word();  // "" at the end
    int number(int least = 0, int most = std::numeric_limits<int>::max());
    std::vector<int> numbers(int least = 0, int most = std::numeric_limits<int>::max());  // up to the next word
    Cell cell();
    std::vector<Cell> cells();

private:
    std::istringstream stream;
};

// Hands over every line; what `read` throws is reported with the line's number.
void readLines(const std::string& text, const std::string& name, const std::function<void(const std::string&)>& read);

}  // namespace puzzle
