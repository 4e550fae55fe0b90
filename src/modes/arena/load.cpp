// Registers the screens of the arenas and rankings at startup, so that tests can open them by name.
#include "modes/arena/arena_lists.h"
#include "modes/arena/arena_requests.h"
#include "modes/arena/arena_screen.h"
#include "modes/arena/leaderboards.h"
#include "modes/arena/older/arena_panels.h"
#include "modes/arena/rank_arena_screen.h"
#include "runtime/openers.h"

static void openArenaRanking(const Words& values) {
    const auto mode = ArenaPanel(std::clamp<int64_t>(wordNumber(values, 1, ARENA_WORLD_RANKING), 1, 3));
    if (mode == ARENA_REWARD_TIERS) return showRewardLayer(mode);
    const bool daily = mode == ARENA_DAILY_RANKING;
    auto& answer = daily ? getDailyMapRankCallback : GetArenaWorldRankCallback;
    answer.fillOnce([mode](const Value& rows) { showRewardLayer(mode, rows); });
    daily ? getDailyMapRank() : getArenaWorldRank();
}

void loadArena() {
    bindOpener("gui42Init", [](const Words&) { gui42Init(); });
    bindOpener("gui44Init", [](const Words& values) {
        gui44Init(OlderArenaPanel(std::clamp<int64_t>(wordNumber(values, 1, PANEL_RANKING), 1, 7)),
                  wordNumber(values, 2, rankType_pvp));
    });
    bindOpener("gui49Init",
               [](const Words& values) { gui49Init(RankType(std::clamp<int64_t>(wordNumber(values, 1), 1, 5))); });
    bindOpener("showJJCView", [](const Words&) {
        GetSelfArenaRankCallback.fillOnce([](const Value& own) {
            *ownArenaRank = {integer(field(own, "rank")), integer(field(own, "count"))};
        });
        getSelfArenaRank();
        GetOpponentCallback.fillOnce(showJJCView);
        getOpponent(false);
    });
    bindOpener("showJJCRecord", [](const Words&) {
        GetPVPRecordCallBack.fillOnce(showJJCRecord);
        GetPVPRecord();
    });
    bindOpener("showRewardLayer", openArenaRanking);
    bindOpener("showJJCRuleLayer", [](const Words& values) {
        showJJCRuleLayer(wordNumber(values, 1) == ARENA_RULES ? ARENA_RULES : ARENA_DAILY_RULES);
    });
}
