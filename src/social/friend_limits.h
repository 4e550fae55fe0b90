// What friends may do for each other, and how the server answers them.
#pragma once

constexpr size_t SOCIAL_FRIEND_MAX_COUNT = 50;
constexpr int DelFriendMaxCount = 10;  // friends deleted a day

// A code means something only for its own operations.
constexpr int64_t ERROR_QUERY_SUCC = 1, QUERY_OWN_ID = 17;  // a search; 0 says "found", too
constexpr int64_t SEND_MAKE_SUCC = 3, MAKE_FRIEND_WITH_SELF = 4, IS_YOUR_FRIEND_ALREADY = 5, IS_YOUR_FRIEND_FULL = 11,
                  ERROR_MAKE_ALREADY = 14, OTHERS_FRIENDS_FULL = 15;  // applying and accepting
constexpr int64_t GIFT_SENT_TODAY = 6, GIFTS_USED_UP = 7, NOT_A_FRIEND = 8, GIFTS_UNWANTED = 9;
constexpr int64_t INTIMATE_NOBODY = 13, DEL_FRIEND_LIMIT = 14;

// Stamina gifts that a player may send, and receive, by the number of his friends.
struct SocialGiftBand {
    int count, min, max;
};
constexpr std::array<SocialGiftBand, 4> SocialGift{{{20, 0, 20}, {20, 21, 40}, {20, 41, 60}, {20, 61, 2147483647}}};

constexpr int GetGiftCountWith(int64_t friends) {
    for (const SocialGiftBand& band : SocialGift)
        if (friends >= band.min && friends <= band.max) return band.count;
    return 0;
}
