// The popup through which every level is entered: its goal, the items on offer, the ranking and the start button.
#include "dialogs/waiting.h"
#include "engine/action.h"
#include "engine/audio.h"
#include "net/connection.h"
#include "net/replies.h"
#include "profile/basic_info.h"
#include "puzzle/level_requests.h"
#include "puzzle/level_run.h"
#include "puzzle/map/map_screen.h"
#include "puzzle/map/popups.h"
#include "puzzle/progress.h"
#include "puzzle/tutorial/dispatcher.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "runtime/repository.h"
#include "runtime/result_codes.h"
#include "runtime/user_default.h"
#include "ui/view.h"

namespace puzzle {
namespace {

std::string limitOf(const Level& level) {
    return "在" + std::to_string(level.gateStep ? level.gateStep : level.gateTime) + (level.gateStep ? "步" : "秒") +
           "内完成";
}

class EntryView : public View {
public:
    explicit EntryView(const Level& level) : View("Gui24", "moduleLayer"), level(level) {
        on("XCmenuhomepageSelector27_05", &EntryView::start);
        on("XCmenuhomepageSelector27_06", &View::close);
        on("XCmenuhomepageSelector27_08", &EntryView::choose);
        on("XCmenuhomepageSelector24_08", [this] { choose(1); });
        on("jump", askToJump);
        fill(levelStartCallback, &EntryView::gotostageModeFight);
        child("ranking")->add(win29_init(level.wayPoint));
        child("failTip")->visible = hasFailedOften();
        repeatEvery(1, &EntryView::showCosts);  // endless energy or a lent pass may end while the popup is open
        attachPopupLesson(*this, level.wayPoint);
    }

    void refresh() override {
        const MapRecord record = levelRecord(level.wayPoint);
        child<Label>("title")->set(nameOfLevel(level.wayPoint));
        child<Stars>("stars")->count = int(std::max<int64_t>(record.honorPve, 0));
        child<Label>("limit")->set(limitOf(level));
        showTargets(*child("targets"), level.passCondition, level.passScore);
        child("storm")->visible = level.randomStorm.type != 0;
        child("jump")->visible = level.wayPoint == GetMaxMap() && mayJump(record);
        showCosts();
        child<Sprite>("wayIcon")->show(level.wayIcon());
        child<Label>("advice")->set(level.gateStep ? "亲，点击这里开局就增加3步吧，能降低闯关难度哦！"
                                                   : "亲，点击这里开局就增加10秒吧，能降低闯关难度哦！");
    }

    // If the popup lies over a level, closing it lets that level go on, or leads to the map if the level has ended.
    void close() override {
        if (starting || checkIsRookieStep()) return;
        View::close();
        if (isMapOpen()) return;
        if (PGameData->gameFail) returnToMap();
        else pveReOpenTimeType();
    }

    void start() {
        RookieGuider2(PopupMoment::StartPressed);
        if (!starting) startPuzzleLevel(level.wayPoint, {chosen.begin(), chosen.end()});
    }

private:
    const PreGameProp& prop(int slot) const { return propsBefore(level)[size_t(slot - 1)]; }
    bool isLocked(int slot) const { return level.wayPoint < prop(slot).wayPoint; }

    // Tells how much energy the player would get back for the stars that they don't have yet. It only fills up the
    // energy to its limit, which friends' gifts can exceed.
    std::string refundText(const MapRecord& record) const {
        int64_t energy = 0;
        for (int star = int(std::max<int64_t>(record.honorPve, 0)) + 1; star <= 3; ++star)
            energy += level.awards(star).Power;
        const int64_t room = GetBasicInfo().getMaxStamina() - (currentEnergy() - LEVEL_ENERGY);
        energy = std::clamp<int64_t>(room, 0, energy);
        return energy && !hasEndlessEnergy() ? "，拿到三星返还" + std::to_string(energy) + "点" : "";
    }

    bool hasFailedOften() const {
        const int64_t wayPoint = level.wayPoint;
        return LuaUserDefault.getIntegerForKey("Fail" + std::to_string(wayPoint)) >= 3 && !isLocked(1) &&
               wayPoint != 1010 && wayPoint != 1020 && levelRecord(wayPoint).honorPve <= 0;
    }

    void showCosts() {
        if (starting) return;
        child<Label>("cost")->set(levelCostText() + refundText(levelRecord(level.wayPoint)));
        for (int slot = 1; slot <= 3; ++slot) showProp(slot);
    }

    void showProp(int slot) {
        const auto cell = child<Button>("prop" + std::to_string(slot));
        const int64_t lesson = lessonPropEvent(level.wayPoint, slot);
        const bool taught = lesson && !runningEvent(lesson);
        const bool forVip = highestPass() == 2 && !runningEvent(joinedId(COOL_EVENT_VIP2_FREE_ITEM, slot));
        cell->child<Plate>("icon")->show(std::to_string(prop(slot).itemID) + ".png");
        cell->child("icon")->grey = isLocked(slot);
        cell->child("chosen")->visible = cell->selected = chosen.contains(slot);
        cell->child<Label>("effect")->set(Repository.Item[prop(slot).itemID]->Name);
        cell->child<Label>("price")->set(isLocked(slot) ? std::to_string(levelNumber(prop(slot).wayPoint)) + "关解锁"
                                         : taught       ? "免费"
                                         : forVip       ? "VIP免费"
                                                        : inCoins(prop(slot).money));
    }

    void choose(int slot) {
        child("failTip")->visible = false;
        if (isLocked(slot) || starting) return;
        if (!chosen.erase(slot)) chosen.insert(slot);
        RookieGuider2(PopupMoment::PropToggled);
        showProp(slot);
    }

    void gotostageModeFight(int64_t error) {
        if (startRefused(error, true)) return;
        starting = true;
        add(make<Node>())->blockTouches();
        playEffect("ZP_consume.mp3");
        child("cost")->run(together({moveBy(.4, {0, 30}), fadeTo(.4, 0)}));
        std::vector<int64_t> tools;
        for (int slot : chosen) tools.push_back(prop(slot).itemID);
        after(.4, [wayPoint = level.wayPoint, tools] {
            PGameData->gameFail = false;
            gui17_Init(wayPoint, tools);
        });
    }

    const Level& level;
    std::set<int> chosen;
    bool starting = false;  // the server has taken the energy, and the level is about to open
};

// The window that introduces the new feature of a level. A sign on the map's first page opens it. Once the level is
// passed, the player can start it again from here.
class FeatureView : public View {
public:
    explicit FeatureView(const Level& level) : View("Gui27.13", "featureLayer") {
        on("XCmenuhomepageSelector27_21", &View::close);
        on("XCmenuhomepageSelector27_106", [&level] { startPuzzleLevel(level.wayPoint); });
        fill(levelStartCallback, [&level](int64_t error) {
            if (!startRefused(error)) gui17_Init(level.wayPoint);
        });
        const bool passed = GetMaxMap() > level.wayPoint;
        child<Label>("title")->set(nameOfLevel(level.wayPoint));
        child<Label>("words")->set(level.gateDesc);
        child<Label>("limit")->set(limitOf(level));
        showTargets(*child("targets"), level.passCondition, level.passScore);
        repeatEvery(1, [this, &level, passed] {
            child<Label>("cost")->set(passed ? levelCostText()
                                             : "通过" + nameOfLevel(level.wayPoint) + "后可以从这里再玩");
        });
        child<Button>("start")->enabled = passed;
    }
};

}  // namespace

std::string levelCostText() {
    return hasEndlessEnergy() ? "能量无限" : "消耗" + std::to_string(LEVEL_ENERGY) + "点能量";
}

bool startRefused(int64_t error, bool fromEntryPopup) {
    if (error == ERROR_NOTENOUGH_MONEY) win07_1_init(COIN_PAGE);
    else if (error == ERROR_KNOWN) win27_25_init(fromEntryPopup);
    else refused(error, {{ERROR_INDEX, "这一关还没有开启"}});
    return error != 0;
}

void popUpGateWayView(int64_t wayPoint) {
    if (activityOf(wayPoint)) return openActivity(wayPoint);
    if (const Level* level = MapCondition(wayPoint)) openView<EntryView>(*level);
    if (CheckNetConnected()) OnCheckServerTime();
}

void XCmenuhomepageSelector27_05() {
    if (const auto popup = findView<EntryView>()) popup->start();
}

void showFeaturePopup(int64_t wayPoint) {
    if (const Level* level = MapCondition(wayPoint)) openView<FeatureView>(*level);
}

void closeEntryPopup() {
    if (const auto popup = findView<EntryView>()) popup->remove();
}

}  // namespace puzzle
