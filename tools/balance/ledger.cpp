#include "tools/balance/ledger.h"

#include "heroes/raise_prices.h"
#include "home/mine/mine_rules.h"
#include "items/equipment/equipment_levels.h"
#include "modes/challenges/world_boss_rules.h"
#include "tools/balance/player.h"

double idleGold(const ServerPlayer& player) {
    const auto digits = coin::create(player.coin.read().coin).numbers;
    return std::accumulate(digits.rbegin(), digits.rend(), 0.,
                           [](double higher, int64_t digit) { return higher * 1000 + double(digit); });
}

const std::vector<Currency>& currencies() {
    auto money = [](int64_t BasicRecord::*key) {
        return [key](const ServerPlayer& player) { return double(player.basic.read().*key); };
    };
    auto goods = [](int64_t id) { return [id](const ServerPlayer& player) { return double(player.goodsCount(id)); }; };
    auto slotExperience = [](const ServerPlayer& player) {
        int64_t sum = 0;
        for (int id = EQUIP_STONE_FIRST; id <= EQUIP_STONE_LAST; ++id)
            sum += player.goodsCount(id) * EquipExpGoodsValue(id);
        return double(sum);
    };
    static const std::vector<Currency> ALL{
        {"diamonds", money(&BasicRecord::Gold)},
        {"gold coins", money(&BasicRecord::Money)},
        {"medals", money(&BasicRecord::Cup)},
        {"idle gold", idleGold},
        {"arena coins", money(&BasicRecord::PVPCoin)},
        {"trial coins", goods(TRIAL_COIN)},
        {"skill books", goods(SKILL_BOOK)},
        {"soul stones", goods(SOUL_STONE)},
        {"dragon fragments", goods(DRAGON_FRAGMENT)},
        {"dragon essence", goods(DRAGON_ESSENCE)},
        {"slot experience", slotExperience},
        {"refine stones", goods(REFINE_STONE)},
        {"mine keys", goods(MINE_KEY)},
        {"refresh cards", goods(HUNT_REFRESH_CARD)},
        {"help cards", goods(HUNT_HELP_CARD)},
        {"crossing stones", goods(BOSS_ENTRY_STONE)},
    };
    return ALL;
}

double Flow::sum() const {
    double all = 0;
    for (auto& [errand, amount] : *this) all += amount;
    return all;
}

Ledger::Purse Ledger::purseOf(const ServerPlayer& player) {
    Purse purse;
    for (const Currency& currency : currencies()) purse.push_back(currency.held(player));
    return purse;
}

void Ledger::enter(const std::string& errand, const Purse& before, const Purse& after) {
    for (size_t i = 0; i < accounts.size(); ++i) {
        if (after[i] > before[i]) accounts[i].gained[errand] += after[i] - before[i];
        if (after[i] < before[i]) accounts[i].spent[errand] += before[i] - after[i];
    }
}

void Ledger::add(const Ledger& other) {
    for (size_t i = 0; i < accounts.size(); ++i) {
        for (auto& [errand, amount] : other.accounts[i].gained) accounts[i].gained[errand] += amount;
        for (auto& [errand, amount] : other.accounts[i].spent) accounts[i].spent[errand] += amount;
    }
}
