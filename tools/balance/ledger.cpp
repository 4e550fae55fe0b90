#include "tools/balance/ledger.h"

#include "heroes/raise_prices.h"
#include "home/mine/mine_rules.h"
#include "items/equipment/equipment_levels.h"
#include "items/goods_record.h"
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
    auto worth = [](int64_t first, int64_t last, auto worthOf) {
        return [=](const ServerPlayer& player) {
            const auto& bag = player.goods.all();
            double sum = 0;
            for (auto held = bag.lower_bound(first); held != bag.end() && held->first <= last; ++held)
                sum += double(held->second.Count * worthOf(held->first));
            return sum;
        };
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
        {"slot experience", worth(EQUIP_STONE_FIRST, EQUIP_STONE_LAST, EquipExpGoodsValue)},
        {"refine stones", goods(REFINE_STONE)},
        {"mine keys", goods(MINE_KEY)},
        {"refresh cards", goods(HUNT_REFRESH_CARD)},
        {"help cards", goods(HUNT_HELP_CARD)},
        {"crossing stones", goods(BOSS_ENTRY_STONE)},
        {"experience", worth(500001, 500006, [](int64_t pill) { return Repository.Goods[pill]->Value; })},
        {"hero fragments", worth(510001, 510999, [](int64_t) { return 1; })},
        {"universal medals", goods(520003)},
        {"copper seals", goods(500071)},
        {"silver seals", goods(500072)},
        {"gold seals", goods(500073)},
        {"jade seals", goods(500074)},
        {"iron", goods(520010)},
        {"star stones", goods(520011)},
        {"mirror shards", goods(520023)},
        {"union coins", money(&BasicRecord::unionPoint)},
        {"expedition coins", money(&BasicRecord::MarchCoin)},
    };
    return ALL;
}

double Flow::sum() const {
    double all = 0;
    for (auto& [errand, amount] : *this) all += amount;
    return all;
}

Ledger::Account& Ledger::of(const std::string& currency) {
    return accounts[size_t(std::ranges::find(currencies(), currency, &Currency::name) - currencies().begin())];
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
