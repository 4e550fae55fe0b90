#include "modes/arena/arena_requests.h"

#include "battle/result_upload.h"
#include "heroes/card_mgr.h"
#include "modes/arena/older/ladder_rules.h"
#include "net/replies.h"
#include "profile/army_mgr.h"
#include "runtime/chance.h"
#include "runtime/result_codes.h"
#include "runtime/user_default.h"

namespace {
struct Band {
    int64_t upTo, near, far;      // for players up to the rank `upTo`: how far above them opponents are chosen
    int64_t belowNear, belowFar;  // how far below such players opponents are chosen
};
constexpr Band BANDS[] = {{10, 0, 0, 1, 20},          {20, 1, 5, 1, 20},
                          {50, 2, 10, 1, 20},         {100, 10, 20, 5, 20},
                          {200, 20, 30, 5, 30},       {500, 30, 50, 5, 40},
                          {1000, 50, 80, 10, 50},     {2000, 200, 300, 50, 100},
                          {5000, 300, 500, 100, 200}, {999999, 500, 1000, 100, 200}};

const Band* bandOf(int64_t rank) {
    auto band = std::ranges::find_if(BANDS, [&](const Band& band) { return rank <= band.upTo; });
    return band == std::end(BANDS) ? band - 1 : band;
}

struct RankWindow {
    int64_t from, to;
};

// Returns four ranges of ranks above the player. Each begins where the one before ends.
std::array<RankWindow, 4> windowsAbove(int64_t rank) {
    std::array<RankWindow, 4> windows;
    for (RankWindow& window : windows) {
        const Band* band = bandOf(rank);
        if (band != BANDS && rank - band->far <= band[-1].upTo) --band;
        window = {rank - band->far, rank - band->near};
        rank -= band->far;
    }
    return windows;
}

void save(const ArenaRanks& ranks) {
    for (size_t i = 0; i < ranks.size(); ++i)
        LuaUserDefault.setIntegerForKey("pvpPlayer" + std::to_string(i + 1), ranks[i]);
    LuaUserDefault.flush();
}

void askForOpponents(const ArenaRanks& ranks) {
    GetBasicInfo().request("pvpInfo", ranks[0], ranks[1], ranks[2], ranks[3]);
}

void ResetPVPRecommendCallBack(int64_t error, const Value& extra, const BasicRecord*) {
    if (refused(error, {}, "错误:")) return;
    const int64_t count = integer(field(extra, "RankCount")), rank = GetBasicInfo().unit.rank;
    // At rank 15, the choice mostly brings the same ranks again, although the player may have paid for others.
    constexpr int MOST_CHOICES = 50;
    const ArenaRanks before = GetLocalRecommendRank();
    ArenaRanks ranks = before;
    for (int choice = 0; choice < MOST_CHOICES && ranks == before; ++choice) {
        ranks = chooseOpponents(rank, count, anyOf);
        if (rank == 0 && count > 0) ranks[3] = count;
    }
    save(ranks);
    if (!flag(field(extra, "pvpFinishFlag"))) askForOpponents(ranks);
}

void onReadyGo(int64_t error, const Value& extra, const BasicRecord*) {
    // Friends' servers of older versions refuse an opponent who is out of reach with `ERROR_INDEX`.
    if (error == ERROR_INDEX) error = RIVAL_CHANGED;
    if (error == RIVAL_CHANGED) GetPVPRecommend();
    if (refused(error, {{RIVAL_CHANGED, "名次已变动，请重新选择对手"}}) || !PVPReadyGoCallBack) return;
    CheckCardsBeforeFighting(ArmyType_PVP);
    PVPReadyGoCallBack(extra);
}

void onUpload(int64_t error, const Value& extra, const BasicRecord*) {
    reportAnswered();
    if (refused(error)) return leaveRefusedFight();
    if (const Value& fresh = field(extra, "newRankArr"); fresh.is_array() && fresh.size() == 4)
        save({integer(fresh[0]), integer(fresh[1]), integer(fresh[2]), integer(fresh[3])});
    PVPUploadCallBack(extra);
}

void HandleArenaReadyGoCallback(int64_t error, const Value& extra, const BasicRecord*) {
    if (const std::string why = text(field(extra, "error")); !why.empty()) return tellPlayer(why);
    if (!refused(error, {}, "错误代码：")) ArenaReadyGoCallback(extra);
}

void onRankInfo(int64_t error, const Value& extra, const BasicRecord*) {
    if (!refused(error)) GetSimpleRankInfoCallBack(integer(at(extra, 1)), at(extra, 2));
}
}  // namespace

ArenaRanks chooseOpponents(int64_t rank, int64_t count, const std::function<int64_t(int64_t, int64_t)>& roll) {
    if (count <= 0) return {1001, 1002, 1003, 1004};
    if (rank == 0) rank = count;
    const auto windows = windowsAbove(rank);
    ArenaRanks picks{};
    int64_t below = rank <= 10 ? 4
                    : rank <= 15
                        ? 15 - rank
                        : std::ranges::count_if(windows, [](const RankWindow& one) { return one.from == one.to; });
    // Sometimes a weaker opponent is included, so that the player can win easily.
    if (below == 0 && rank < count && roll(1, 100) <= 20) below = 1;
    const size_t above = size_t(4 - below);
    for (size_t i = 0; i < above; ++i) picks[i] = rank <= 15 ? 11 + int64_t(i) : roll(windows[i].from, windows[i].to);

    const Band& band = *bandOf(rank);
    const int64_t from = std::min(rank + band.belowNear, count), to = std::min(rank + band.belowFar, count);
    for (size_t i = above; i < 4; ++i) {
        auto taken = [&](int64_t pick) {
            return std::find(picks.begin() + long(above), picks.begin() + long(i), pick) != picks.begin() + long(i);
        };
        // Near the last rank, there may be too few ranks to choose opponents from. Better ranks are then used as well.
        const bool room = to - from + 1 > int64_t(i - above);
        do picks[i] = room ? roll(from, to) : std::max<int64_t>(from - int64_t(i - above), 1);
        while (room && taken(picks[i]));
    }
    std::ranges::sort(picks);
    return picks;
}

bool canChallenge(int64_t own, int64_t rank) {
    if (rank < 1 || rank == own) return false;
    if (rank <= TOP_TEN) return own <= 2 * TOP_TEN;
    const int64_t furthest =
        chooseOpponents(own, own, [](int64_t from, int64_t to) { return from == 1 ? to : from; })[0];
    return rank >= std::min(furthest, own / 2);
}

ArenaRanks GetLocalRecommendRank() {
    ArenaRanks ranks;
    for (size_t i = 0; i < ranks.size(); ++i)
        ranks[i] = LuaUserDefault.getIntegerForKey("pvpPlayer" + std::to_string(i + 1));
    return ranks;
}

std::optional<ArenaRanks> GetPVPRecommend(bool onlyReturn) {
    ArenaRanks ranks = GetLocalRecommendRank();
    const int64_t own = GetBasicInfo().unit.rank;
    if (own == 0 && ranks[0] != 0) save(ranks = {});
    // Other players' victories may have moved the player down: to a stored opponent's rank, or too far below it.
    if (!std::ranges::all_of(ranks, [own](int64_t rank) { return canChallenge(own, rank); })) {
        GetBasicInfo().request("pvpRecommend", true);
        return {};
    }
    if (onlyReturn) return ranks;
    askForOpponents(ranks);
    return {};
}

void ResetPVPRecommend() { GetBasicInfo().request("pvpRecommend"); }

void PVPReadyGo(int64_t target, ArenaReadyMode mode, int64_t rival) {
    const Value whom = mode == ARENA_WORSHIP_ALL ? Value(false) : Value(target);
    if (mode == ARENA_CHALLENGE) GetBasicInfo().request("PVPReadyGo", whom, int(mode), rival);
    else GetBasicInfo().request("PVPReadyGo", whom, int(mode), GetLocalRecommendRank());
}

void PVPUpload(Value result) {
    result["origRecommend"] = GetLocalRecommendRank();
    GetBasicInfo().request("PVPUpload", result, fightCheck.CheckErrorCardStats, fightCheck.CheckFightStrength);
}

void loadArenaRequests() {
    basicInfo::registerNotify("pvpRecommend", ResetPVPRecommendCallBack);
    basicInfo::registerNotify("PVPReadyGo", onReadyGo);
    basicInfo::registerNotify("PVPUpload", onUpload);
    basicInfo::registerNotify("arenaReadyGo", HandleArenaReadyGoCallback);
    basicInfo::registerNotify("rankInfo", onRankInfo);
    registerReplies<basicInfo>({
        {"pvpInfo", &GetPvpInfoCallBack},
        {"resetPVPTime", &ResetPVPNextTimeCallBack},
        {"buyPVP", &BuyPVPCallBack},
        {"pvpRank", &GetPVPRankListCallBack},
        {"pvpRecord", &GetPVPRecordCallBack},
        {"pvpReward", &GetPVPRewardCallBack, {}, "错误代码"},
        {"pvpScore", &GetPVPScoreRewardCallBack, {}, "错误代码"},
        {"getSelfArenaRank", &GetSelfArenaRankCallback, {}, "错误代码："},
        {"getArenaWorldRank", &GetArenaWorldRankCallback, {}, "错误代码："},
        {"getArenaOpponent", &GetOpponentCallback, {}, "错误代码："},
        {"joinDailyMapRank", &joinDailyMapRankCallback, {}, "错误代码："},
        {"getDailyMapRank", &getDailyMapRankCallback, {}, "错误代码："},
    });
}
