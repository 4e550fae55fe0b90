#include "heroes/readiness.h"

#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/raise_prices.h"
#include "items/older/older_pieces.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "quests/guide/gates.h"

bool UpSkillSatisfied(int64_t uuid) {
    CardRecord* hero = GetCardMgr().getUnit(uuid);
    if (!hero || hero->SkillLv[0] >= CardMaxSkillLevel || !whySkillLevelsAreShut().empty()) return false;
    auto price = Repository.Expend[hero->SkillLv[0]];
    return price->GoodsID[6] && price->Number[6] <= heldGoods(price->GoodsID[6]);
}

bool UpLevelSatisfied(int64_t uuid) {
    CardRecord* hero = GetCardMgr().getUnit(uuid);
    return hero && hero->Level < CardMaxLevel && whyMedalLevelsAreShut().empty() &&
           getLevelupCost(getCardStar(hero->DataID), hero->Level, 1) <= GetBasicInfo().unit.Cup;
}

// True if the hero can advance. Both ways of paying need the soul stones in the bag, even if they aren't used up, so
// this only checks the stones.
bool UpAdvanceSatisfied(int64_t uuid) {
    CardRecord* hero = GetCardMgr().getUnit(uuid);
    if (!hero || hero->Advanced >= CardMaxAdvanced || !starAllowsAdvance(hero->DataID, hero->Advanced)) return false;
    auto price = Repository.Advanced[GetCardMgr().GetAdVanceID(uuid)];
    return price && price->GoodsID && price->Number6 <= heldGoods(price->GoodsID);
}

bool starAllowsAdvance(int64_t dataId, int64_t advanced) {
    const int star = getCardStar(dataId);
    // Heroes with three stars can take all steps, and still can after the town has given them more stars. Heroes who
    // begin with four stars have no row for three.
    if (star > 3 && Repository.Card[dataId - (star - 3) * 100000]) return true;
    return advanced == 0 ? star != 1 && star != 4 : advanced == 1 ? star != 2 && star != 5 : true;
}

StarUpReady UpStarSatisfied(int64_t dataId) {
    auto price = Repository.Star[dataId];
    StarUpReady star{false, heldGoods(price->MaterialID[0]), price->Number[0], price->MaterialID[0]};
    star.ready = star.needed > 0 && star.needed <= star.held;
    return star;
}

bool UpEnsignSatisfied() {
    CardRecord* ensign = GetCardMgr().GetFlag();
    if (!ensign || ensign->Level >= EnsignMaxLevel) return false;
    auto price = Repository.Expend[ensign->Level];
    return price && price->Number[0] <= heldGoods(price->GoodsID[0]) && price->Money[0] <= GetBasicInfo().unit.Money;
}

bool townRaisesSoul() { return GetEnsignLevel() != GetRoleLV(); }

RaisesReady UpSatisfied(int64_t dataId, int64_t uuid) {
    if (!GetCardMgr().getUnit(uuid)) return {};
    return {UpSkillSatisfied(uuid),
            CheckIsCard(dataId) ? UpLevelSatisfied(uuid) || UpAdvanceSatisfied(uuid) : UpEnsignSatisfied()};
}

bool canBeRaised(const CardRecord& hero) {
    return CheckIsCard(hero.DataID) && hero.marches() && UpSatisfied(hero.DataID, hero.UUID).any();
}

// ---- The town's six pieces of equipment. The dragon soul wears none

static bool anyPiece(int64_t uuid, const std::function<bool(int64_t piece)>& canRise) {
    const CardRecord* hero = GetCardMgr().getUnit(uuid);
    return hero && !isEnsign(hero->DataID) && std::ranges::any_of(hero->ItemID, canRise);
}

bool GetIsHaveItemCanQualityUpByCardUUID(int64_t uuid) {
    return anyPiece(
        uuid, [](int64_t piece) { return getItemMode(piece) != ITEM_LEVEL_MODE && getItemIsCanQualityUp(piece); });
}

bool GetIsHaveItemCanStarUpByCardUUID(int64_t uuid) { return anyPiece(uuid, getItemIsCanStarUp); }

bool GetIsHaveItemCanSuitLvUpByCardUUID(int64_t uuid) {
    return anyPiece(
        uuid, [=](int64_t piece) { return getItemIsCanSuitLvUp(piece, GetCardMgr().getUnit(uuid)->Level, uuid); });
}

bool GetIsHaveItemCanShowRedPointByCardUUID(int64_t uuid) {
    return GetIsHaveItemCanQualityUpByCardUUID(uuid) || GetIsHaveItemCanStarUpByCardUUID(uuid) ||
           GetIsHaveItemCanSuitLvUpByCardUUID(uuid);
}
