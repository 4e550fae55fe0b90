// The window with the pet box, and with the three lists of missions that fill the box.
#include "net/connection.h"
#include "puzzle/early/early_requests.h"
#include "puzzle/early/early_screens.h"
#include "puzzle/windows/parts.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace puzzle {
namespace {

constexpr int ACTIVITY_TAB = 1;  // the tab of the activities; any other tab n shows the missions of type n − 1
constexpr int64_t FREE_ITEMS_FROM = 1004;

bool isClaimable(const MissionState& mission) { return mission.isDone && !mission.isClaim; }

class EarlyMissionsView : public View {
public:
    EarlyMissionsView() : View("PuzzleMissions", "rewardScene") {
        on("XCmenuhomepageSelector26_01", &View::close);
        on("XCmenuhomepageSelector26_02", [] {
            if (myBelongings().getCurrStage() >= FREE_ITEMS_FROM) win10_init();
            else showTip("通关第4关卡解锁");
        });
        on("XCmenuhomepageSelector26_03", &EarlyMissionsView::showTab);
        onRow("XCmenuhomepageSelector26_06", [this](int row) {
            const MissionState& mission = currTable[size_t(row - 1)];
            if (affordsDiamonds(mission.Buy) && CheckNetConnected(true)) sendMissionBuyRequest(mission.missionId);
        });
        onRow("XCmenuhomepageSelector26_07", [this](int row) {
            if (CheckNetConnected(true)) sendMissionClaimRequest(currTable[size_t(row - 1)].missionId);
        });
        on("showClaimed", [this] {
            std::ranges::copy(std::exchange(claimedAchieveMissions, {}), std::back_inserter(currTable));
            refresh();
        });
        fill(missionClaimCallback, &EarlyMissionsView::answered);
        fill(missionBuyCallback, &EarlyMissionsView::answered);
    }

    void refresh() override {
        const Belongings his = myBelongings();
        selectTab("tab", tabIndex);
        child("activity")->visible = tabIndex == ACTIVITY_TAB;
        child("lvMissions")->visible = tabIndex != ACTIVITY_TAB;
        showRows("lvMissions", currTable.size() + !claimedAchieveMissions.empty(), &EarlyMissionsView::fillRow);

        child<Progress>("petBoxBar")->part = double(his.value(PetBox)) / MAX_PET_BOX;
        child<Label>("petBox")->set(std::to_string(his.value(PetBox)) + "/" + std::to_string(MAX_PET_BOX));
        child<Label>("boxes")->set("宝箱 ×" + std::to_string(his.value(Box)));
        showBadge(ACTIVITY_TAB, his.value(Box));
        for (MissionType type : {DAILY_MISSIONS, ACHIEVE_MISSIONS, PVP_MISSIONS})
            showBadge(type + 1, std::ranges::count_if(getAllMissionsWithType(his, type), isClaimable));
    }

    void close() override {
        if (playing() == "close") return;
        add(make<Node>())->blockTouches();
        play("close", [this] { remove(); });
    }

private:
    MissionType shownType() const { return MissionType(tabIndex - 1); }

    void showBadge(int tab, int64_t count) {
        const NodePtr badge = child("badge" + std::to_string(tab));
        badge->visible = count > 0;
        badge->child<Label>("count")->set(count);
    }

    // Fills a tab with its missions, and sorts them. A later answer of the server doesn't change their order.
    void showTab(int tab) {
        tabIndex = tab;
        currTable.clear();
        claimedAchieveMissions.clear();
        auto missions = getAllMissionsWithType(myBelongings(), shownType());
        if (shownType() != DAILY_MISSIONS)
            std::ranges::sort(missions, {}, [](const MissionState& one) {
                return std::tuple(one.isClaim, !one.isDone, one.missionId);
            });
        for (const MissionState& mission : missions) {
            if (shownType() != ACHIEVE_MISSIONS) currTable.push_back(mission);
            else if (mission.isClaim) claimedAchieveMissions.push_back(mission);
            else if (mission.isDone || mission.IsDoing) currTable.push_back(mission);
        }
        clearRows("lvMissions");
        refresh();
    }

    void fillRow(Node& node, int row) {
        const bool isMission = size_t(row) <= currTable.size(), daily = shownType() == DAILY_MISSIONS;
        node.child("mission")->visible = isMission;
        node.child("showClaimed")->visible = !isMission;
        if (!isMission) return;
        const MissionState& mission = currTable[size_t(row - 1)];
        node.child<Label>("name")->set(mission.Name);
        node.child<Label>("description")->set(mission.Description);
        node.child<Label>("reward")->set(mission.MoneyReward ? std::to_string(mission.MoneyReward) + " 金币"
                                                             : std::to_string(mission.GoldReward) + " 蓝钻");
        node.child<Label>("points")->set("宝箱进度+" + std::to_string(mission.points));
        node.child<Sprite>("icon")->show(shownType() == PVP_MISSIONS ? getCPLevelSpriteFrameWithLevel(row)
                                         : mission.MoneyReward       ? "Map.coins"
                                                                     : "Map.diamonds");
        const int64_t percent =
            mission.isDone ? 100 : (mission.count - mission.Init) * 100 / (mission.Count - mission.Init);
        const auto progress = node.child<Progress>("progress");
        progress->visible = daily || !mission.isDone;
        progress->part = double(percent) / 100;
        progress->child<Label>("text")->set(std::to_string(percent) + "%");
        node.child("open")->visible = !daily && !mission.isDone;
        node.child("buy")->visible = daily && !mission.isDone;
        node.child("buy")->child<Label>("price")->set(inDiamonds(mission.Buy));
        node.child("claim")->visible = isClaimable(mission);
        node.child("claimed")->visible = mission.isClaim;
    }

    void answered(const Value& answer) {
        const int64_t id = integer(field(answer, "missionId"));
        const auto now = getCommonMissionDataWithMissionId(myBelongings(), id);
        const auto row = std::ranges::find(currTable, id, &EarlyMission::missionId);
        if (now && row != currTable.end()) *row = *now;
        refresh();
        showGains(answer);
    }

    int tabIndex = ACTIVITY_TAB;
    // The missions in the list, and the claimed achievements. A row at the end of the list opens the claimed ones.
    std::vector<MissionState> currTable, claimedAchieveMissions;
};

}  // namespace

void win26_init() { openView<EarlyMissionsView>(); }

}  // namespace puzzle
