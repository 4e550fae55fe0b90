// Limits for friends, and the result codes of the server's answers.
#pragma once

constexpr size_t SOCIAL_FRIEND_MAX_COUNT = 50;
constexpr int DelFriendMaxCount = 10;  // how many friends a player can delete per day

// Result codes of operations on friends. Other operations use the same numbers with another meaning.
constexpr int64_t ERROR_QUERY_SUCC = 1, QUERY_OWN_ID = 17;  // codes of a search; 0 also means that a player was found
constexpr int64_t SEND_MAKE_SUCC = 3, MAKE_FRIEND_WITH_SELF = 4, IS_YOUR_FRIEND_ALREADY = 5, IS_YOUR_FRIEND_FULL = 11,
                  ERROR_MAKE_ALREADY = 14, OTHERS_FRIENDS_FULL = 15;  // codes for sending and accepting applications
constexpr int64_t GIFT_SENT_TODAY = 6, GIFTS_USED_UP = 7, NOT_A_FRIEND = 8, GIFTS_UNWANTED = 9;
constexpr int64_t INTIMATE_NOBODY = 13, DEL_FRIEND_LIMIT = 14;

// How many stamina gifts a player can send and receive per day, by the number of friends.
struct SocialGiftBand {
    int count, min, max;
};
constexpr std::array<SocialGiftBand, 4> SocialGift{{{20, 0, 20}, {20, 21, 40}, {20, 41, 60}, {20, 61, 2147483647}}};

constexpr int GetGiftCountWith(int64_t friends) {
    for (const SocialGiftBand& band : SocialGift)
        if (friends >= band.min && friends <= band.max) return band.count;
    return 0;
}
