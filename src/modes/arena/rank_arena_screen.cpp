#include "modes/arena/rank_arena_screen.h"

#include "battle/rules/world.h"
#include "battle/view/defeat_advice.h"
#include "battle/view/older_host.h"
#include "dialogs/purchases.h"
#include "heroes/hero_looks.h"
#include "heroes/older/formation_screen.h"
#include "modes/arena/arena_requests.h"
#include "modes/arena/older/arena_panels.h"
#include "modes/arena/older/ladder_rules.h"
#include "modes/challenges/attempts.h"
#include "profile/army_mgr.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "profile/player_base.h"
#include "quests/older/lessons.h"
#include "runtime/game_clock.h"
#include "shop/older/town_shop.h"
#include "ui/confirm.h"
#include "ui/toast.h"

namespace {

// The screen of the town's arena. Positions 1 to 10 of its list are the best players, 11 to 14 the player's opponents.
class RankArenaView : public ModeScreen {
public:
    explicit RankArenaView(Value list) : ModeScreen("QVGui42", "gui42Table.gamelayer"), list(std::move(list)) {
        constexpr int SHOP = 3;
        on("QVMenu42_01", [] { gui44Init(PANEL_SCORE); });
        on("QVMenu42_02", [] { gui44Init(PANEL_RANKING); });
        on("QVMenu42_03", [] { gui43Init(SHOP); });
        on("QVMenu42_04", [] { RunRookieAtferMn(), gui44Init(PANEL_SEGMENTS); });
        on("QVMenu42_05", [] { gui44Init(PANEL_RECORDS); });
        on("QVMenu42_06", [] { gui44Init(PANEL_RULES); });
        on("QVMenu42_07", [] { gui44Init(PANEL_DEFENCE); });
        on("QVMenu42_08", &RankArenaView::changeOpponents);
        on("QVMenu42_09", [] { PVPReadyGo(0, ARENA_WORSHIP_ALL); });
        on("QVMenu42_10", [this] { scrollBest(-1); });
        on("QVMenu42_11", [this] { scrollBest(1); });
        on("QVMenu42_20", &RankArenaView::challenge);
        on("QVMenu42_21", [](int position) {
            worshipped(position) ? showTip("今日已膜拜过该玩家") : PVPReadyGo(position, ARENA_WORSHIP);
        });
        on("QVMenu42_22", &RankArenaView::showDetails);
        fill(GetPvpInfoCallBack, &RankArenaView::take);
        fill(PVPReadyGoCallBack, &RankArenaView::allowed);
        fill(ResetPVPNextTimeCallBack, [this] {
            if (cdFightTag) challenge(std::exchange(cdFightTag, 0));
        });
        fill(BuyPVPCallBack, [] { showTip("竞技次数重置成功"); });
        watch(GetArmyMgr());
        watch(GetCooldownMgr());
        repeatEvery(1, &RankArenaView::showStatus);
        auto best = child<TableView>("best");
        best->size.h = best->rowSize(1).h;  // the list of the best players is one row high
    }

    void refresh() override {
        const bool amongBest = player().rank >= 1 && player().rank <= TOP_TEN;
        auto own = child("own");
        SetAvatar(*own->child<Sprite>("avatar"), GetPlayerBase().GetPlayerId());
        own->child<Label>("rank")->set("排名 " + rankText(player().rank) + "  最高 " + rankText(player().historyRank));
        own->child<Label>("strength")->set("防守战力 " + std::to_string(strengthOf(ArmyType_PVPDefence)));
        bool anyToWorship = false;
        for (int position = 1; position <= TOP_TEN; ++position) anyToWorship |= !worshipped(position);
        child("worshipAll")->visible = !amongBest && anyToWorship;
        child("change")->visible = child("opponents")->visible = !amongBest;
        child("amongBest")->visible = amongBest;
        child("scoreDue")->visible = scoreRewardIsDue();
        child("segmentDue")->visible = segmentRewardIsDue();
        showRows("best", TOP_TEN, &RankArenaView::fillPedestal);
        for (int n = 1; n <= 4; ++n) fillOpponent(*child("opponent" + std::to_string(n)), TOP_TEN + n);
        showStatus();
    }

private:
    static const BasicRecord& player() { return GetBasicInfo().unit; }
    static std::string rankText(int64_t rank) { return rank ? std::to_string(rank) : "未上榜"; }
    static int64_t strengthOf(int64_t army) { return GetAllCardsFightStrenthDirect(lineUpInUse(army)); }
    static bool worshipped(int position) {
        return GetCooldownMgr().GetCoolDownInfoByID(joinedId(COOL_PVP_WORSHIP, position));
    }
    static int64_t rankAt(int position) {
        return position <= TOP_TEN ? position : GetLocalRecommendRank()[size_t(position - TOP_TEN - 1)];
    }

    void opened() override {
        // Attackers come while the player is away, so a defence that the game has filled must keep up with the heroes.
        if (const ArmyRecord* defence = GetArmyMgr().getUnit(ArmyType_PVPDefence); defence && defence->ChangedFlag < 0)
            GetArmyMgr().lineUpStrongest(ArmyType_PVPDefence, [](const CardInfo&) { return true; });
        after(0, [] {
            player().rank == 0 ? void(RunGuideStep(LESSON_ARENA_RIVAL)) : tellLesson(LessonEvent::ArenaShown);
        });
        if (player().rank <= TOP_TEN) after(0, [this] { scrollBest(int(std::max<int64_t>(player().rank - 3, 0))); });
    }
    // Shows a new list. Closes the line-up, whose opponent may have lost the rank.
    void take(const Value& fresh) {
        mGuiMgr.popGuiByName("gui23Table.gamelayer");
        list = fresh;
        refresh();
    }

    void showStatus() {
        const int64_t wait = player().pvpNextTime - gameTime(), price = rivalsChangePrice(valueOfEvent(COOL_PVP_RESET));
        child<Label>("tries")->set("今日次数 " + std::to_string(player().pvpDayCount - valueOfEvent(COOL_PVP_COUNT)) +
                                   "/" + std::to_string(player().pvpDayCount));
        child<Label>("cooldown")->set(wait > 0 ? "冷却 " + getTimeFromSeconed(wait).clock : "");
        child("change")->child<Label>("price")->set(price ? "[pic:SMCommon03_01.png]" + std::to_string(price) : "免费");
    }

    // ---- The list of players

    void fillRival(Node& cell, int position) {
        const Value& summary = at(at(list, position), ENTRY_SUMMARY);
        cell.visible = !summary.is_null();
        cell.child<Label>("name")->set(text(at(summary, SUMMARY_NAME)));
        cell.child<Label>("strength")->set("战力 " + std::to_string(integer(at(summary, SUMMARY_STRENGTH))));
        cell.child<Label>("level")->set("Lv." + std::to_string(integer(at(summary, SUMMARY_LEVEL))));
        cell.child("details")->tag = cell.child("challenge")->tag = position;
        cell.child("self")->visible = rankAt(position) == player().rank;
        cell.child("challenge")->visible = rankAt(position) != player().rank;
    }

    void fillOpponent(Node& cell, int position) {
        const Value& summary = at(at(list, position), ENTRY_SUMMARY);
        fillRival(cell, position);
        SetAvatar(*cell.child<Sprite>("avatar"), integer(at(summary, SUMMARY_ID)), integer(at(summary, SUMMARY_FACE)));
        cell.child<Label>("rank")->set("第" + std::to_string(rankAt(position)) + "名");
    }

    // Shows one of the best ten players. The best twenty players may challenge them; those below rank 10 must worship
    // them first.
    void fillPedestal(Node& cell, int position) {
        const Value& entry = at(list, position);
        const auto heroes = heroesOfEntry(entry);
        const int64_t rank = player().rank;
        const bool mayFight = rank >= 1 && (rank <= TOP_TEN || (rank <= 2 * TOP_TEN && worshipped(position)));
        fillRival(cell, position);
        standHero(*cell.child("figure"), heroes.empty() ? 0 : heroes.front().dataId, .8);
        cell.child<Sprite>("pedestal")->show("pedestal." + std::to_string(std::min(position, 4)));
        cell.child<Label>("rank")->set(position);
        cell.child<Label>("worships")->set(integer(at(at(entry, ENTRY_SUMMARY), SUMMARY_WORSHIPS)));
        cell.child("challenge")->visible = mayFight && rank != position;
        auto worship = cell.child<Button>("worship");
        worship->tag = position;
        worship->visible = !mayFight;
        worship->enabled = !worshipped(position);
    }

    void scrollBest(int pedestals) {
        auto best = child<TableView>("best");
        const double width = best->rowSize(1).w;
        best->scrollTo({std::clamp(best->offset().x + width * pedestals, 0., width * TOP_TEN - best->size.w), 0}, true);
    }

    void showDetails(int position) {
        const Value &entry = at(list, position), &summary = at(entry, ENTRY_SUMMARY);
        Value info = Value::array(), heroes = Value::array(), ensign;
        for (int place :
             {SUMMARY_ID, SUMMARY_NAME, SUMMARY_FACE, SUMMARY_LEVEL, SUMMARY_UNION, SUMMARY_STRENGTH, SUMMARY_VIP})
            info.push_back(at(summary, place));
        for (const HeroFace& hero : heroesOfEntry(entry)) heroes.push_back({0, hero.dataId, hero.quality, hero.level});
        const Value& soul =
            field(at(entry, ENTRY_HEROES), std::to_string(integer(field(at(entry, ENTRY_ARMY), "ensign"))));
        if (!soul.is_null()) ensign = {0, field(soul, "DataID"), 0, field(soul, "Level")};
        showTopRankArmyInfo({{"info", info}, {"army", Value::array({heroes, ensign})}, {"title", "玩家阵容"}});
    }

    void changeOpponents() {
        constexpr double PAUSE = 5;
        if (std::abs(preciseGameTime() - changedAt) < PAUSE) return showTip("主公，更换频率太快啦，悠着点哦！");
        const int64_t price = rivalsChangePrice(valueOfEvent(COOL_PVP_RESET));
        if (!GetBasicInfo().hasGold(price)) return showTip("钻石不够,谢谢");
        // The price doubles with each change of the day. Players who look for an easy opponent tap here several times.
        constexpr int64_t CHEAP = 10;
        const auto change = [] { changedAt = preciseGameTime(), ResetPVPRecommend(); };
        if (price <= CHEAP) change();
        else ShowGoldCostTip("您确定要更换对手吗", price, {}, change);
    }

    // ---- Fighting

    void challenge(int position) {
        RunRookieAtferMn();
        const int64_t rank = rankAt(position), rival = integer(at(at(at(list, position), ENTRY_SUMMARY), SUMMARY_ID));
        if (rank == player().rank) return showTip("你挑战自己干嘛？");
        // Ending the cooldown promises a fight at once, so it is only offered if there is a try left.
        if (valueOfEvent(COOL_PVP_COUNT) >= player().pvpDayCount) return offerTries();
        if (player().pvpNextTime > gameTime()) return offerCooldownClear(position);
        gui23Init({.mode = MissionType_PVP, .start = [=] { PVPReadyGo(rank, ARENA_CHALLENGE, rival); }});
    }

    void offerCooldownClear(int position) {
        const int64_t price = cooldownClearPrice(valueOfEvent(COOL_PVP_TIME_RESET));
        showEnterTip("竞技场处于冷却中，清除可立即进入战斗，需花费" + std::to_string(price) + "钻，您确定要清除吗？",
                     {}, whileOpen([this, position, price] {
                         if (gameTime() >= player().pvpNextTime) return showTip("冷却时间已结束，无需清除！");
                         if (!checkGold(price)) return;
                         cdFightTag = position;
                         ResetNextPVPTime();
                     }));
    }

    static void offerTries() {
        const int64_t bought = flagOfEvent(COOL_PVP_COUNT, RANK_TRIES_BOUGHT), price = newTriesPrice(bought);
        if (bought >= MOST_TRY_PURCHASES) return showTip("今日购买次数已用完");
        showEnterTip("次数已用完，是否重置次数？需要钻石：" + std::to_string(price), {}, [price] {
            // A new day may have begun since the question was asked.
            if (valueOfEvent(COOL_PVP_COUNT) == 0) return showTip("今日次数尚未用完，无需重置");
            if (checkGold(price)) BuyPVPDayCount();
        });
    }

    void rewardWorship(const Value& answer) {
        constexpr double COIN_SHOW = 1;
        const std::string words = "膜拜偶像获得" + std::to_string(integer(field(answer, "addMoney"))) + "金币";
        take(field(answer, "rankInfo"));
        if (integer(field(answer, "mode")) == ARENA_WORSHIP_ALL) return showTip(words);
        play("coins");
        after(COIN_SHOW, [words] { showTip(words); });
    }

    void allowed(const Value& answer) {
        const Value& rankInfo = field(answer, "rankInfo");
        if (integer(field(answer, "mode")) != ARENA_CHALLENGE) return rewardWorship(answer);
        auto& own = GetPlayerBase();
        const Value& summary = at(rankInfo, ENTRY_SUMMARY);
        gui03_init(0, MissionType_PVP,
                   {.rankInfo = rankInfo,
                    .EnemyID = integer(at(summary, SUMMARY_ID)),
                    .EnemyAvatar = integer(at(summary, SUMMARY_FACE)),
                    .EnemyStrenth = integer(at(summary, SUMMARY_STRENGTH)),
                    .EnemyName = text(at(summary, SUMMARY_NAME)),
                    .FriendID = own.GetPlayerId(),
                    .FriendAvatar = own.GetFaceImage(),
                    .FriendStrenth = strengthOf(ArmyType_PVP),
                    .FriendName = own.GetPlayerName(),
                    .seqData = number(field(answer, "currTime")),
                    .isInCombatBuff = flag(field(answer, "isInCombatBuff")),
                    .armyIndex = ArmyType_PVP},
                   CombatTypeArena);
    }

    Value list;
    int cdFightTag = 0;                  // position of the opponent to fight once the cooldown was cleared
    static inline double changedAt = 0;  // time of the last change of opponents; kept when the screen closes
};

}  // namespace

void gui42Init(const Value& nextRankInfo) {
    if (!nextRankInfo.is_null()) return void(openView<RankArenaView>(nextRankInfo));
    GetPvpInfoCallBack.fillOnce([](const Value& list) { openView<RankArenaView>(list); });
    GetPVPRecommend();
}
