#include "puzzle/rules/lessons.h"

#include "engine/files.h"
#include "puzzle/rules/level_text.h"

namespace puzzle {

namespace {

void readLessonLine(Lesson& lesson, const std::string& line) {
    LineWords words(line);
    const std::string name = words.word();
    Script& script = lesson.script;
    if (name == "row") {  // they come from the top down
        const std::vector<int> values = words.numbers(0, pBuffer_TYPE_Toy1);
        if (values.size() != pMaxCol) throw std::runtime_error("a board has 8 cells a row");
        script.board.insert(script.board.begin(), values.begin(), values.end());
    } else if (name == "queue") {
        std::vector<int>& queue = script.queues[size_t(words.number(1, pMaxCol))];
        queue = words.numbers(1, pMAX_ICON);
    } else if (name == "feeds") {
        script.moves = words.number();
    } else if (name == "easyRoad") {
        script.easyRoad = true;
    } else if (name == "swipe") {
        lesson.moves.push_back({std::nullopt, words.cell(), words.cell()});
    } else if (name == "use") {
        const auto booster = Booster(words.number(pItemTypeFunnel, pItemTypeEnergyBomb));
        std::vector<Cell> cells = words.cells();
        cells.resize(2);
        lesson.moves.push_back({booster, cells[0], cells[1]});
    } else {
        throw std::runtime_error("unknown \"" + name + "\"");
    }
}

}  // namespace

const std::map<int64_t, Lesson>& puzzleLessons() {
    static const std::map<int64_t, Lesson> lessons = [] {
        std::map<int64_t, Lesson> read;
        Lesson* lesson = nullptr;
        const std::string name = "puzzle/lessons.txt";
        readLines(readFile(assetPath("data/" + name)).value_or(""), name, [&](const std::string& line) {
            if (line.empty() || line[0] == '#') return;
            if (std::isdigit(static_cast<unsigned char>(line[0]))) lesson = &read[std::atoll(line.c_str())];
            else if (lesson) readLessonLine(*lesson, line);
        });
        return read;
    }();
    return lessons;
}

}  // namespace puzzle
