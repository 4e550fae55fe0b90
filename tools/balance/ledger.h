// The books of the month: where each currency came from, and what it went for.
#pragma once

class ServerPlayer;

struct Currency {
    const char* name;
    std::function<double(const ServerPlayer&)> held;
};
// All that the live screens pay and charge, and then what only the town has a use for. The first `MAIN_CURRENCIES` are
// money, the others materials.
const std::vector<Currency>& currencies();
constexpr size_t MAIN_CURRENCIES = 6, LIVE_CURRENCIES = 16;
double idleGold(const ServerPlayer& player);

// Amounts by the errand on which they came or went.
struct Flow : std::map<std::string, double> {
    double sum() const;
};

struct Ledger {
    struct Account {
        Flow gained, spent;
    };
    std::vector<Account> accounts{currencies().size()};  // in the order of `currencies`
    Account& of(const std::string& currency);
    const Account& of(const std::string& currency) const { return const_cast<Ledger*>(this)->of(currency); }

    using Purse = std::vector<double>;
    static Purse purseOf(const ServerPlayer& player);
    void enter(const std::string& errand, const Purse& before, const Purse& after);
    void add(const Ledger& other);
};
