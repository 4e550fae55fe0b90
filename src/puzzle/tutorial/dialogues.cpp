// Dialogues between two speakers on the map, one line a tap. Their texts stand in `assets/data/puzzle/dialogues.txt`.
#include "engine/files.h"
#include "puzzle/rules/level_text.h"
#include "puzzle/tutorial/story.h"
#include "ui/view.h"

namespace puzzle {

namespace {

// The dialogue of this number stays open after its last line and shows a pointer, until
// `gomission` ends it.
constexpr int64_t ENDS_AT_THE_POINTER = 1;

// Reads the text from top to bottom, so a speaker must be declared before their first line, and a
// `reached` or `arrived` heading must come before the lines that belong to it. A missing file
// gives two empty lists.
std::array<DialogueList, 2> readDialogues() {
    const std::map<std::string, std::string> MOODS{
        {"calm", "Timeline1"}, {"glad", "Timeline2"}, {"upset", "Timeline3"}};
    const std::string name = "puzzle/dialogues.txt";
    std::array<DialogueList, 2> lists;
    std::map<std::string, std::string> speakers;
    std::vector<DialogueLine>* lines = nullptr;
    readLines(readFile(assetPath("data/" + name)).value_or(""), name, [&](const std::string& line) {
        LineWords words(line);
        const std::string first = words.word();
        if (first.empty() || first[0] == '#') return;
        // The comparison serves as the index: `reached` fills list 0 and `arrived` list 1. A
        // repeated heading with the same number adds to the earlier dialogue.
        if (first == "reached" || first == "arrived") return void(lines = &lists[first == "arrived"][words.number()]);
        const std::string second = words.word(), rest = words.word();
        if (first == "speaker") speakers[second] = rest;
        else if (!lines || !speakers.contains(first) || !MOODS.contains(second) || rest.empty())
            throw std::runtime_error("a line needs a dialogue, a speaker, a mood and words");
        else lines->push_back({first, speakers.at(first), MOODS.at(second), rest});
    });
    // A heading without lines has still created an entry. Without it, `playDialogue` finds nothing
    // and calls the completion at once instead of opening an empty view.
    for (DialogueList& list : lists) std::erase_if(list, [](const auto& entry) { return entry.second.empty(); });
    return lists;
}

// The text is read on first use and then stays in memory unchanged, which lets an open
// `DialogueView` hold a mere reference to its lines.
const std::array<DialogueList, 2>& dialogueLists() {
    static const auto lists = readDialogues();
    return lists;
}

// A speaker's portrait. The guide has a jointed figure, the others have one picture each.
std::shared_ptr<Layout> portraitOf(const std::string& icon) {
    if (icon == "rabbit") return loadLayout("PuzzleHelp05");
    const auto portrait = loadLayout("PlayerB_09", "speaker");
    portrait->child<Sprite>("body")->show("Story." + icon);
    return portrait;
}

class DialogueView : public View {
public:
    DialogueView(int64_t id, const std::vector<DialogueLine>& lines, std::function<void()> completion)
        : View("PlayerB_09", "dialogue", false), id(id), lines(lines), completion(std::move(completion)) {
        on("gomission", &DialogueView::end);
        on("next", &DialogueView::nextLine);
    }

private:
    void opened() override { nextLine(); }

    // Shows the next line, or closes the dialogue after the last. With two lines, calls 0 and 1
    // show them, call 2 starts the ending, and further taps do nothing, so the ending can't start
    // twice.
    void nextLine() {
        const size_t index = shown++;
        if (index > lines.size()) return;
        if (index == lines.size()) {
            if (id == ENDS_AT_THE_POINTER) child("pointer")->visible = true;
            else play("Timeline3", [this] { end(); });
            return;
        }
        const DialogueLine& line = lines[index];
        const NodePtr speaking = child(index % 2 ? "second" : "first"), silent = child(index % 2 ? "first" : "second");
        const NodePtr holder = speaking->child("holder");
        holder->removeChildren();
        holder->add(portraitOf(line.icon))->play(line.Timeline);
        speaking->child<Label>("name")->set(line.speaker);
        speaking->child<Label>("words")->set(line.Dialogue);
        speaking->visible = true;
        speaking->tint = WHITE;
        silent->tint = ::colourOf("#a8a8a8");
        // The speaking side is drawn over the greyed silent one.
        speaking->z = 1, silent->z = 0;
        // Each side has its entrance only once, with its first line. Later lines just replace the
        // portrait and the words.
        if (index < 2) play(index ? "Timeline2" : "Timeline1");
    }

    void end() {
        remove();
        if (completion) completion();
    }

    const int64_t id;
    const std::vector<DialogueLine>& lines;
    const std::function<void()> completion;
    size_t shown = 0;
};

}  // namespace

const DialogueList& Dialogue_List1() { return dialogueLists()[0]; }
const DialogueList& Dialogue_List2() { return dialogueLists()[1]; }

// The completion runs in either case: after the dialogue ends, or immediately if this point has
// none. Callers can therefore put their next step into it without checking the lists.
void playDialogue(int64_t wayPoint, bool firstList, std::function<void()> completion) {
    const DialogueList& list = firstList ? Dialogue_List1() : Dialogue_List2();
    const auto found = list.find(wayPoint);
    if (found != list.end()) openView<DialogueView>(wayPoint, found->second, std::move(completion));
    else if (completion) completion();
}

}  // namespace puzzle
