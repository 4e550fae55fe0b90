#include "puzzle/rankings.h"

#include "host/log.h"
#include "profile/player_base.h"
#include "puzzle/progress.h"
#include "social/social_mgr.h"

namespace puzzle {
namespace {

constexpr int64_t LEVEL_RANKING_CAME = 10, ACTIVITY_RANKING_CAME = 12;

Declared<std::map<std::pair<RankingKind, int64_t>, std::vector<Ranked>>> knownRankings;

void friendScoresCame(int64_t code, const Value& extra, const FriendRecord*) {
    if (code != LEVEL_RANKING_CAME) return dlog("no ranking of the friends: %lld", (long long)code);
    std::vector<Ranked> rows;
    for (auto& [id, one] : GetSocialMgr().units)
        if (const int64_t score = integer(at(at(extra, 1), id)); score > 0)
            rows.push_back({id, score, one.FriendName, one.FriendFace, one.VipLevel});
    (*knownRankings)[{AMONG_FRIENDS, integer(field(extra, "wayPoint"))}] = rows;
}

std::vector<Ranked> rankedIn(const Value& extra) {
    std::vector<Ranked> rows;
    for (int64_t place = 1; !at(extra, place).is_null(); ++place) {
        const Value& row = at(extra, place);
        rows.push_back(
            {integer(at(row, 1)), integer(at(row, 2)), text(at(row, 4)), integer(at(row, 5), 1), integer(at(row, 6))});
    }
    return rows;
}

void serverScoresCame(int64_t code, const Value& extra, const FriendRecord*) {
    if (code != LEVEL_RANKING_CAME) return dlog("no ranking of the server: %lld", (long long)code);
    (*knownRankings)[{ON_THE_SERVER, integer(field(extra, "wayPoint"))}] = rankedIn(extra);
}

void passRanking(const char* operation, Slot<std::vector<Ranked>>& slot, int64_t came = ACTIVITY_RANKING_CAME) {
    socialMgr::registerNotify(operation, [=, &slot](int64_t code, const Value& extra, auto*) {
        if (code == came) slot(rankedIn(extra));
        else dlog("%s: %lld", operation, (long long)code);
    });
}

}  // namespace

std::optional<std::vector<Ranked>> levelRanking(RankingKind kind, int64_t wayPoint) {
    constexpr size_t TOP_LIST = 50;
    const auto known = knownRankings->find({kind, wayPoint});
    if (known == knownRankings->end()) return {};
    std::vector<Ranked> rows = known->second;
    const playerBase& me = GetPlayerBase();
    std::erase_if(rows, [&](const Ranked& row) { return row.id == me.GetPlayerId(); });
    const MapRecord own = levelRecord(wayPoint);
    if (own.honorPve > 0 && (kind == AMONG_FRIENDS || rows.size() < TOP_LIST || own.scorePve >= rows.back().score))
        rows.push_back({me.GetPlayerId(), own.scorePve, me.GetPlayerName(), me.GetFaceImage(), me.unit.vipLevel});
    std::ranges::stable_sort(rows, std::greater(), &Ranked::score);
    return rows;
}

void requestLevelRanking(RankingKind kind, int64_t wayPoint) {
    GetSocialMgr().sendServer(kind == AMONG_FRIENDS ? "getFriendMapRank" : "getGlobleMapRank", wayPoint);
}

void RequestGetTopmapPlayer() { GetSocialMgr().sendServer("getGlobleTopMapPlayer"); }

void RequestGetGlobleLastActRank(int64_t activity) { GetSocialMgr().sendServer("getGlobleLastActRank", activity); }

void RequestGetGlobleActRank(int64_t activity) { GetSocialMgr().sendServer("getGlobleActRank", activity); }
void RequestGetFriendActRank(int64_t activity) { GetSocialMgr().sendServer("getFriendActRank", activity); }
void RequestGetFriendLastActRank(int64_t activity) { GetSocialMgr().sendServer("getFriendLastActRank", activity); }

void getGlobleMapRankLimitActivity(int64_t activity) {
    GetSocialMgr().sendServer("getGlobleMapRankLimitActivity", activity);
}

void loadRankings() {
    passRanking("getGlobleMapRankLimitActivity", getGlobleMapRankLimitActivityCallback, LEVEL_RANKING_CAME);
    passRanking("getGlobleLastActRank", getGlobleLastActRankCallback);
    passRanking("getGlobleActRank", getGlobleActRankCallback);
    passRanking("getFriendActRank", getFriendActRankCallback);
    passRanking("getFriendLastActRank", getFriendLastActRankCallback);
    socialMgr::registerNotify("getFriendMapRank", friendScoresCame);
    socialMgr::registerNotify("getGlobleMapRank", serverScoresCame);
    socialMgr::registerNotify("getGlobleTopMapPlayer",
                              [](int64_t, const Value& extra, auto*) { GetGlobleTopMapPlayerCallback(extra); });
}

}  // namespace puzzle
