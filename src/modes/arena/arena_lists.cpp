#include "modes/arena/arena_lists.h"

#include "dialogs/rules.h"
#include "modes/arena/arena_screen.h"
#include "modes/challenges/list_parts.h"
#include "modes/mode_rewards.h"
#include "profile/basic_info.h"
#include "profile/player_base.h"
#include "runtime/texts.h"
#include "ui/display.h"
#include "ui/view.h"
#include "ui/window_fit.h"

namespace {

constexpr int DAILY_RULES_TEXT = 1, ARENA_RULES_TEXT = 2;

// The base of the arena's windows. Each shows one panel of the layout.
class ArenaPopup : public View {
protected:
    ArenaPopup(ArenaPanel shown, const std::string& title) : View("SMGui05.13") {
        on("SMGui0513_01", &View::close);
        on("SMGui0513_02", &ArenaPopup::chooseTab);
        child<Label>("title")->set(title);
        child("panel" + std::to_string(shown))->visible = true;
    }
    virtual void chooseTab(int) {}
};

class ArenaRankingView : public ArenaPopup {
public:
    ArenaRankingView(ArenaPanel mode, const Value& rows)
        : ArenaPopup(mode, mode == ARENA_DAILY_RANKING ? "每日排名赛" : "竞技场排行") {
        const bool daily = mode == ARENA_DAILY_RANKING;
        const int64_t grade = GetBasicInfo().unit.ArenaStage;
        child<Sprite>("grade")->show(arenaGradeSeal(grade));
        child<Label>("gradeName")->set(arenaGradeName(grade) + "竞技场");
        showRows(daily ? "stages" : "scores", rows.size(), [rows, daily](Node& row, int rank) {
            fillRankBadge(row, rank);
            (daily ? fillStage : fillScore)(row, at(rows, rank));
        });
    }

private:
    static void showName(Node& row, const Value& name) {
        row.child<Label>("name")->set(text(name));
        row.child<Label>("name")->colour = colourOf(name == GetPlayerBase().GetPlayerName() ? "red" : "ink");
    }
    static void fillStage(Node& row, const Value& player) {
        constexpr int64_t STAGES = 100000;
        showName(row, at(player, 1));
        row.child<Label>("stage")->set(std::to_string(integer(at(player, 2)) - STAGES) + "关");
    }
    static void fillScore(Node& row, const Value& player) {
        showName(row, at(player, 2));
        row.child<Label>("score")->set(std::to_string(integer(at(player, 6))) + "分");
        row.child<Label>("wins")->set(std::to_string(integer(at(player, 7))) + "胜");
        row.child<Label>("losses")->set(std::to_string(integer(at(player, 8))) + "负");
    }
};

class ArenaTiersView : public ArenaPopup {
public:
    ArenaTiersView() : ArenaPopup(ARENA_REWARD_TIERS, "赛季奖励") { chooseTab(4); }

private:
    void chooseTab(int league) override {
        static constexpr const char* TIERS[] = {"1", "2-3", "4-10", "10%", "30%", "50%", "70%", "100%"};
        const auto [rank, count] = *ownArenaRank;
        const int own = rank > 0 && league == GetBasicInfo().unit.ArenaStage ? arenaTier(rank, count) : 0;
        selectTab("league", league);
        showRows("tiers", std::size(TIERS), [=](Node& row, int tier) {
            fillRankBadge(row, tier);
            row.child("medal")->visible = false;
            row.child<Label>("rank")->set(TIERS[tier - 1]);
            row.child("own")->visible = tier == own;
            fillPrizes(row, ArenaReward[size_t(league - 1)][tier].rewards);
        });
    }
};

class DailyRulesView : public ArenaPopup {
public:
    DailyRulesView() : ArenaPopup(ARENA_DAILY_RULES, "每日排名赛") {
        child<Label>("rules")->set(ruleText(DAILY_RULES_TEXT));
        // Each row shows the reward for a band of ranks, which is given by its last rank. The band of all lower ranks
        // has no last rank, so it isn't listed but described in the rules.
        const auto bands = std::ranges::count_if(DailyMapRankReward, [](auto& band) { return band.needs() > 0; });
        showRows("bands", size_t(bands), [](Node& row, int band) {
            const int64_t last = DailyMapRankReward[band].needs();
            fillRankBadge(row, band, last > band ? std::to_string(band) + "-" + std::to_string(last) : "");
            fillPrizes(row, DailyMapRankReward[band].rewards, shortCount);
        });
        chooseTab(REWARDS);
    }

private:
    enum { REWARDS = 1, RULES };
    void chooseTab(int tab) override {
        selectTab("topic", tab);
        child("bands")->visible = tab == REWARDS;
        child("rulesPage")->visible = tab == RULES;
    }
};

class ArenaRecordsView : public ArenaPopup {
public:
    explicit ArenaRecordsView(const Value& records) : ArenaPopup(ARENA_RECORDS, "战斗记录") {
        stackAs("JJCRecord");
        child("noRecords")->visible = records.empty();
        showRows("records", records.size(), [records](Node& row, int n) { fillRecord(row, at(records, n)); });
        fitWindowToRows(*child("body"), *child<TableView>("records"));
    }

private:
    static void fillRecord(Node& row, const Value& record) {
        const bool attacked = integer(field(field(record, "challenge"), "id")) == GetPlayerBase().GetPlayerId();
        const bool won = flag(field(record, "finish")) == attacked;
        const Value& own = field(record, attacked ? "challenge" : "challenged");
        const Value& other = field(record, attacked ? "challenged" : "challenge");
        const int64_t change = integer(field(record, "add"));
        row.child<Sprite>("result")->show(won ? "SMGUI05_73.png" : "SMGUI05_74.png");
        row.child<Label>("role")->set(attacked ? "进攻" : "防守");
        SetAvatar(*row.child<Sprite>("face"), integer(field(other, "id")), integer(field(other, "avatar")));
        row.child<Label>("name")->set(text(field(other, "name")));
        row.child<Label>("cups")->set("[pic:SMCommon03_02.png] " + shortCount(integer(field(other, "cup"))));
        row.child<Label>("score")->set("我的积分 " + std::to_string(integer(field(own, "score"))));
        row.child<Label>("add")->set((change > 0   ? "[jade]+"
                                      : change < 0 ? "[red]"
                                                   : "[grey]") +
                                     std::to_string(change) + "[/]");
    }
};

}  // namespace

void showRewardLayer(ArenaPanel mode, const Value& rows) {
    if (mode == ARENA_REWARD_TIERS) openView<ArenaTiersView>();
    else openView<ArenaRankingView>(mode, rows);
}

// Shows the records of the player's arena fights. The server sends the oldest one first. It also sends fights in the
// town's arena, which are left out here.
void showJJCRecord(const Value& records) {
    Value own = Value::array();
    for (size_t n = records.size(); n > 0; --n)
        if (const Value& record = at(records, int64_t(n)); record.contains("challenge")) own.push_back(record);
    openView<ArenaRecordsView>(own);
}

// The arena's rules are only text, so the common window shows them.
void showJJCRuleLayer(ArenaPanel rules) {
    if (rules == ARENA_DAILY_RULES) openView<DailyRulesView>();
    else ShowRuleTip(ARENA_RULES_TEXT);
}
