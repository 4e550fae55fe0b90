/*
 * Reads the tutorial lessons from a text file on the first request. A line that starts with a
 * digit selects a lesson, and the lines after it fill that lesson by their first word. A step's
 * line is read word by word: a demand on the player is tried first, then switches and options.
 * Demands also append to the lesson's moves, so the order of the steps in the file matters.
 */
#include "puzzle/rules/lessons.h"

#include "engine/files.h"
#include "puzzle/rules/level_text.h"

namespace puzzle {

namespace {

// Maps words to members of the step, so that a plain on/off option needs an entry here and no
// branch in `readStep`.
const std::map<std::string, bool LessonStep::*> STEP_SWITCHES{
    {"event", &LessonStep::event},    {"alone", &LessonStep::alone},         {"mirrored", &LessonStep::mirrored},
    {"bright", &LessonStep::bright},  {"hasty", &LessonStep::hasty},         {"topBar", &LessonStep::liftsTopBar},
    {"road", &LessonStep::liftsRoad}, {"booster", &LessonStep::liftsBooster}};

// Reads a word that says what the step asks of the player, and adds the move to the lesson's. False for any other word.
bool readDemand(Lesson& lesson, LessonStep& step, const std::string& word, LineWords& words) {
    // Each demand sets its own caption, so a `caption` word has an effect only after the demand in
    // the line.
    const auto ask = [&step](LessonStep::Asks asks, const char* caption) { step.asks = asks, step.caption = caption; };
    if (word == "swipe") {
        ask(LessonStep::Swipe, "滑动宠物");
        lesson.moves.push_back({std::nullopt, step.a = words.cell(), step.b = words.cell()});
    } else if (word == "press") {
        ask(LessonStep::Press, "点击道具");
        // The cells stay empty here; the `aim` steps that follow fill them in.
        lesson.moves.push_back({Booster(words.number(pItemTypeFunnel, pItemTypeEnergyBomb)), {}, {}});
    } else if (word == "aim") {
        if (lesson.moves.empty() || !lesson.moves.back().booster) throw std::runtime_error("no booster was pressed");
        ask(LessonStep::Aim, "点击宠物");
        // The first aim after a press sets `a`; once that is a cell on the board, a further aim
        // sets `b`. A swipe in between would make the last move one without a booster, which the
        // check above rejects.
        Lesson::Move& use = lesson.moves.back();
        (checkBound(use.a) ? use.b : use.a) = step.a = words.cell();
    } else if (word == "picture") {
        ask(LessonStep::Picture, "点击继续");
        step.picture = words.number(1, 4);
    } else if (word == "gift") {
        ask(LessonStep::Gift, "");
    } else if (word == "goal") {
        ask(LessonStep::Goal, "");
    } else if (word == "passing") {
        ask(LessonStep::Nothing, "");
    } else {
        return false;
    }
    return true;
}

void readStep(Lesson& lesson, LineWords& words, const std::string& text) {
    LessonStep step;
    step.id = words.word();
    step.text = text;
    step.caption = "点击继续";
    // An empty word marks the end of the line. `wait` counts in tenths, so 15 gives a delay of
    // 1.5.
    for (std::string word; !(word = words.word()).empty();) {
        if (readDemand(lesson, step, word, words)) continue;
        if (STEP_SWITCHES.contains(word)) step.*STEP_SWITCHES.at(word) = true;
        else if (word == "first") step.visit = LessonStep::First;
        else if (word == "again") step.visit = LessonStep::Again;
        else if (word == "wait") step.delay = words.number() / 10.;
        else if (word == "lend") step.lent = words.number();
        else if (word == "place") step.place = words.number(1, 6);
        else if (word == "caption") step.caption = words.word();
        else if (word == "mark") step.marks.push_back({words.cell(), words.number(1, 3)});
        else if (word != "frame" && word != "lift") throw std::runtime_error("unknown \"" + word + "\"");
        else
            for (Cell cell : words.cells()) (word == "frame" ? step.framed : step.lifted).add(cell);
    }
    lesson.steps.push_back(std::move(step));
}

void readLessonLine(Lesson& lesson, const std::string& line) {
    // Only a colon with a space after it starts the text. Without one, `substr` gets `npos` and
    // the whole line is read as words.
    const size_t colon = line.find(": ");
    const std::string text = colon == line.npos ? "" : line.substr(colon + 2);
    LineWords words(line.substr(0, colon));
    const std::string name = words.word();
    Script& script = lesson.script;
    if (name == "row") {  // a lesson's file lists the rows of the board from the top down
        const std::vector<int> values = words.numbers(0, pBuffer_TYPE_Toy1);
        if (values.size() != pMaxCol) throw std::runtime_error("a board has 8 cells a row");
        // Each row goes in front of the earlier ones, so the bottom row, listed last, ends up at
        // the start of `board`.
        script.board.insert(script.board.begin(), values.begin(), values.end());
    } else if (name == "queue") {
        std::vector<int>& queue = script.queues[size_t(words.number(1, pMaxCol))];
        // A second line for the same column replaces its queue.
        queue = words.numbers(1, pMAX_ICON);
    } else if (name == "feeds") {
        script.moves = words.number();
    } else if (name == "easyRoad") {
        script.easyRoad = true;
    } else if (name == "step") {
        readStep(lesson, words, text);
    } else if (name == "skippable") {
        lesson.skippable = true;
    } else if (name == "once") {
        lesson.once = true;
    } else if (name == "mirrored") {
        lesson.mirrored = true;
    } else if (name == "offer") {
        lesson.prop = words.number(1, 3);
        lesson.offer = text;
    } else {
        throw std::runtime_error("unknown \"" + name + "\"");
    }
}

}  // namespace

const std::map<int64_t, Lesson>& puzzleLessons() {
    static const std::map<int64_t, Lesson> lessons = [] {
        std::map<int64_t, Lesson> read;
        // Stays valid while lessons are added, because a `std::map` doesn't move its elements.
        Lesson* lesson = nullptr;
        const std::string name = "puzzle/lessons.txt";
        // If the file can't be read, the map stays empty.
        readLines(readFile(assetPath("data/" + name)).value_or(""), name, [&](const std::string& line) {
            if (line.empty() || line[0] == '#') return;
            // `atoll` stops at the first character that isn't a digit, so other text may follow
            // the number. A number that occurs again continues its lesson. Lines before the first
            // number are ignored.
            if (std::isdigit(static_cast<unsigned char>(line[0]))) lesson = &read[std::atoll(line.c_str())];
            else if (lesson) readLessonLine(*lesson, line);
        });
        return read;
    }();
    return lessons;
}

}  // namespace puzzle
