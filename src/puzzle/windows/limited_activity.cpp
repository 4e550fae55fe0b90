// An activity that the downloaded configuration opens for a time: its announcement, and its ranking with the prizes.
#include "net/connection.h"
#include "net/player.h"
#include "net/remote_config.h"
#include "profile/player_base.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "ui/view.h"

namespace puzzle {
namespace {

class LimitedNewsView : public View {
public:
    LimitedNewsView() : View("Gui32.10", "LAResTable.readyNode") {
        on("XCmenu3210_01", &View::close);
        // An empty text from the configuration is skipped, so that label keeps what the layout
        // gave it.
        for (auto [label, words] : {std::pair{"title", limitActivities.showVersionOpenTitle},
                                    {"detail", limitActivities.showVersionOpenDetail}})
            if (!words.empty()) child<Label>(label)->set(words);
    }
};

// The prizes need only the configuration, so the constructor writes them at once. The ranking is
// requested in opened() and comes back through the callback, which stores the rows and redraws. A
// refresh before that finds no rows and shows the "nobody" state.
class LimitedRankingView : public View {
public:
    explicit LimitedRankingView(int64_t activity) : View("Gui32.11", "LAResTable.topNode"), activity(activity) {
        on("XCmenu3211_01", &View::close);
        fill(getGlobleMapRankLimitActivityCallback, [this](const std::vector<Ranked>& ranking) {
            rows = ranking;
            refresh();
        });
        showPrizes();
    }

    void refresh() override {
        // List rows count from 1 and the vector from 0: row 1 shows rows[0] and passes 1 on as its
        // place.
        showRows("places", rows.size(),
                 [this](Node& node, int row) { showRanked(node, rows[size_t(row - 1)], size_t(row)); });
        child("leader")->visible = !rows.empty();
        child("nobody")->visible = rows.empty();
        // Nothing is sorted here: the leader is whoever comes first in the answer. The check also
        // keeps rows[0] from being read in an empty ranking.
        if (!rows.empty()) {
            showPlayer(*child("leader"), rows[0].id, rows[0].name, rows[0].face, rows[0].vip);
            child<Label>("leaderId")->set("ID：" + std::to_string(rows[0].id));
            child<Label>("leaderTotal")->set("总分：" + std::to_string(rows[0].score));
        }
        // The own place is the position in the received rows: found at index 4, it reads 第5名. A
        // player who isn't among them gets a total of 0 and 未上榜, and own must not be dereferenced
        // then.
        const auto own = std::ranges::find(rows, g_client.GetPlayerId(), &Ranked::id);
        const bool ranked = own != rows.end();
        SetAvatar(*child<Sprite>("ownFace"));
        child<Label>("ownTotal")->set("总分：" + std::to_string(ranked ? own->score : 0));
        child<Label>("ownPlace")->set(ranked ? "第" + std::to_string(own - rows.begin() + 1) + "名" : "未上榜");
    }

private:
    void opened() override { getGlobleMapRankLimitActivity(activity); }

    void showPrizes() {
        constexpr int64_t LINES = 3;
        const Value& prizes = field(at(remoteConfig.LIMIT_ACTIVITY_MAP, activity), "reward");
        std::string lines;
        // Stops at the first missing entry, so a gap hides the entries after it. A first entry
        // with the ranks 1 and 3 gives "第1~3名：" and its context; later lines start with a line
        // break.
        for (int64_t n = 1; n <= LINES && !at(prizes, n).is_null(); ++n) {
            const Value& ranks = field(at(prizes, n), "rank");
            lines += (n > 1 ? "\n第" : "第") + std::to_string(integer(at(ranks, 1))) + "~" +
                     std::to_string(integer(at(ranks, 2))) + "名：" + text(field(at(prizes, n), "context"));
        }
        child<Label>("awards")->set(lines.empty() ? "奖励以活动公告为准" : lines);
    }

    const int64_t activity;
    std::vector<Ranked> rows;
};

}  // namespace

void showLimitActivityReady() { openView<LimitedNewsView>(); }
void showLimitActivityRank(int64_t activity) { openView<LimitedRankingView>(activity); }

// The update comes first because the flags and the id are read right after it. Both windows may
// open in one call, the ranking second. The id is kept as text, and atoll turns text without a
// leading number into 0.
void offerLimitActivity() {
    UpdateLimitActivtyDataByHttpDownload();
    if (limitActivities.showVersionOpen) showLimitActivityReady();
    if (limitActivities.showLimitRank && CheckNetConnected())
        showLimitActivityRank(std::atoll(limitActivities.limitActivityID.c_str()));
}

}  // namespace puzzle
