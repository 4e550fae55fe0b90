// Requests of the union screens, and the slots that receive their answers.
#pragma once

#include "guild/union/union_rules.h"
#include "profile/basic_info.h"
#include "runtime/slot.h"

inline Slot<Value> CreateUnionCallBack, GetUnionInfoCallBack, UnionReviewedCallBack, DeleteUnionMemberCallBack,
    SetUnionJoinLimitCallBack, SetUnionNoticeCallBack, AddUnionExpCallBack, UnionLuckyCallBack,
    UnionLeaderGetRewardCallBack, ChangeUnionNameCallBack, ChangeUnionLogoCallBack, GetUnionGoldCallBack,
    OfferUnionRedPacketCallBack, GetUnionRedPacketCallBack, SetUnionAutoModeCallBack;
inline Slot<Value> UnionChangedCallBack;  // called when another member has changed something in the union
inline Slot<> DeleteUnionCallBack, MoreUnionInfoRefused;
inline Slot<Value, bool> GetMoreUnionInfoCallBack;
// Result of an application to a union. 1: its leaders decide; 2: joined; null: refused.
inline Slot<Value> JoinUnionCallBack;
inline Slot<Value, bool> ChangeUnionMemberPostCallBack;

bool CheckPermission(int right);

inline void CreateUnion(const std::string& name, int logo) { GetBasicInfo().request("createUnion", name, logo); }
// Asks for the unions on places `first` to `last` and for the player's own. With an id, asks for that union only.
inline void GetUnionInfo(int64_t id, int first, int last) { GetBasicInfo().request("unionInfo", id, first, last); }
inline void GetMoreUnionInfo(int first, int last) { GetBasicInfo().request("moreUnionInfo", first, last); }
inline void JoinUnion(int64_t id) { GetBasicInfo().request("joinUnion", id); }
// These requests name an applicant or member by position and by id, because positions may have changed meanwhile.
inline void UnionReviewed(int request, bool accepted, int64_t id) {
    GetBasicInfo().request("unionReviewed", request, accepted, id);
}
inline void DeleteUnionRequestions() { GetBasicInfo().request("deleteUnionReqs"); }
inline void DeleteUnionMember(int member, int64_t id) {
    GetBasicInfo().request("deleteUnionMember", member, false, id);
}
inline void LeaveUnion(int ownPlace) { GetBasicInfo().request("deleteUnionMember", ownPlace, true); }
inline void DeleteUnion() { GetBasicInfo().request("deleteUnion"); }
inline void SetUnionJoinLimit(int type, int level) { GetBasicInfo().request("unionLimitType", type, level); }
inline void ChangeUnionMemberPost(bool promote, int member, int64_t id) {
    GetBasicInfo().request("changePost", promote, member, id);
}
inline void SetUnionNotice(const std::string& notice) { GetBasicInfo().request("notice", notice); }
// Donates to the union: `kind` 1 gives gold coins, 2 diamonds.
inline void AddUnionExp(int kind) { GetBasicInfo().request("unionExp", kind); }
// Plays the union's dice: `mode` 1 rolls them, 2 rolls again, and 3 collects the reward.
inline void UnionLuckyDraw(int mode) { GetBasicInfo().request("unionLucky", mode); }
inline void UnionLeaderGetReward() { GetBasicInfo().request("leaderReward"); }
inline void ChangeUnionName(const std::string& name) { GetBasicInfo().request("unionName", name); }
inline void ChangeUnionLogo(int logo) { GetBasicInfo().request("unionLogo", logo); }
inline void GetUnionGold() { GetBasicInfo().request("getUnionGold"); }
// The kinds of red packets: 1 dragon-soul shards, 2 gold coins, 3 diamonds.
inline void OfferUnionRed(int kind) { GetBasicInfo().request("offerUnionRed", kind); }
inline void GetUnionRed(int kind) { GetBasicInfo().request("getUnionRed", kind); }
// `flags` has a 1 for each kind of red packet that is given automatically, such as "010".
inline void SetUnionAutoMode(const std::string& flags) { GetBasicInfo().request("setAutoMode", flags); }

// Returns when the player last applied to a union; 0 if never.
int64_t lastUnionRequest(int64_t unionId);

void loadUnionRequests();
