// Statistics about how the game is played. A desktop sends nothing: the lines are written to `analytics.log` in the
// data folder.
#pragma once

constexpr bool isJailBreak() { return false; }  // always false, because only phones can be jailbroken

struct AnalyticsAccount {
    std::string id, name, gameServer;
    int64_t level = 0;
    int age = 0;
};
void setAnalyticsAccount(const AnalyticsAccount& account);
// Reports a mission. `state` is "begin", "completed" or "failed".
void analyticsMission(const std::string& name, const std::string& state);
// Reports a completed purchase of diamonds.
void analyticsCharge(const std::string& order, const std::string& product, double yuan, int64_t diamonds,
                     const std::string& service);
// Report a purchase in two steps, when the payment starts and when it has succeeded.
void analyticsChargeRequest(const std::string& order, const std::string& product, double yuan, int64_t diamonds,
                            const std::string& service);
void analyticsChargeSuccess(const std::string& order);
void analyticsReward(int64_t diamonds, const std::string& reason);  // diamonds that the player got for free
void analyticsEvent(const std::string& name, const std::map<std::string, std::string>& values);
