#include "modes/arena/older/arena_panels.h"

#include "battle/rules/world.h"
#include "battle/sides.h"
#include "battle/view/older_host.h"
#include "dialogs/reward.h"
#include "dialogs/reward_cells.h"
#include "heroes/older/formation_screen.h"
#include "modes/arena/arena_requests.h"
#include "modes/arena/older/ladder_rules.h"
#include "modes/challenges/attempts.h"
#include "modes/challenges/instance_record.h"
#include "modes/challenges/list_parts.h"
#include "modes/challenges/older/climb_rules.h"
#include "profile/cooldown.h"
#include "profile/player_base.h"
#include "runtime/game_clock.h"
#include "ui/toast.h"
#include "ui/window_fit.h"

namespace {

constexpr int64_t RANKS_LISTED = 50;

std::string numberAt(const Value& row, int place) { return std::to_string(integer(at(row, place))); }

// The base of the lists' windows. The layout has one table for each kind of list.
class PanelFrame : public View {
protected:
    PanelFrame(const std::string& title, const std::string& table, const std::string& heading)
        : View("QVGui44", "gui44Table.gamelayer") {
        on("QVMenu44_01", &View::close);
        on("QVMenu44_02", &PanelFrame::claimAll);
        child<Label>("title")->set(title);
        child<Label>("heading")->set(heading);
        child(table)->visible = true;
    }
    virtual void claimAll() {}

    // Makes the window as high as its list. An empty list shows the reason.
    void fitRows(const std::string& table, size_t rows, double rowHeight, const std::string& whyEmpty) {
        auto list = child<TableView>(table);
        fitTable(*child("body"), *list, std::min(list->size.h, rowHeight * double(std::max<size_t>(rows, 1))));
        child<Label>("empty")->set(rows == 0 ? whyEmpty : "");
    }
};

// ---- Rankings

class RankListPanel : public PanelFrame {
public:
    RankListPanel(int64_t type, const Value& rows)
        : PanelFrame("排行榜", "ranks",
                     type == rankType_pvp     ? "竞技场排名"
                     : type == rankType_tower ? "无尽之塔最高层数"
                                              : "本难度全服最佳成绩") {
        fitRows("ranks", rows.size(), 66, "还没有主公上榜");
        showRows("ranks", rows.size(), [type, rows](Node& node, int place) {
            const Value& row = at(rows, place);
            fillRankBadge(node, integer(field(row, "rank"), place));
            type == rankType_pvp ? fillEntry(node, row) : fillResult(node, row, type);
        });
    }

private:
    static void fillEntry(Node& node, const Value& entry) {
        const Value& summary = at(entry, ENTRY_SUMMARY);
        showRankedPlayer(node, summary);
        node.child<Label>("about")->set("Lv." + numberAt(summary, SUMMARY_LEVEL) + " 战力" +
                                        numberAt(summary, SUMMARY_STRENGTH));
        showHeroFaces(node, "hero", heroesOfEntry(entry));
    }

    static void fillResult(Node& node, const Value& row, int64_t type) {
        const bool tower = type == rankType_tower;
        showRankedPlayer(node, row);
        node.child<Label>("about")->set("Lv." + numberAt(row, RANKED_LEVEL) + " 战力" + numberAt(row, RANKED_VALUE));
        node.child<Label>("result")->set(tower ? numberAt(row, RANKED_DETAIL) + "层"
                                               : numberAt(row, RANKED_RESULT) + (isDamageTrial(type) ? "" : "秒"));
        node.child<Label>("date")->set(tower ? dateText(integer(at(row, RANKED_RESULT)), "%Y-%m-%d %H:%M:%S") : "");
        std::vector<HeroFace> heroes;
        for (int place = RANKED_HEROES; integer(at(row, place)) > 0; place += 3)
            heroes.push_back({integer(at(row, place)), integer(at(row, place + 1)), integer(at(row, place + 2))});
        showHeroFaces(node, "hero", heroes);
    }
};

void askForRanking(int64_t type) {
    if (type == rankType_pvp) {
        GetPVPRankListCallBack.fillOnce([](const Value& rows) { openView<RankListPanel>(rankType_pvp, rows); });
        return GetPVPRankList();
    }
    GetSimpleRankInfoCallBack.fillOnce([](int64_t type, const Value& lists) {
        Value rows = field(lists, std::to_string(type));
        if (const Value& own = field(lists, "selfData"); integer(field(own, "rank")) > RANKS_LISTED)
            rows.push_back(own);
        openView<RankListPanel>(type, rows);
    });
    GetSimpleRankInfo(type, 1, RANKS_LISTED);
}

// ---- Records

class RankRecordsPanel : public PanelFrame {
public:
    explicit RankRecordsPanel(const Value& all) : PanelFrame("战斗记录", "records", "最近的战斗") {
        for (const Value& record : all)
            if (record.contains("selfInfo")) records.insert(records.begin(), record);
        onRow("QVMenu44_30", [this](int row) { replay(records[size_t(row - 1)]); });
        fitRows("records", records.size(), 48, "还没有战斗记录，快去挑战吧");
        showRows("records", records.size(), [this](Node& node, int row) { fillFight(node, records[size_t(row - 1)]); });
    }

private:
    static bool defended(const Value& record) {
        return integer(at(field(record, "rankInfo"), SUMMARY_ID)) == GetPlayerBase().GetPlayerId();
    }

    static void fillFight(Node& node, const Value& record) {
        const Value& other = field(record, defended(record) ? "selfInfo" : "rankInfo");
        const bool won = flag(field(record, "finish")) != defended(record);
        const int64_t change = integer(field(record, "rankChange"));
        showRankedPlayer(node, other);
        node.child<Label>("about")->set("Lv." + numberAt(other, SUMMARY_LEVEL) + " 战力" +
                                        numberAt(other, SUMMARY_STRENGTH));
        node.child<Label>("outcome")->set(won ? "胜" : "败");
        node.child<Label>("change")->set(change == 0 ? "排名不变" : (won ? "上升" : "下降") + std::to_string(change));
        node.child<Label>("outcome")->colour = node.child<Label>("change")->colour = colourOf(won ? "jade" : "red");
    }

    void replay(Value record) const {
        // New tables can change how a stored fight ends. Early builds also stored defences with a wrong result.
        if (challengerWins(record) != flag(field(record, "finish"))) return showTip("游戏更新后，这场战斗已无法回放");
        const Value &challenger = field(record, "selfInfo"), &defender = field(record, "rankInfo");
        CombatData data{.rankInfo = {{"4", field(record, "groupEnemy")}},
                        .EnemyID = integer(at(defender, SUMMARY_ID)),
                        .EnemyAvatar = integer(at(defender, SUMMARY_FACE)),
                        .EnemyStrenth = integer(at(defender, SUMMARY_STRENGTH)),
                        .EnemyName = text(at(defender, SUMMARY_NAME)),
                        .FriendID = integer(at(challenger, SUMMARY_ID)),
                        .FriendAvatar = integer(at(challenger, SUMMARY_FACE)),
                        .FriendStrenth = integer(at(challenger, SUMMARY_STRENGTH)),
                        .FriendName = text(at(challenger, SUMMARY_NAME)),
                        .seqData = number(field(record, "data")),
                        .groupFriend = field(record, "groupFriend"),
                        .extData_ = {{"review", true}, {"flag", defended(record) ? 2 : 1}}};
        for (const char* name : {"rankChange", "selfRank", "enemyRank"}) data.extData_[name] = field(record, name);
        gui03_init(0, MissionType_PVP, std::move(data), CombatTypeView);
    }

    std::vector<Value> records;  // the records of fights, the newest first
};

// ---- Rewards

enum ClaimState { CLAIM_NONE, CLAIM_LOCKED, CLAIM_DUE, CLAIM_TAKEN };

void fillClaim(Node& row, const std::string& need, const std::vector<Reward>& rewards, ClaimState state) {
    row.child<Label>("need")->set(need);
    showRewardCells(row, "gift", rewards);
    row.child("claim")->visible = state == CLAIM_DUE;
    row.child<Label>("state")->set(state == CLAIM_TAKEN ? "已领取" : state == CLAIM_LOCKED ? "未达成" : "");
}

ClaimState scoreRowState(int64_t row) {
    if (GetCooldownMgr().GetCoolDownInfoByID(joinedId(COOL_PVP_SCORE_REWARD, row))) return CLAIM_TAKEN;
    return valueOfEvent(COOL_PVP_SCORE) >= PVPTable_Score_Reward[row].needs() ? CLAIM_DUE : CLAIM_LOCKED;
}

class ScorePanel : public PanelFrame {
public:
    ScorePanel() : PanelFrame("积分兑换", "rewards", "") {
        onRow("QVMenu44_31", [this](int row) { GetPVPScoreReward(order[size_t(row - 1)]); });
        fill(GetPVPScoreRewardCallBack, [this](const Value& answer) {
            if (integer(field(answer, "id")) == ALL) clearRows("rewards");
            refresh();
            ShowRewardTip(field(answer, "rewardTab"));
        });
        watch(GetCooldownMgr());
        child("claimAll")->visible = true;
    }

    void refresh() override {
        child<Label>("heading")->set("今日积分：" + std::to_string(valueOfEvent(COOL_PVP_SCORE)));
        order.clear();
        for (int64_t row = 1; row <= PVPTable_Score_Reward.size(); ++row) order.push_back(row);
        std::ranges::stable_partition(order, [](int64_t row) { return scoreRowState(row) != CLAIM_TAKEN; });
        showRows("rewards", order.size(), [this](Node& node, int place) {
            const int64_t row = order[size_t(place - 1)];
            const RewardTier& tier = PVPTable_Score_Reward[row];
            fillClaim(node, std::to_string(tier.needs()) + "积分", tier.rewards, scoreRowState(row));
        });
    }

private:
    static constexpr int64_t ALL = -1;
    void claimAll() override { scoreRewardIsDue() ? GetPVPScoreReward(ALL) : showTip("当前没有可领取的奖励"); }
    std::vector<int64_t> order;
};

std::string bestRankText() {
    const int64_t best = GetBasicInfo().unit.historyRank;
    return "历史最高排名：" + (best ? std::to_string(best) : "未上榜");
}

class SegmentPanel : public PanelFrame {
public:
    SegmentPanel() : PanelFrame("段位奖励", "rewards", bestRankText()) {
        onRow("QVMenu44_60", [](int row) { row == next() ? GetPVPReward(row) : showTip("前面还有段位奖励尚未领取"); });
        fill(GetPVPRewardCallBack, [this](const Value& answer) {
            refresh();
            ShowRewardTip(field(answer, "rewardTab"));
        });
    }

    void refresh() override {
        showRows("rewards", size_t(PVPTable_Reward.size()), [](Node& node, int row) {
            node.child<Button>("claim")->handler = "QVMenu44_60";
            const bool reached = row <= segmentsReached(GetBasicInfo().unit.historyRank);
            fillClaim(node, "前" + std::to_string(PVPTable_Reward[row].needs()) + "名", PVPTable_Reward[row].rewards,
                      !reached       ? CLAIM_LOCKED
                      : row < next() ? CLAIM_TAKEN
                                     : CLAIM_DUE);
        });
        child<TableView>("rewards")->scrollToRow(int(std::min(next(), PVPTable_Reward.size())));
    }

private:
    static int64_t next() { return valueOfEvent(COOL_PVP_REWAORD) + 1; }
};

class FloorRewardsPanel : public PanelFrame {
public:
    FloorRewardsPanel() : PanelFrame("奖励预览", "rewards", "每通过一层即可领取") {
        onRow("QVMenu44_31", [] {});  // the claim button, which is hidden in this preview of the tower's rewards
        showRows("rewards", TOWER_TOP_FLOOR, [](Node& node, int floor) {
            const auto& drops = climbFloor(floor).Drop;
            fillClaim(node, "无尽之塔第" + std::to_string(floor) + "层", prizesOfDrops({drops.begin(), drops.end()}),
                      CLAIM_NONE);
        });
    }
};

// ---- Rules

class RankRulesPanel : public View {
public:
    RankRulesPanel() : View("QVGui44.05", "gui44Table.gamelayer") {
        writeInWindow(*child<Label>("rules"),
                      rulesText() + "\n\n战力也计入绝技等级和龙魂的加成，而龙魂不在竞技场出战，战力高者未必获胜。");
    }

private:
    static std::string rulesText() {
        const BasicRecord& player = GetBasicInfo().unit;
        int64_t from = 1;
        for (const RewardTier& band : PVPTable_Day_Reward) {
            if (player.rank >= from && player.rank <= band.needs()) {
                auto amount = [&](size_t n) { return int(band.rewards.at(n).count); };
                char filled[512];
                std::snprintf(filled, sizeof filled, StrPVP, int(player.historyRank), int(from), int(band.needs()),
                              amount(0), amount(2), amount(1));
                return filled;
            }
            from = band.needs() + 1;
        }
        return bestRankText() + "\n挑战一次即可上榜，战胜排名更高的对手便与他互换排名。\n每日5点按排名发放奖励，" +
               std::to_string(from - 1) + "名以后没有每日奖励。";
    }
};

}  // namespace

void gui44Init(OlderArenaPanel panel, int64_t rankType) {
    switch (panel) {
        case PANEL_DEFENCE:
            return gui23Init({.mode = MissionType_PVPDefence});
        case PANEL_RANKING:
            return askForRanking(rankType);
        case PANEL_RECORDS:
            GetPVPRecordCallBack.fillOnce([](const Value& records) { openView<RankRecordsPanel>(records); });
            return GetPVPRecord();
        case PANEL_SCORE:
            return void(openView<ScorePanel>());
        case PANEL_RULES:
            return void(openView<RankRulesPanel>());
        case PANEL_SEGMENTS:
            return void(openView<SegmentPanel>());
        case PANEL_TOWER_REWARDS:
            return void(openView<FloorRewardsPanel>());
    }
}

bool scoreRewardIsDue() {
    for (int64_t row = 1; row <= PVPTable_Score_Reward.size(); ++row)
        if (scoreRowState(row) == CLAIM_DUE) return true;
    return false;
}

bool segmentRewardIsDue() { return valueOfEvent(COOL_PVP_REWAORD) < segmentsReached(GetBasicInfo().unit.historyRank); }

std::vector<HeroFace> heroesOfEntry(const Value& entry) {
    std::vector<HeroFace> heroes;
    for (int slot = 1; slot <= 6; ++slot) {
        const int64_t uuid = integer(field(at(entry, ENTRY_ARMY), "Card" + std::to_string(slot) + "ID"));
        if (const Value& hero = field(at(entry, ENTRY_HEROES), std::to_string(uuid)); !hero.is_null())
            heroes.push_back(
                {integer(field(hero, "DataID")), integer(field(hero, "Quality")), integer(field(hero, "Level"))});
    }
    return heroes;
}

void showRankedPlayer(Node& node, const Value& row) {
    SetAvatar(*node.child<Sprite>("avatar"), integer(at(row, SUMMARY_ID)), integer(at(row, SUMMARY_FACE)));
    node.child<Label>("name")->set(text(at(row, SUMMARY_NAME)));
}
