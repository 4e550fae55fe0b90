#include "items/older/older_pieces.h"

#include "heroes/card_mgr.h"
#include "items/equipment/equipment_levels.h"
#include "items/equipment/item_mgr.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"

static Row<ItemRow> rowOf(int64_t piece) {
    const ItemRecord* record = GetItemMgr().getUnit(piece);
    return Repository.Item[record ? record->DataID : 0];
}

template <class Price>
static bool affords(Row<Price> price) {
    for (size_t i = 0; i < price->MaterialID.size(); ++i)
        if (heldGoods(price->MaterialID[i]) < price->Number[i]) return false;
    return price && GetBasicInfo().hasMoney(price->Consumption);
}

// Live pieces have their quality for good; only the older ones begin at 0.
ItemMode getItemMode(int64_t piece) {
    return rowOf(piece) && rowOf(piece)->Quality == 0 ? ITEM_QUALITY_MODE : ITEM_LEVEL_MODE;
}

bool getItemIsCanQualityUp(int64_t piece) {
    auto item = rowOf(piece);
    return item && affords(Repository.Upgrade[300000 + 100 * item->Subclass + item->Quality + 1]);
}

bool getItemIsCanStarUp(int64_t piece) {
    auto item = rowOf(piece);
    return item && item->Star < ItemMaxStar &&
           affords(Repository.Star[51000000 + 100000 * item->Subclass + item->Star + 1]);
}

bool getItemIsCanSuitLvUp(int64_t piece, int64_t heroLevel, int64_t hero) {
    const int slot = rowOf(piece)->Subclass;
    auto price = Repository.Intensify[10000 * GetCardMgr().GetCardInfoByUUID(hero).heroInfo->CardType + 1];
    if (!price || slot < 1 || slot > 6 || heroLevel < Gui14_Open_Need) return false;
    return price->Number[size_t(slot - 1)] <= heldGoods(price->GoodsID[size_t(slot - 1)]);
}
