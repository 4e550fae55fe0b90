// The players in lists of friends, and how many gifts the player can still send and accept today.
#pragma once

#include "social/friend_record.h"

// The actions that a row in a list of friends offers the player, such as accepting a gift or applying for friendship.
enum FriendStatus {
    FRIEND_GIFT_WAITS = 1,
    FRIEND_MAY_GET_GIFT,
    FRIEND_NOTHING_TODAY,
    FRIEND_MAY_APPLY,
    FRIEND_APPLIED,
    FRIEND_APPLIES,
};

// A copy of a friend's record, which screens may change.
struct FriendEntry : FriendRecord {
    FriendStatus status = FRIEND_NOTHING_TODAY;
    int64_t mailUID = 0;  // id of the mail with the friend's gift or application
    bool IsSelected = false;
};

inline constexpr int64_t FaceImage1 = 1;

int64_t getFriendsNum();
std::optional<FriendEntry> getCommonSocialDataWithPlayerID(int64_t id);
FriendEntry getMyCommonSocialData();
// Friend number `index`, counted from 1; null if there is none.
const FriendRecord* getFriendInfoWithIndex(int64_t index = 1);

std::vector<FriendEntry> getAllSocials();  // all friends, the strongest first
// All friends, those for whom the player can do something first.
std::vector<FriendEntry> getAllSocialsAndStaminaStatus();
std::vector<FriendEntry> getRequestFriendsInfo();  // players who ask for friendship, the strongest first

// Players who aren't friends yet, from the answers to a recommendation and to a search.
std::vector<FriendEntry> recommendedPlayers(const Value& answer);
FriendEntry foundPlayer(const Value& answer);

// ---- Stamina gifts for friends
struct GiftCount {
    int64_t remaining, most;
};
GiftCount getRemainStaminaSendCount();
GiftCount getRemainStaminaReceiveCount();
bool canTakeGift();  // true if the player can accept a friend's gift now
bool mayGetGiftToday(const FriendRecord& record);
int64_t anyGiftKind();
// Returns the argument for `SendAllPower`: a gift for each friend who hasn't had one today.
Value giftsForAllFriends();

// ---- Texts and pictures in the rows of friends
std::string getVIPicon(int64_t level);  // a picture for VIP levels 1 and 2, else ""
std::string lastLoginText(int64_t time);
