#include "modes/challenges/tower_army.h"

#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "profile/army_mgr.h"

static int leastBannedStar(int selfStar) { return 8 - selfStar; }

TowerSlots getFriendArmy() {
    const ArmyRecord* army = GetArmyMgr().getUnit(ArmyType_Tower);
    return army ? army->CardID : TowerSlots{};
}

TowerFloor::TowerFloor(const Value& data)
    : selfCardNum(size_t(std::clamp<int64_t>(integer(field(data, "selfCardNum")), 1, 12))),
      selfCountry(int(std::clamp<int64_t>(integer(field(data, "selfCountry")), 0, 4))),
      selfStar(int(std::clamp<int64_t>(integer(field(data, "selfStar")), 1, 6))) {
    for (const Value& enemy : field(data, "enemyCard")) enemyCard.push_back(int(integer(enemy)));
}

bool TowerFloor::bans(int64_t dataId) const {
    return (selfCountry != 0 && Repository.Card[dataId]->Country == selfCountry) ||
           (selfStar > 1 && getCardStar(dataId) >= leastBannedStar(selfStar));
}

std::string TowerFloor::banText() const {
    constexpr const char* CAMPS[] = {"", "楚汉", "三国", "隋唐", "群雄"};
    std::string banned = CAMPS[selfCountry];
    if (selfStar > 1) banned += (selfCountry ? "及" : "") + std::to_string(leastBannedStar(selfStar)) + "星以上";
    return "禁止入场:" + (banned.empty() ? "无" : banned);
}

HeroGroups getAllCardsInOrder(const CampFilter& camps) {
    std::map<std::tuple<int, int64_t, int64_t>, std::vector<int64_t>, std::greater<>> alike;
    for (auto& [uuid, hero] : GetCardMgr().units) {
        const int camp = Repository.Card[hero.DataID]->Country;
        if (!CheckIsCard(hero.DataID) || (camp >= 1 && camp <= 3 && !camps[size_t(camp - 1)])) continue;
        alike[{getCardStar(hero.DataID), hero.Advanced, hero.DataID}].push_back(uuid);
    }
    HeroGroups groups;
    for (auto& [kind, heroes] : alike) groups.push_back(heroes);
    return groups;
}
