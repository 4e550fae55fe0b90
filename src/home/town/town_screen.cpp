#include "home/town/town_screen.h"

#include "battle/view/battle_loading.h"
#include "dialogs/level_up.h"
#include "dialogs/top_bar.h"
#include "engine/action.h"
#include "engine/audio.h"
#include "engine/frame_room.h"
#include "engine/label.h"
#include "engine/sprite.h"
#include "heroes/card_mgr.h"
#include "home/main_scene.h"
#include "home/town/activity_buttons.h"
#include "home/town/dragon_strike.h"
#include "home/town/dungeon_boss.h"
#include "home/town/dungeon_cave.h"
#include "home/town/dungeon_detail.h"
#include "home/town/dungeon_looks.h"
#include "home/town/dungeon_mgr.h"
#include "home/town/dungeon_opening.h"
#include "home/town/dungeon_rules.h"
#include "home/town/star_box.h"
#include "home/town/street.h"
#include "home/town/town.h"
#include "home/town/town_menus.h"
#include "login/login.h"
#include "modes/campaign/campaign_keys.h"
#include "modes/campaign/campaign_rules.h"
#include "modes/campaign/chapter_map.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/name_dialogs.h"
#include "profile/player_base.h"
#include "profile/red_points.h"
#include "profile/role_level.h"
#include "profile/settings_screens.h"
#include "profile/vip_privileges.h"
#include "quests/guide/guide_switch.h"
#include "quests/older/chapter_lessons.h"
#include "quests/older/lesson_marks.h"
#include "quests/older/lessons.h"
#include "quests/older/local_progress.h"
#include "quests/older/story_bubble.h"
#include "quests/older/town_opening.h"
#include "runtime/game_clock.h"
#include "runtime/screen_adapt.h"
#include "runtime/user_default.h"
#include "shop/activities/activity_rules.h"
#include "shop/activities/activity_screens.h"
#include "shop/vip_screen.h"
#include "social/marquee.h"
#include "social/older/mini_chat.h"
#include "social/wechat_friend_mgr.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/film.h"
#include "ui/scene.h"
#include "ui/toast.h"

namespace {

// The height of the dungeons' area that the upper and lower bars cover, on a screen of that height. It includes the
// room for a notch.
double townBar(double height) { return 54 + (height - ScreenAdapt::TH) / 2 - frameRoom().above; }
double townFoot(double height) { return 70 + (height - ScreenAdapt::TH) / 2 - frameRoom().below; }
constexpr int64_t DUNGEONS_FROM = 1017, STAR_BOX_FROM = 1004;

// A scroll view with the street on top and the six dungeons below. It never stops halfway between street and dungeons.
class Depths : public ScrollView {
public:
    explicit Depths(double height) : ScrollView({ScreenAdapt::TW, height}), homeScene_maxY(height - townBar(height)) {
        bounce = false;
        setContentSize({size.w, height + 6 * CellHeight + townFoot(height)});
    }

    const double homeScene_maxY;  // the scroll position at which the first dungeon is below the bar
    bool isBelow = false;         // true if the view last stopped at the dungeons

protected:
    std::optional<Vec2> rest(Vec2 speed) const override {
        constexpr double COASTING = .25, SNAP = 60;
        const double now = offset().y, reach = now + speed.y * COASTING;
        if (now > homeScene_maxY) return Vec2{0, std::clamp(reach, homeScene_maxY, content()->size.h - size.h)};
        return Vec2{0, reach > (isBelow ? homeScene_maxY - SNAP : SNAP) ? homeScene_maxY : 0};
    }
};

class TownView : public View {
public:
    TownView() : View("QVGui01") {
        stackAs("SceneTable.homeScene", false);
        build();
        on("QVMenu01_13", [] { gui51Init(); });
        on("QVMenu01_14", [] { gui51Init(2); });
        on("QVMenu01_15", [] { RunRookieAtferMn(), gui21Init(); });
        on("QVMenu01_17", gui35Init);
        on("QVMenu01_20", [] { quickBackToMainScene(), RunRookieAtferMn(); });
        on("QVMenu01_23", gui36Init);
        on("QVMenu0117_01", [this] {
            gui01_Table->rookieTipTime.reset();
            child("rookieTip")->visible = !child("rookieTip")->visible;
        });
        on("toMainScreen", [] { marchOff(); });
        fill(handleDungeonFight1, &TownView::fought);
        fill(DungeonSetStatusCallback, &TownView::statusChanged);
        fill(SummonBossCallBack, [] { playEffect("star_up"); });
        fill(DugeonReadyGoCallBack, [this](const Value& answer) {
            gui01_Table->dungeonBoss_OffsetY = depths->offset().y;
            fightDungeonBoss(answer);
        });
        fill(DungeonCutTimeCallBack, [this](const Value& answer) {
            gui01_playDungeonDragonSkill(*this, toLocal(floorOf(integer(field(answer, "dungeonIndex")))), answer);
        });
        fill(gui01RefreshWeChatInfo, &View::refresh);
        watch(GetBasicInfo());
        repeatEvery(1, &TownView::everySecond);
    }

    void refresh() override {
        const BasicRecord& player = GetBasicInfo().unit;
        const CooldownRecord* rookie = GetCooldownMgr().GetCoolDownInfoByID(COOL_ROOKIE_TIME);
        showPVEBasicInfor(*child("bar"));
        SetAvatar(*child<Sprite>("face"));
        child<Label>("player")->set(GetPlayerBase().GetPlayerName());
        child<Label>("level")->set("Lv." + std::to_string(player.RoleLV));
        child<Label>("strength")->set("战力 " + std::to_string(GetAllCardsFightStrenthDirect()));
        child<Button>("vip")->setText("VIP" + std::to_string(GetVipLevel(player)));
        child<Progress>("experience")->part =
            player.RoleLV >= ROLE_LEVEL_MAX
                ? 1
                : std::min(double(player.RoleEXP) / double(RoleLvUpExpend(player.RoleLV + 1).experience), 1.);
        child("experience")->visible = growsInTown(player) || player.RoleLV >= ROLE_LEVEL_MAX;
        child("starBox")->visible = normalFrontier() >= STAR_BOX_FROM;
        child("signPoint")->visible = GetIsShowRedPoint_Sign() || isSecondSignInDue();
        child("campaignPoint")->visible = missionOfKey(normalFrontier()) && whyStageIsShut(frontierMission()).empty();
        child("rookie")->visible = rookie && depths->isBelow;
        if (rookie) child<Label>("rookieLeft")->set("新手时间 " + countdownText(rookie->EndTime - gameTime()));
        depths->enabled = normalFrontier() >= DUNGEONS_FROM;
        constexpr double BESIDE = 83, ALONE = 160;
        const bool toCampaign = GetDungeon()[LAST_DUNGEON].DungeonStatus == DUNGEON_LOCKED;
        child("toCampaign")->visible = toCampaign;
        child("toStreet")->position.x = toCampaign ? BESIDE : ALONE;
    }

    void moveToDungeon(int64_t dungeon, bool instant) {
        if (!depths->enabled) return;
        depths->scrollTo({0, depths->homeScene_maxY + CellHeight * double(dungeon - FIRST_DUNGEON)}, !instant);
    }

    void moveToStreet() {
        street->MoveMainSceneMap(DefualtMainSceneMapRate);
        depths->scrollTo({}, true);
    }

    void moveToBuilding(int building) {
        street->bringIntoSight(building);
        depths->scrollTo({});
    }

    void glide(TownDepth to, double seconds) {
        const double from = depths->offset().y;
        const double goal = to == TownDepth::Street ? 0 : depths->content()->size.h - depths->size.h;
        run(ease(Ease::SineInOut, during(seconds, [=, this](Node&, double part) {
                     depths->scrollTo({0, std::lerp(from, goal, part)});
                 })));
    }

private:
    // True if the town may show offers. It doesn't while the main screen's guide leads the player.
    static bool mayPrompt() {
        const BasicRecord& player = GetBasicInfo().unit;
        return player.RookieStep >= STEP_GUIDE_OVER || growsInTown(player);
    }

    void build() {
        const double height = ScreenAdapt::TH / (iphone5 ? ScreenAdaptTable.SAS : 1);
        depths = child("world")->add(at(make<Depths>(height), {ScreenAdapt::TW / 2, ScreenAdapt::TH / 2}));
        depths->name = "depths";
        depths->onScroll = [this] { followScroll(); };
        // On taller devices the street's scenery continues below its layout, so the street is placed that much higher.
        street = depths->content()->add(
            at(make<StreetView>(), {0, 6 * CellHeight + townFoot(height) + frameRoom().below}, {}));
        for (int64_t dungeon = FIRST_DUNGEON; dungeon <= LAST_DUNGEON; ++dungeon) {
            const Vec2 corner{0, townFoot(height) + CellHeight * double(LAST_DUNGEON - dungeon)};
            caves[dungeon] = depths->content()->add(at(make<CaveView>(dungeon), corner, {}));
            caves[dungeon]->name = "cave" + std::to_string(dungeon);
        }
        activities = child("activities")->add(at(make<ActivityButtons>(), {}, {}));
        child("starBox")->add(at(make<StarBox>([] { gui21Init(); }), {}, {}));
        child("chat")->add(at(miniChat(), {}, {}));
    }

    void opened() override {
        const bool isFirstVisit = !std::exchange(gui01_Table->wasVisited, true);
        gui01_Table->gameLayer = shared_from_this();
        ResetCriticalRate();
        gui01_Table->dungeonSetCardFlag = GetDungeon().GetDungeonNeedSetCard();
        if (const auto offset = std::exchange(gui01_Table->dungeonBoss_OffsetY, {})) depths->scrollTo({0, *offset});
        followScroll();
        if (std::exchange(Is_Bind_WeChat, false)) showTip("绑定微信成功");
        noteRoleLevel();  // the lessons raise the role level without showing it
        after(0, resumeLessonInTown);
        // Opens the third dungeon after a delay, so that it doesn't open while the player only passes through the town
        // to the campaign.
        after(.5, [] { GetDungeon().openThird(); });
        if (isFirstVisit && CheckIsNewRookie() && normalFrontier() <= 1001 && !hasSeenTownOpening()) {
            playeCGAnimationCallback.fillOnce(whileOpen(playTownOpening));
            playeCGAnimation("animCG1.mp4");
        } else if (isFirstVisit) {
            after(0, showWayToLessons);
        }
        const bool comesFromMainScreen = !CheckIsNewRookie() && GetBasicInfo().unit.RookieStepNew == 0;
        if (comesFromMainScreen && !newPlayersSkipGuide && LuaUserDefault.isFirstTime("TownWelcome"))
            after(0, [] { ShowDialogTips(30005, {}, {.force = true}); });
    }

    void closed() override {
        if (gui01_Table->gameLayer.lock().get() != this) return;  // a newer layer of the town has replaced this one
        gui01_Table->gameLayer = {};
        gui01_Table->chestFlag = false;
        gui01_Table->rookieTipTime.reset();
        handleDungeonFight2.clear();
    }

    void everySecond() {
        refresh();
        remindOfRookieTime();
        refreshMoveNoticeLayer();
        if (activities->onScreen() && mGuiMgr.size() == 1 && depths->offset().y < 1 && mayPrompt() &&
            !lessonIsLeading())
            activities->prompt();
    }

    void remindOfRookieTime() {
        constexpr int64_t SHOWN_AFTER = 60, HIDDEN_AFTER = 80;
        std::optional<int64_t>& since = gui01_Table->rookieTipTime;
        if (!since || gameTime() - *since <= SHOWN_AFTER) return;
        child("rookieTip")->visible = gameTime() - *since <= HIDDEN_AFTER;
        if (!child("rookieTip")->visible) since.reset();
    }

    // Hides the street's buttons below the street, and pauses figures that can't be seen.
    void followScroll() {
        const double offset = depths->offset().y;
        const bool below = offset >= depths->homeScene_maxY - 1 || (depths->isBelow && offset >= 1);
        child("overStreet")->visible = child("underStreet")->visible = offset < depths->homeScene_maxY / 4;
        child("chat")->position.y = child("underStreet")->visible ? child("underStreet")->size.h : 0;
        child("underCaves")->visible = !child("underStreet")->visible;
        street->visible = offset < depths->size.h;
        // All six dungeons fight at once, but only one can be heard. It depends on how far the player has scrolled: the
        // first at the top, the last at the bottom.
        const double way = depths->content()->size.h - depths->size.h - depths->homeScene_maxY,
                     gone = std::clamp((offset - depths->homeScene_maxY) / way, 0., 1.);
        const int64_t heard = below ? FIRST_DUNGEON + std::lround(gone * double(LAST_DUNGEON - FIRST_DUNGEON)) : 0;
        for (auto& [dungeon, cave] : caves) {
            const double top = depths->size.h + CellHeight * double(dungeon - FIRST_DUNGEON) - offset;
            cave->setInSight(top < depths->size.h && top + CellHeight > 0, dungeon == heard);
            cave->shiftScenery((depths->size.h - CellHeight) / 2 - top);
        }
        if (std::exchange(depths->isBelow, below) == below) return;
        gui01_Table->chestFlag = below;
        gui01_Table->rookieTipTime = below ? std::optional(gameTime()) : std::nullopt;
        child("rookieTip")->visible = false;
        if (below) foldMenu(*child<Layout>("bar"));
        if (GetIsMusicOn()) playMusic(g_CurrMusicFileName = below ? "QV_BgmCity2.mp3" : "QV_BgmCity1.mp3");
        refresh();
    }

    // ---- The server's answers about fights in dungeons

    Vec2 floorOf(int64_t dungeon) const { return caves.at(dungeon)->child("figures")->toScene().apply({}); }

    void fought(const Value& extra) {
        const int64_t dungeon = integer(field(extra, "DungeonIndex")), tapGold = integer(field(extra, "clickingMoney"));
        if (GetDungeon()[dungeon].EnemyIndex != 0) {
            if (tapGold > 0) showTip("获得地城加速金币" + std::to_string(tapGold));
            return;
        }
        const int64_t gold = tapGold + integer(at(at(given(extra, MONEY), 1), 2));
        ShowGetTip(floorOf(dungeon) + Vec2{0, 30}, gold, 0);
        showTips2("金币+" + std::to_string(gold) + " 魔镜碎片+" +
                  std::to_string(integer(at(at(given(extra, GOODS), 1), 2))));
        // Only the first dungeon counts keys, which open the dungeon below it.
        const bool lastKey = flag(field(extra, "unlockFlag")) && dungeon == FIRST_DUNGEON;
        if (lastKey) closeDungeonDetail();
        caves.at(dungeon)->showCollected(lastKey);
    }

    void statusChanged(const Value& extra) {
        const int64_t dungeon = integer(at(extra, 1));
        const bool unlocked = GetDungeon()[dungeon].DungeonStatus == DUNGEON_OPENING;
        caves.at(dungeon)->showOpening([=] {
            if (unlocked) ShowRookieFinishedTip(int(dungeon - 1000));
        });
    }

    std::shared_ptr<Depths> depths;
    std::shared_ptr<StreetView> street;
    std::shared_ptr<ActivityButtons> activities;
    std::map<int64_t, std::shared_ptr<CaveView>> caves;
};

}  // namespace

void gui01_init(std::function<void()> ready) {
    gui01_Table->isHome = true;
    GetDungeon().localEndTime.clear();
    std::shared_ptr<TownView> town = findView<TownView>();
    if (town) {
        mGuiMgr.popToGui("SceneTable.homeScene");
    } else {
        GameScene_end();
        showScene("homeScene", town = make<TownView>());
    }
    if (ready) town->after(0, std::move(ready));
}

void marchOff(std::function<void()> ready) {
    if (!CheckIsNewRookie()) return gotoMainScene(MissionType_None, std::move(ready));
    const char* whatEnds = normalFrontier() <= LAST_LESSON_STAGE ? "，启程后城中的教学及其奖励就此结束" : "";
    showEnterTip(std::string("行军路上另有军师引路") + whatEnds + "。\n主公现在就启程吗？", {}, [] {
        GetBasicInfo().unit.RookieStep = stepAfterNaming();
        GetBasicInfo().setRookie(STEP_FIRST_STUNT);
        gotoMainScene();
    });
}

bool knowsTown() { return gui01_Table->wasVisited || GetBasicInfo().unit.RookieStepNew != 0; }

void quickMoveToDungeon(int64_t dungeon, bool instant) {
    if (auto town = findView<TownView>()) town->moveToDungeon(dungeon, instant);
}

void quickBackToMainScene() {
    if (auto town = findView<TownView>()) town->moveToStreet();
}

void showBuilding(int building) {
    if (auto town = findView<TownView>()) town->moveToBuilding(building);
}

void glideThroughTown(TownDepth to, double seconds) {
    if (auto town = findView<TownView>()) town->glide(to, seconds);
}

void QVMenu0101_03() {
    if (normalFrontier() < DUNGEONS_FROM) return showTip("通关普通关3-1开启");
    gui01_init(
        [] { quickMoveToDungeon(std::max(GetDungeon().GetNumOfDungeonRewardCanGet().firstReady, FIRST_DUNGEON)); });
}
