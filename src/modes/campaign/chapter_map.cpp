#include "modes/campaign/chapter_map.h"

#include "battle/view/battle_loading.h"
#include "engine/action.h"
#include "engine/audio.h"
#include "heroes/hero_looks.h"
#include "home/town/star_box.h"
#include "home/town/town_screen.h"
#include "modes/campaign/campaign_rewards.h"
#include "modes/campaign/campaign_rules.h"
#include "modes/campaign/map_mgr.h"
#include "modes/campaign/older/chapter_rewards.h"
#include "modes/campaign/stage_detail.h"
#include "modes/older/mode_screen.h"
#include "profile/basic_info.h"
#include "quests/guide/gates.h"
#include "quests/older/chapter_lessons.h"
#include "quests/older/chapter_news.h"
#include "quests/older/lessons.h"
#include "runtime/repository.h"
#include "shop/older/chest_draw.h"
#include "ui/confirm.h"
#include "ui/scene.h"
#include "ui/toast.h"

namespace {

std::string chapterNumeral(int64_t chapter) {
    constexpr const char* DIGITS[] = {"", "一", "二", "三", "四", "五", "六", "七", "八", "九"};
    return std::string(chapter >= 10 ? "十" : "") + DIGITS[chapter % 10];
}
std::string chapterTitlePicture(int64_t chapter) { return "QVUI21_" + std::to_string(39 + chapter) + ".png"; }
std::string chapterGround(int64_t chapter) { return "QVUI101_" + std::to_string(100 + (chapter - 1) % 4) + ".png"; }

class ChapterPassedView : public View {
public:
    ChapterPassedView(int64_t chapter, std::function<void()> goOn) : View("QVGui24", "QVGui24"), goOn(std::move(goOn)) {
        constexpr int64_t OFFERS_DRAW = 1045;
        on("QVMenu24_01", &View::close);
        on("QVMenu24_02", [] { gui01_init(gui34Init); });
        child<Label>("chapter")->set("第" + chapterNumeral(chapter) + "章");
        child<Sprite>("name")->show(chapterTitlePicture(chapter));
        child("draw")->visible = normalFrontier() > OFFERS_DRAW;
        if (!child("draw")->visible) child("next")->position.x = child("body")->size.w / 2;
    }
    void close() override {
        remove();
        goOn();
    }

private:
    void opened() override { playEffect("new_level"); }

    const std::function<void()> goOn;
};

class ChapterMapView : public ModeScreen {
public:
    ChapterMapView(int64_t mission, std::function<void()> ready, bool passed)
        : ModeScreen("QVGui21", "gui21Table.gamelayer"), ready(std::move(ready)), passed(passed) {
        on("QVMenu21_01", [this] { chooseMode(MissionType_Normal); });
        on("QVMenu21_02", [this] { chooseMode(MissionType_Elite); });
        on("QVMenu21_03", &ChapterMapView::previous);
        on("QVMenu21_04", &ChapterMapView::next);
        on("QVMenu21_10", &ChapterMapView::openStage);
        on("QVMenu21_chest", [this](int chest) { showStarChestTip(mode, page, chest); });
        on("QVMenu2135_01", [](int stage) { showStageBoxTip(stage); });
        watch(GetMapMgr());
        child("starBox")->add(make<StarBox>([] { updatePage(MissionType_Normal, getFirstNotFullStar()); }));
        child("hints")->add(makeChapterHints());
        listenToSwipes();
        choosePage(mission ? modeOfMission(mission) : MissionType_Normal, mission);
    }

    void choosePage(int64_t wanted, int64_t mission) {
        const bool elite = wanted == MissionType_Elite && lastOpenChapter(stages(), MissionType_Elite) > 0;
        mode = elite ? MissionType_Elite : MissionType_Normal;
        if (modeOfMission(mission) != mode) mission = getDataIDWithKey(frontierOf(stages(), mode));
        page = std::clamp<int64_t>(chapterOfMission(mission), 1, lastOpenChapter(stages(), mode));
    }

    void refresh() override {
        constexpr int64_t STAR_BOX_AFTER = 1003;
        selectTab("tab", int(mode));
        auto ground = child<Sprite>("ground");
        const Size whole = ground->size;  // the map's size; on tall screens it is larger than the picture
        ground->show(chapterGround(page));
        ground->size = whole;
        ground->tint = mode == MissionType_Elite ? Colour{226, 196, 214, 255} : WHITE;
        child<Label>("chapter")->set("第" + chapterNumeral(page) + "章");
        child<Sprite>("name")->show(chapterTitlePicture(page));
        child("starBox")->visible = normalFrontier() > STAR_BOX_AFTER;
        child("double")->visible = dropsAreDoubled(GetBasicInfo().unit, mode);
        child("previous")->visible = page > 1;
        child("next")->visible = hasNextChapter();
        child("previousDue")->visible = hasRewardToClaim(mode, 1, page - 1);
        child("nextDue")->visible = hasRewardToClaim(mode, page + 1, lastOpenChapter(stages(), mode));
        // The map and its arrows already mark the rewards of the open tab.
        for (auto [due, tab] : {std::pair{"normalDue", MissionType_Normal}, {"eliteDue", MissionType_Elite}})
            child(due)->visible = tab != mode && hasRewardToClaim(tab, 1, lastOpenChapter(stages(), tab));
        showStages();
        showChests();
    }

    void close() override {
        gui01_init([] { RunRookieAtferMn(); });
    }

private:
    static const ReachedStages& stages() { return GetMapMgr().units; }
    bool hasNextChapter() const { return bool(Repository.Mission[missionId(mode, page + 1, 1)]); }

    void opened() override {
        runChapterMapGuide(*this, passed);
        after(0, [this] {
            if (passed) openView<ChapterPassedView>(page, whileOpen(&ChapterMapView::leavePassedChapter));
            else if (ready && lessonTable->currRookieStep == 0) ready();
        });
    }
    void leavePassedChapter() {
        if (page < lastOpenChapter(stages(), mode)) turnTo(page + 1);
        if (!runAfterChapterGuide() && ready) ready();
    }

    // ---- Turning to another chapter

    void listenToSwipes() {
        constexpr double SWIPE = 50;
        auto road = child("swipes");
        road->priority = MENU_PRIORITY;
        road->onTouch({.began = [](const Touch&) { return true; },
                       .ended =
                           [this](const Touch& finger) {
                               const double way = toLocal(finger.at).x - toLocal(finger.from).x;
                               if (way > SWIPE) previous();
                               if (way < -SWIPE) next();
                           }});
    }
    void turnTo(int64_t chapter) {
        page = chapter;
        refresh();
        play("Timeline3");
    }
    void previous() {
        if (page > 1) turnTo(page - 1);
    }
    void next() {
        if (!hasNextChapter()) return;
        if (page < lastOpenChapter(stages(), mode)) return turnTo(page + 1);
        showTip("主公，通关普通关第" + chapterNumeral(lastOpenChapter(stages(), MissionType_Normal)) + "章后才能进入");
    }
    void chooseMode(MissionType wanted) {
        RunRookieAtferMn();
        if (wanted == MissionType_Elite && normalFrontier() < ELITE_OPENS) return showTip("通关普通关3-5开启");
        if (wanted == mode) return;
        choosePage(wanted, 0);
        turnTo(page);
    }

    // ---- The road with the chapter's stages

    // Places the stages of a chapter evenly on the stops of the road.
    void showStages() {
        constexpr size_t STOPS = 15;
        const auto missions = missionsOfChapter(mode, page);
        const int64_t next = frontierOf(stages(), mode), frontier = getDataIDWithKey(next);
        child("stages")->removeChildren();
        child("marker")->visible = false;
        for (size_t n = 0; n < missions.size(); ++n) {
            const size_t stop = 1 + n * (STOPS - 1) / std::max<size_t>(missions.size() - 1, 1);
            auto cell = child("stages")->add(loadLayout("QVGui21", "stage"));
            cell->position = child("stop" + std::to_string(stop))->position;
            fillStage(*cell, missions[n], frontier);
            showFeatureTag(*cell, missions[n]);
            if (getKeyWithDataID(missions[n]) != next) continue;
            child("marker")->position = cell->position;
            child("marker")->visible = true;
        }
    }

    void fillStage(Node& cell, int64_t mission, int64_t frontier) {
        const auto row = Repository.Mission[mission];
        const bool boss = row->EliteMonster == 1 || mode == MissionType_Elite;
        auto button = cell.child<Button>("fight");
        button->tag = int(mission);
        button->enabled = mission <= frontier;
        button->visible = boss || mission >= frontier;
        cell.child("cleared")->visible = !button->visible;
        cell.child("camp")->visible = !boss;
        cell.child("boss")->visible = cell.child("stars")->visible = boss;
        if (boss) cell.child<Plate>("boss")->show(GetCardAvatar(row->BossStatsID), mode == MissionType_Elite ? 4 : 5);
        cell.child<Stars>("stars")->count = int(starsOfStage(stages(), mission));
        cell.child<Label>("number")->set(stageNumberText(mission));
        cell.child("number")->visible = !boss;

        const StageBoxState box = stageBoxState(mission);
        cell.child("box")->visible = !stageBoxRewards(mission).empty();
        cell.child("box")->tag = int(mission);
        cell.child<Sprite>("boxLook")->show(box == BOX_CLAIMED ? "chest.red.open" : "chest.red");
        cell.child("boxDue")->visible = box == BOX_CLAIMABLE;
    }

    void openStage(int mission) {
        RunRookieAtferMn();
        if (!refused(whyStageIsShut(mission))) gui22Init(mission, mode);
    }

    void showChests() {
        const RewardTable& chests = MapStarRewardTab(mode, page);
        const int64_t stars = starsOfChapter(stages(), mode, page), full = chests[3].needs();
        auto bar = child<Progress>("progress");
        bar->part = double(stars) / double(full);
        child<Label>("starCount")->set(std::to_string(stars) + "/" + std::to_string(full));
        for (int n = 1; n <= 3; ++n) {
            const int64_t needs = chests[n].needs();
            const StageBoxState state = starChestState(mode, page, n);
            auto chest = child<Button>("chest" + std::to_string(n));
            chest->position.x = bar->position.x + bar->size.w * (double(needs) / double(full) - .5);
            chest->child<Sprite>("look")->show(starChestPicture(n) + (state == BOX_CLAIMED ? ".open" : ""));
            chest->enabled = state != BOX_CLAIMED;
            chest->child<Label>("needs")->set(needs);
            chest->child("due")->visible = state == BOX_CLAIMABLE;
        }
    }

    const std::function<void()> ready;
    const bool passed;
    MissionType mode = MissionType_Normal;
    int64_t page = 1;
};

}  // namespace

void gui21Init(int64_t mission, std::function<void()> ready, bool passed) {
    GameScene_end();
    showScene("choiceScene", make<ChapterMapView>(mission, std::move(ready), passed));
}

void updatePage(int64_t mode, int64_t mission) {
    if (auto map = findView<ChapterMapView>()) map->choosePage(mode, mission), map->refresh();
}
