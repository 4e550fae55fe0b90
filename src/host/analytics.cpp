#include "host/analytics.h"

#include <fstream>

#include "host/clock.h"
#include "host/data_folder.h"

static void note(nlohmann::json line) {
    line["time"] = int64_t(hostClock.now());
    deleteIfLarge("analytics.log", 8);  // a friend's server decides how many lines there are
    std::ofstream(dataPath("analytics.log"), std::ios::app)
        << line.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace) << "\n";
}

void setAnalyticsAccount(const AnalyticsAccount& account) {
    note({{"account", account.id},
          {"name", account.name},
          {"server", account.gameServer},
          {"level", account.level},
          {"age", account.age}});
}

void analyticsMission(const std::string& name, const std::string& state) {
    note({{"mission", name}, {"state", state}});
}

void analyticsCharge(const std::string& order, const std::string& product, double yuan, int64_t diamonds,
                     const std::string& service) {
    analyticsChargeRequest(order, product, yuan, diamonds, service);
    analyticsChargeSuccess(order);
}

void analyticsChargeRequest(const std::string& order, const std::string& product, double yuan, int64_t diamonds,
                            const std::string& service) {
    note({{"chargeRequest", order},
          {"product", product},
          {"price", yuan},
          {"currency", "CNY"},
          {"diamonds", diamonds},
          {"service", service}});
}

void analyticsChargeSuccess(const std::string& order) { note({{"chargeSuccess", order}}); }

void analyticsReward(int64_t diamonds, const std::string& reason) { note({{"reward", diamonds}, {"reason", reason}}); }

void analyticsEvent(const std::string& name, const std::map<std::string, std::string>& values) {
    note({{"event", name}, {"values", values}});
}
