// The ranking by damage to the world boss, which loads page by page, and the rewards for each rank.
#include "modes/challenges/instance_mgr.h"
#include "modes/challenges/list_parts.h"
#include "modes/challenges/world_boss_screen.h"
#include "modes/challenges/world_boss_standing.h"
#include "modes/mode_rewards.h"
#include "profile/player_base.h"
#include "runtime/text.h"
#include "ui/view.h"

namespace {

class BossRankingView : public View {
public:
    BossRankingView() : View("SMGui05.16", "SMGui0515Table.DamageRankLayer") {
        on("SMGui0516_01", &View::close);
        on("SMGui0516_02", [this] { showTab(REWARDS); });
        on("SMGui0516_03", [this] { showTab(DAMAGE); });
        fill(GetMoreWorldBossRecordCallBack, &BossRankingView::pageCame);
        fighters->onScroll = [this] { watchPull(); };
        standing._begin = 1;
        standing._end = BOSS_RANKS_A_PAGE;
        standing.unionRefreshing = false;
        showTab(DAMAGE);
    }

    void refresh() override {
        showRows("fighters", standing.worldBossPlayerData.size(), [this](Node& row, int rank) {
            fillFighter(row, rank, standing.worldBossPlayerData[size_t(rank - 1)]);
        });
        child("nobody")->visible = standing.worldBossPlayerData.empty();
        fillFighter(*child("own"), standing.selfRank, standing.selfData);
        showWorldBossHead(*this);
        child<Label>("factor")->set("奖励x" + std::to_string(WorldBossRewardMultipleTab));
        showRows("bands", size_t(WorldBossRankTab.size()), &BossRankingView::fillBand);
    }

private:
    enum RankMode { DAMAGE = 1, REWARDS };

    void showTab(RankMode mode) {
        selectTab("tab", mode);
        child("damagePage")->visible = mode == DAMAGE;
        child("rewardPage")->visible = mode == REWARDS;
    }

    void fillFighter(Node& row, int64_t rank, const BossFighter& fighter) {
        fillRankBadge(row, rank, rank == 0 ? "未上榜" : "");
        SetAvatar(*row.child<Sprite>("face"), fighter.playerId, fighter.avatarIndex);
        row.child<Label>("name")->set(fighter.playerName);
        row.child<Label>("level")->set("等级:" + std::to_string(fighter.playerLv));
        row.child<Label>("strength")->set("战力:" + getCommaNumberString(fighter.fightStrenth));
        row.child<Label>("damage")->set(standing.damageAndShare(fighter.damage));
        row.child<Progress>("share")->part = standing.shareOf(fighter.damage);
    }

    // Fills a row with the rewards for a band of ranks, which is given by its last rank. The lowest band has no last
    // rank.
    void fillBand(Node& row, int band) {
        const int64_t before = WorldBossRankTab[band - 1].needs(), last = WorldBossRankTab[band].needs();
        fillRankBadge(
            row, band,
            last ? std::to_string(before + 1) + "-" + std::to_string(last) + "名" : std::to_string(before) + "名之后");
        fillPrizes(row, WorldBossRankTab[band].rewards, timesText);
    }

    // Asks for the ranking's next page whenever the player scrolls beyond the end of the list.
    void watchPull() {
        constexpr double PULL = 20;
        constexpr size_t LONG_LIST = 10;
        const bool beyond = fighters->offset().y > fighters->content()->size.h - fighters->size.h + PULL;
        if (std::exchange(pulled, beyond) || !beyond) return;
        if (standing.unionRefreshing || standing.worldBossPlayerData.size() <= LONG_LIST) return;
        standing.unionRefreshing = true;
        standing.turnPages(1);
        GetInstanceMgr().GetMoreWorldBossRecord(standing._begin, standing._end);
    }

    void pageCame(const Value& answer) {
        standing.addPage(field(field(answer, "playerData"), "playerData"));
        refresh();
    }

    WorldBossStanding& standing = *SMGui0515Table;
    const std::shared_ptr<TableView> fighters = child<TableView>("fighters");
    bool pulled = false;
};

}  // namespace

void SMGui0515_02() { openView<BossRankingView>(); }
