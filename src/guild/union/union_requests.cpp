#include "guild/union/union_requests.h"

#include "runtime/game_clock.h"
#include "runtime/result_codes.h"
#include "runtime/text.h"
#include "runtime/user_default.h"

namespace {
constexpr const char* SENT = "unionReq";
constexpr std::string_view BETWEEN = "0000";  // separates a union's id and the time in an entry
constexpr size_t TIME_DIGITS = 10;

// Returns the applications that the player has sent. They are stored as entries like " 123400001700000000". An id may
// itself contain zeros, so each entry is read from its end.
std::vector<std::pair<std::string, std::string>> sentRequests() {
    std::vector<std::pair<std::string, std::string>> sent;
    for (const std::string& entry : split(LuaUserDefault.getStringForKey(SENT), " "))
        if (entry.size() > BETWEEN.size() + TIME_DIGITS)
            sent.emplace_back(entry.substr(0, entry.size() - BETWEEN.size() - TIME_DIGITS),
                              entry.substr(entry.size() - TIME_DIGITS));
    return sent;
}

void rememberRequest(const std::string& unionId) {
    auto sent = sentRequests();
    const std::string now = std::to_string(gameTime());
    auto old = std::ranges::find(sent, unionId, &std::pair<std::string, std::string>::first);
    if (old == sent.end()) sent.emplace_back(unionId, now);
    else old->second = now;
    std::string text;
    for (auto& [id, time] : sent) text += " " + id + std::string(BETWEEN) + time;
    LuaUserDefault.setStringForKey(SENT, text);
    LuaUserDefault.flush();
}

// Returns the texts for refusals: those of one operation, and those that all operations share.
std::map<int64_t, const char*> unionWords(std::map<int64_t, const char*> own = {}) {
    own.insert({{UNION_NAME_TAKEN, "该军团名称已被使用"},
                {UNION_BAD_TEXT, "名字不能包含特殊字符"},
                {UNION_OUTSIDER, "主公已不在军团中"},
                {UNION_INSIDER, "您已经有军团了!"},
                {UNION_NO_RIGHT, "你没权限"},
                {UNION_FULL, "军团人数已满"},
                {UNION_MEMBER_CHANGED, "该成员已离开军团或职位有变"},
                {UNION_LEADER_STAYS, "您必须将团长职位传给其他成员才能离开军团"},
                {UNION_USED_UP, "今日次数已用完!"},
                {UNION_NO_PACKETS, "快去喊团长来发红包！"},
                {UNION_NO_SUPPLIES, "物资不足，或该红包今日已经发送"},
                {ERROR_NOTENOUGH_GOLD, "钻石不足！"},
                {ERROR_NOTENOUGH_MONEY, "金币不足"}});
    return own;
}

void onJoin(int64_t error, const Value& extra, const BasicRecord*) {
    if (refused(error, unionWords())) return;
    if (!at(extra, 2).is_null()) rememberRequest(std::to_string(integer(at(extra, 1))));
    // A union may accept an application much later, while the player does something else.
    if (!JoinUnionCallBack && integer(at(extra, 2)) == UNION_JOINED) return tellPlayer("您申请的军团接纳了您~");
    JoinUnionCallBack(at(extra, 2));
}

void onMore(int64_t error, const Value& extra, const BasicRecord*) {
    constexpr int UNIONS = 4;  // the number by which the server knows the ranking of unions
    if (refused(error)) MoreUnionInfoRefused();
    else GetMoreUnionInfoCallBack(extra, at(field(extra, "unionData"), UNIONS).empty());
}

void onRedPacket(int64_t error, const Value& extra, const BasicRecord*) {
    if (!refused(error, unionWords({{UNION_TOO_LATE, "主公，红包已被抢光，明天请起早！"}}), "错误代码：") ||
        error == UNION_TOO_LATE)
        GetUnionRedPacketCallBack(extra);
}

void onPost(int64_t error, const Value& extra, const BasicRecord*) {
    if (!refused(error, unionWords()))
        ChangeUnionMemberPostCallBack(field(extra, "unionInfo"), flag(field(extra, "flag")));
}

void onDissolved(int64_t error, const Value&, const BasicRecord*) {
    if (!refused(error, unionWords())) DeleteUnionCallBack();
}
}  // namespace

bool CheckPermission(int right) { return postHasRight(GetBasicInfo().unit.unionPost, right); }

int64_t lastUnionRequest(int64_t unionId) {
    for (auto& [id, time] : sentRequests())
        if (id == std::to_string(unionId)) return std::atoll(time.c_str());
    return 0;
}

void loadUnionRequests() {
    basicInfo::registerNotify("joinUnion", onJoin);
    basicInfo::registerNotify("moreUnionInfo", onMore);
    basicInfo::registerNotify("getUnionRed", onRedPacket);
    basicInfo::registerNotify("changePost", onPost);
    basicInfo::registerNotify("deleteUnion", onDissolved);
    registerReplies<basicInfo>({
        {"createUnion", &CreateUnionCallBack, unionWords({{UNION_TOO_LATE, "天下军团已满，请过些日子再来创建"}})},
        {"unionInfo", &GetUnionInfoCallBack},
        {"unionChanged", &UnionChangedCallBack},
        {"unionReviewed", &UnionReviewedCallBack, unionWords({{UNION_TOO_LATE, "该玩家已加入别的军团"}})},
        {"deleteUnionReqs", &UnionReviewedCallBack, unionWords()},
        {"deleteUnionMember", &DeleteUnionMemberCallBack, unionWords()},
        {"unionLimitType", &SetUnionJoinLimitCallBack, unionWords()},
        {"notice", &SetUnionNoticeCallBack, unionWords({{UNION_BAD_TEXT, "公告不能包含敏感词或特殊字符"}})},
        {"unionExp", &AddUnionExpCallBack, unionWords()},
        {"unionLucky", &UnionLuckyCallBack, unionWords()},
        {"leaderReward", &UnionLeaderGetRewardCallBack, unionWords()},
        {"unionName", &ChangeUnionNameCallBack, unionWords(), "错误代码："},
        {"unionLogo", &ChangeUnionLogoCallBack, unionWords(), "错误代码："},
        {"getUnionGold", &GetUnionGoldCallBack, unionWords(), "错误代码："},
        {"offerUnionRed", &OfferUnionRedPacketCallBack, unionWords(), "错误代码："},
        {"setAutoMode", &SetUnionAutoModeCallBack, unionWords(), "错误代码："},
    });
}
