#include "battle/view/defeat_advice.h"

#include "battle/view/way_home.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/hero_looks.h"
#include "heroes/older/development.h"
#include "heroes/older/older_rules.h"
#include "heroes/readiness.h"
#include "heroes/soul_layer.h"
#include "home/town/buildings.h"
#include "items/older/enhance_screen.h"
#include "modes/campaign/campaign_rules.h"
#include "profile/army_mgr.h"
#include "profile/basic_info.h"
#include "profile/player_base.h"
#include "runtime/user_default.h"
#include "shop/older/chest_draw.h"
#include "social/older/friend_popup.h"
#include "ui/display.h"
#include "ui/view.h"

namespace {

struct Defeats {  // number of defeats since advice was last shown
    int failTime_pvp = 0, failTime_mission = 0;
    int64_t failWaypoint = 0;  // the stage on which defeats are counted
};
Declared<Defeats> defeats;

enum : int { INFO_ID = 1, INFO_NAME, INFO_FACE, INFO_LEVEL, INFO_UNION, INFO_STRENGTH, INFO_VIP };

class DefeatAdvice : public View {
public:
    // If `fightAnyway` is given, the window is shown before a fight, and its buttons lead to other screens at once.
    DefeatAdvice(MissionType mode, FightOutcome given, std::function<void()> fightAnyway = {})
        : View("QVGui38", "QVGui38"), mode(mode), outcome(std::move(given)), fightAnyway(std::move(fightAnyway)) {
        constexpr int64_t YOUNG_ENSIGN = 8;  // below this level, the dragon soul is the best thing to improve
        on("QVMenu38_01", &View::close);
        on("QVMenu38_02", [this] { leaveFor([] { gui50Init(); }, false); });
        on("QVMenu38_03", [this] { leaveFor([raise = raise] { openDevelopment(raise.tab, raise.hero); }, true); });
        on("QVMenu38_04", [this] { leaveFor([] { gui09Init(1, 0); }, true); });
        on("QVMenu38_05", [this] { leaveFor([] { gui34Init(); }, false); });
        on("QVMenu38_06",
           [this] { this->fightAnyway ? leaveFor(this->fightAnyway, false) : showTopRankArmyInfo(strongest()); });
        showWays(GetEnsignLevel() < YOUNG_ENSIGN && townRaisesSoul() ? 1 : 2);
        compare();
    }

private:
    const Value& strongest() const { return at(outcome.rankInfo, 3); }

    void leaveFor(const std::function<void()>& way, bool overMode) {
        if (fightAnyway) close(), way();
        else if (overMode) returnToMode(mode, outcome, way);
        else goHome(MissionType_None, way);
    }

    struct Raise {
        DevelopmentTab tab;
        int64_t hero;  // 0 if no hero can rise before the player does
    };
    // Returns the first hero of the line-up whom experience can raise, which it does up to the player's level. If there
    // is none, returns the first one with a skill that can rise, or else the first one whom medals raise further.
    static Raise nextRaise() {
        const auto heroes = heroesOfLineUp(ArmyType_Campaign);
        for (int64_t hero : heroes)
            if (GetCardMgr().getUnit(hero)->Level < GetRoleLV()) return {DEVELOP_LEVELS, hero};
        if (whyDevelopmentIsShut(DEVELOP_SKILLS).empty())
            for (int64_t hero : heroes)
                for (int64_t slot = 1; slot <= 6; ++slot)
                    if (skillCanRise(*GetCardMgr().getUnit(hero), slot)) return {DEVELOP_SKILLS, hero};
        for (int64_t hero : heroes)
            if (risesByMedals(*GetCardMgr().getUnit(hero))) return {DEVELOP_LEVELS, hero};
        return {DEVELOP_LEVELS, 0};
    }

    // Shows the ways to become stronger, and recommends the first open one from `best` on. For a way that is still
    // locked, the window says when it opens.
    void showWays(int best) {
        if (raise.tab == DEVELOP_SKILLS) {
            child("way2")->child<Label>("name")->set("武将技能");
            child("way2")->child<Label>("note")->set("绝技越练越强");
        }
        std::array why{whyBuildingIsShut(Building_LHQH), whyDevelopmentIsShut(raise.tab),
                       whyBuildingIsShut(Building_ZBQG), std::string()};
        if (why[1].empty() && !raise.hero) why[1] = "已达主公等级";
        for (int way = 1; way <= std::ssize(why); ++way) {
            const std::string& reason = why[size_t(way - 1)];
            auto button = child<Button>("way" + std::to_string(way));
            button->enabled = reason.empty();
            button->child("first")->visible = way == best && reason.empty();
            if (reason.empty()) continue;
            button->child<Label>("note")->set(reason);
            if (way == best) ++best;
        }
    }

    void compare() {
        const int64_t own = GetAllCardsFightStrenthDirect();
        const int64_t other = outcome.mission ? Repository.Mission[outcome.mission]->Fighting
                                              : integer(at(field(strongest(), "info"), INFO_STRENGTH));
        const double most = double(std::max<int64_t>({own, other, 1}));
        child<Label>("own")->set(own);
        child<Progress>("ownBar")->part = double(own) / most;
        child("other")->visible = other > 0;
        child<Label>("otherKind")->set(outcome.mission ? "推荐战力" : "最强玩家");
        child<Label>("otherStrength")->set(other);
        child<Progress>("otherBar")->part = double(other) / most;

        const bool ranked = !outcome.mission && other > 0;
        const int behind = int((1 - number(at(outcome.rankInfo, 1))) * 100 + 1e-9);
        child("lineUp")->visible = ranked;
        child<Label>("verdict")->set(ranked ? "战力已超过[red]" + std::to_string(behind) + "%[/]的玩家"
                                            : "胜败乃兵家常事，主公可以这样变强：");
        if (!fightAnyway) return;
        child<Label>("verdict")->set("敌军势大，主公不妨先这样变强：");
        child("lineUp")->visible = true;
        child<Button>("lineUp")->setText("继续挑战");
    }

    const Raise raise = nextRaise();
    const MissionType mode;
    const FightOutcome outcome;
    const std::function<void()> fightAnyway;
};

class StrongestLineUp : public View {
public:
    explicit StrongestLineUp(const Value& player) : View("QVGui40.04", "QVGui40.04") {
        constexpr int64_t ENSIGNS = 55000000;
        constexpr double ENSIGN_LINE = 30;  // height of the line about the dragon soul in the window
        on("QVMenu4004_01", &View::close);
        if (player.contains("title")) child<Label>("title")->set(text(field(player, "title")));
        const Value &info = field(player, "info"), &army = field(player, "army");
        auto figure = [](const Value& list, int place) { return std::to_string(integer(at(list, place))); };
        SetAvatar(*child<Sprite>("avatar"), integer(at(info, INFO_ID)), integer(at(info, INFO_FACE)));
        child<Label>("player")->set(text(at(info, INFO_NAME)));
        child<Label>("playerLevel")->set("Lv." + figure(info, INFO_LEVEL));
        child<Label>("union")->set(text(at(info, INFO_UNION)));
        child<Label>("strength")->set("战力 " + figure(info, INFO_STRENGTH));
        child<Label>("id")->set("ID " + figure(info, INFO_ID));
        child<Sprite>("vip")->show(getVipLevelIconSpriteFrame(int(integer(at(info, INFO_VIP)))));
        const Value& ensign = at(army, 2);
        child("soul")->visible = !ensign.is_null();
        if (ensign.is_null()) stretchWindow(*child("body"), ENSIGN_LINE, -ENSIGN_LINE);
        child<Label>("ensign")->set("龙魂 " + std::to_string(integer(at(ensign, 2), ENSIGNS) - ENSIGNS) + "阶 Lv." +
                                    figure(ensign, 4));
        std::vector<LineUpHero> heroes;
        for (int slot = 1; slot <= 6; ++slot) {
            const Value& hero = at(at(army, 1), slot);
            heroes.push_back({integer(at(hero, 2)), int(integer(at(hero, 3))), integer(at(hero, 4))});
        }
        showLineUp(*this, std::move(heroes));
    }
};

}  // namespace

AfterDefeat checkShowStrengthenRookie(bool finished, MissionType mode, int64_t mission) {
    constexpr int64_t COUNTS_FROM = 1010;  // key of the campaign stage from which defeats are counted
    constexpr int EVERY = 4;
    const bool arena = mode == MissionType_PVP, campaign = mode == MissionType_Normal || mode == MissionType_Elite;
    if (campaign && (std::exchange(defeats->failWaypoint, mission) != mission || finished))
        defeats->failTime_mission = 0;
    if (finished || !(arena || campaign) || normalFrontier() < COUNTS_FROM) return AfterDefeat::Nothing;
    if (LuaUserDefault.getIntegerForKey("firstFail") == 0) {
        LuaUserDefault.setIntegerForKey("firstFail", 1);
        LuaUserDefault.flush();
        return AfterDefeat::Finger;
    }
    int& count = arena ? defeats->failTime_pvp : defeats->failTime_mission;
    count = (count + 1) % EVERY;
    return count == 0 ? AfterDefeat::Advice : AfterDefeat::Nothing;
}

void showStrengthenLayer(MissionType mode, const FightOutcome& outcome) { openView<DefeatAdvice>(mode, outcome); }

void showStrengthPrompt(int64_t mission, std::function<void()> fightAnyway) {
    openView<DefeatAdvice>(MissionType(mission / 100000), FightOutcome{.mission = mission}, std::move(fightAnyway));
}

void showTopRankArmyInfo(const Value& player) { openView<StrongestLineUp>(player); }
