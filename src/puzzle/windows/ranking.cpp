// A level's ranking: four places for the entry popup, and a window with all of them.
#include "net/connection.h"
#include "net/player.h"
#include "puzzle/progress.h"
#include "puzzle/rankings.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "social/friend_list.h"
#include "social/social_mgr.h"
#include "social/wechat_friend_mgr.h"
#include "ui/view.h"
#include "ui/window_fit.h"

namespace puzzle {
namespace {

// The tab of the ranking that was open last. Without a connection it opens again, since its ranking may be known.
struct RankingTab {
    RankingKind tabIndex = AMONG_FRIENDS;
};
Declared<RankingTab> win29Data;

class WholeRankingView : public View {
public:
    explicit WholeRankingView(std::vector<Ranked> rows) : View("Gui29.1", "rankingList"), rows(std::move(rows)) {
        fill(downloadCompleteRefresh, &WholeRankingView::refresh);
    }

    void refresh() override {
        showRows("places", rows.size(),
                 [this](Node& node, int row) { showRanked(node, rows[size_t(row - 1)], size_t(row)); });
        fitWindowToRows(*child("body"), *child<TableView>("places"));
    }

private:
    const std::vector<Ranked> rows;
};

class LevelRankingView : public View {
public:
    explicit LevelRankingView(int64_t wayPoint) : View("Gui29"), wayPoint(wayPoint) {
        on("XCmenuhomepageSelector29_01", [this] { switchTo(AMONG_FRIENDS); });
        on("XCmenuhomepageSelector29_02", [this] { switchTo(ON_THE_SERVER); });
        on("XCmenuhomepageSelector29_03", [this] { openView<WholeRankingView>(rows); });
        on("XCmenuhomepageSelector29_08", win0503_init);
        fill(downloadCompleteRefresh, &LevelRankingView::refresh);
        watch(GetSocialMgr());
        watch(weChatFriendMgr::current());
    }

    void refresh() override {
        constexpr size_t SLOTS = 4;
        const auto known = levelRanking(kind, wayPoint);
        rows = known.value_or(std::vector<Ranked>());
        if (CheckNetConnected()) askForProfiles(rows);
        selectTab("tab", kind);
        const size_t own = size_t(std::ranges::find(rows, g_client.GetPlayerId(), &Ranked::id) - rows.begin());
        for (size_t slot = 0; slot < SLOTS; ++slot) {
            // The last row shows the player if their place is too low for the list.
            const size_t place = slot == SLOTS - 1 && own >= SLOTS && own < rows.size() ? own : slot;
            const NodePtr node = child("slot" + std::to_string(slot + 1));
            node->visible = place < rows.size();
            if (node->visible) showRanked(*node, rows[place], place + 1);
        }
        child<Label>("tip")->set(!rows.empty()           ? ""
                                 : !known                ? whyUnknown()
                                 : kind == AMONG_FRIENDS ? "当前关卡没有好友挑战成功！"
                                                         : "还没有人通过这一关");
        child("addFriends")->visible = known && rows.empty() && kind == AMONG_FRIENDS;
        child("all")->visible = !rows.empty();
    }

private:
    void opened() override {
        constexpr int64_t ENOUGH_FRIENDS = 3;
        switchTo(!CheckNetConnected() ? kind : getFriendsNum() < ENOUGH_FRIENDS ? ON_THE_SERVER : AMONG_FRIENDS);
    }

    void switchTo(RankingKind chosen) {
        constexpr double PATIENCE = 5;
        kind = chosen;
        if (CheckNetConnected()) requestLevelRanking(kind, wayPoint);
        cancel(patience);
        patience = after(PATIENCE, [this] { patience = 0, refresh(); });
        refresh();
    }

    const char* whyUnknown() const {
        if (!CheckNetConnected()) return "亲，联网状态下才能获取排名哦~";
        return patience ? "正在获取排名…" : "暂时无法获取排名，请点上方页签重试";
    }

    const int64_t wayPoint;
    RankingKind& kind = win29Data->tabIndex;
    TimerId patience = 0;  // the timer that runs while the server's answer may still come
    std::vector<Ranked> rows;
};

}  // namespace

NodePtr win29_init(int64_t wayPoint) { return make<LevelRankingView>(wayPoint); }

}  // namespace puzzle
