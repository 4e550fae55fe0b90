#include "quests/older/story_bubble.h"

#include "engine/audio.h"
#include "engine/director.h"
#include "engine/label.h"
#include "engine/sprite.h"
#include "quests/guide/pointing_finger.h"
#include "quests/older/local_progress.h"
#include "runtime/texts.h"
#include "ui/display.h"

namespace {

// The numbers NN of a speaker's pictures: QVGuideA_NN.png for the head, QVGuide_NN.png for the name.
struct Speaker {
    int Head, Name;
};
// clang-format off
const std::map<int, Speaker> GuideRoleRes{
    {0, {6, 10}},  {1, {1, 11}},  {2, {2, 12}},  {3, {3, 13}},  {4, {4, 14}},    {5, {5, 15}},
    {6, {6, 16}},  {7, {9, 18}},  {8, {11, 28}}, {9, {12, 21}}, {10, {15, 22}},  {11, {16, 25}},
    {1001, {7, 17}},  {1002, {10, 19}}, {1003, {8, 20}},  {1004, {14, 26}}, {1005, {13, 24}},
    {1006, {17, 23}}, {1007, {18, 27}}, {1008, {18, 27}}, {1099, {1, 11}},
};
// clang-format on
constexpr int LAST_FRIEND = 1000;

class StoryBubble : public View {
public:
    StoryBubble(std::vector<std::string> lines, double seconds, std::function<void()> done)
        : View("Help03"), lines(std::move(lines)), seconds(seconds), done(std::move(done)) {
        stackAs("dialogTable.gamelayer", false);
        child("shade")->visible = seconds == 0;
        priority = MENU_PRIORITY - 1;
        onTouch({.began = [this](const Touch&) { return touched(); }, .everywhere = true});
        repeatEvery(LETTER_SECONDS, [this] { type(typed + 1); });
    }

private:
    static constexpr double LETTER_SECONDS = .05;

    void opened() override { showLine(); }

    void showLine() {
        const std::string& line = lines[shown];
        const int id = std::atoi(line.c_str());
        const bool isEnemy = id > LAST_FRIEND;
        play(std::exchange(enemySpoke, isEnemy) == isEnemy ? "Timeline2" : "Timeline1");
        showSpeaker(GuideRoleRes.contains(id) ? GuideRoleRes.at(id) : GuideRoleRes.at(0), isEnemy);
        letters = GetFormatArrMessage(line.substr(line.find(' ') + 1));
        type(1);
        if (seconds > 0) after(seconds, [this] { advance(); });
    }

    // Shows the speaker: friends on the left, enemies on the right.
    void showSpeaker(Speaker speaker, bool isEnemy) {
        child<Sprite>("head")->show((speaker.Head < 10 ? "QVGuideA_0" : "QVGuideA_") + std::to_string(speaker.Head) +
                                    ".png");
        child<Sprite>("speaker")->show("QVGuide_" + std::to_string(speaker.Name) + ".png");
        const double side = isEnemy ? -1 : 1;
        auto place = [&](const char* member, double x) { child(member)->position.x = side * x; };
        place("head", -112), place("speaker", -112), place("line", 33);
        child("head")->scale.x = side * std::abs(child("head")->scale.x);
        child("mark")->position.x = isEnemy ? -72 : 0;
    }

    void type(size_t count) {
        typed = std::min(count, letters.size());
        std::string words;
        for (size_t n = 0; n < typed; ++n) words += letters[n];
        child<Label>("line")->set(words);
        child("goOn")->visible = typed == letters.size() && seconds == 0;
    }

    // The first tap completes the line that is being typed, the second one shows the next line.
    bool touched() {
        if (typed < letters.size()) return type(letters.size()), true;
        if (seconds > 0) return false;
        playEffect("click");
        advance();
        return true;
    }

    void advance() {
        if (++shown < lines.size()) return showLine();
        remove();
        if (done) done();
    }

    const std::vector<std::string> lines;
    const double seconds;
    const std::function<void()> done;
    std::vector<std::string> letters;
    size_t shown = 0, typed = 0;
    std::optional<bool> enemySpoke;  // whether an enemy spoke the line before
};

}  // namespace

void ShowDialogTips(int64_t dialogue, std::function<void()> done, StoryOptions options) {
    closeStoryBubble();
    if (!options.force && !CheckIsNewRookie()) return;
    const auto& all = textLines("story", dialogue);
    const int count = int(all.size()), last = options.lastLine ? std::min(options.lastLine, count) : count;
    if (options.firstLine >= 1 && options.firstLine <= last) {
        const std::vector lines(all.begin() + options.firstLine - 1, all.begin() + last);
        director().scene()->add(make<StoryBubble>(lines, options.seconds, std::move(done)), Z_GUIDE);
    } else if (done) {
        done();
    }
}

void closeStoryBubble() { closeView<StoryBubble>(); }
bool storyIsTold() { return bool(findView<StoryBubble>()); }
