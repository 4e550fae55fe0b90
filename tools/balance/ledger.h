// The balance program's books: where each currency came from, and what it was spent on.
#pragma once

class ServerPlayer;

struct Currency {
    const char* name;
    std::function<double(const ServerPlayer&)> held;
};
// All currencies: first those that the live screens pay and charge, then those that only the town uses. The first
// `MAIN_CURRENCIES` are money, the others are materials.
const std::vector<Currency>& currencies();
constexpr size_t MAIN_CURRENCIES = 6, LIVE_CURRENCIES = 16;
double idleGold(const ServerPlayer& player);

// Amounts of one currency, by the errand that brought or spent them.
struct Flow : std::map<std::string, double> {
    double sum() const;
};

struct Ledger {
    struct Account {
        Flow gained, spent;
    };
    std::vector<Account> accounts{currencies().size()};  // an account for each currency, in the order of `currencies`
    Account& of(const std::string& currency);
    const Account& of(const std::string& currency) const { return const_cast<Ledger*>(this)->of(currency); }

    using Purse = std::vector<double>;
    static Purse purseOf(const ServerPlayer& player);
    void enter(const std::string& errand, const Purse& before, const Purse& after);
    void add(const Ledger& other);
};
