// What friends may do for each other in a day.
#pragma once

constexpr int DelFriendMaxCount = 10;  // friends deleted a day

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
