// Players as the rows of friend lists, and what the player may still do for his friends today.
#pragma once

#include "social/friend_record.h"

// What a row offers.
enum FriendStatus {
    FRIEND_GIFT_WAITS = 1,
    FRIEND_MAY_GET_GIFT,
    FRIEND_NOTHING_TODAY,
    FRIEND_MAY_APPLY,
    FRIEND_APPLIED,
    FRIEND_APPLIES,
};

// A copy: screens may change it.
struct FriendEntry : FriendRecord {
    FriendStatus status = FRIEND_NOTHING_TODAY;
    int64_t mailUID = 0;  // of the gift or the application that waits
    bool IsSelected = false;
};

inline constexpr int64_t FaceImage1 = 1;

int64_t getFriendsNum();
std::optional<FriendEntry> getCommonSocialDataWithPlayerID(int64_t id);
FriendEntry getMyCommonSocialData();
const FriendRecord* getFriendInfoWithIndex(int64_t index = 1);  // from 1; null beyond the ends

std::vector<FriendEntry> getAllSocials();                  // the strongest first
std::vector<FriendEntry> getAllSocialsAndStaminaStatus();  // those with something to do first
std::vector<FriendEntry> getRequestFriendsInfo();          // who has applied, the strongest first

// Players who are no friends yet, from the answers to a recommendation and to a search.
std::vector<FriendEntry> recommendedPlayers(const Value& answer);
FriendEntry foundPlayer(const Value& answer);

// ---- Gifts
struct GiftCount {
    int64_t remaining, most;
};
GiftCount getRemainStaminaSendCount();
GiftCount getRemainStaminaReceiveCount();
bool canTakeGift();  // one waits, and today's limit leaves room for it
bool mayGetGiftToday(const FriendRecord& record);
int64_t anyGiftKind();
// What `SendAllPower` takes: a gift for each friend who has had none today.
Value giftsForAllFriends();

// ---- What rows show
std::string getVIPicon(int64_t level);  // a picture for the levels 1 and 2, else ""
std::string lastLoginText(int64_t time);
