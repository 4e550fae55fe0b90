// What the game tells its makers about how it is played. A desktop sends nothing: the lines stay in `analytics.log` of
// the data folder.
#pragma once

constexpr bool isJailBreak() { return false; }  // a desktop has no lock to break

struct AnalyticsAccount {
    std::string id, name, gameServer;
    int64_t level = 0;
    int age = 0;
};
void setAnalyticsAccount(const AnalyticsAccount& account);
// A mission that the player begins, completes or fails: "begin", "completed", "failed".
void analyticsMission(const std::string& name, const std::string& state);
// Diamonds that were bought for money, and have been credited.
void analyticsCharge(const std::string& order, const std::string& product, double yuan, int64_t diamonds,
                     const std::string& service);
// The same in two steps, for a payment that is reported when it starts.
void analyticsChargeRequest(const std::string& order, const std::string& product, double yuan, int64_t diamonds,
                            const std::string& service);
void analyticsChargeSuccess(const std::string& order);
void analyticsReward(int64_t diamonds, const std::string& reason);  // that were given away
void analyticsEvent(const std::string& name, const std::map<std::string, std::string>& values);
