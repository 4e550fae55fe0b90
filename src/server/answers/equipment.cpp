// The server's side of equipment: refining pieces and taking them apart, wearing them, and strengthening the slots.
#include "items/equipment/equipment_levels.h"
#include "items/equipment/equipment_stats.h"
#include "modes/campaign/stage_run.h"
#include "quests/guide/guide_steps.h"
#include "server/answers.h"
#include "server/answers/guide.h"
#include "server/server.h"

namespace {

// Refuses the request with a text, because the equipment screens ignore a refusal's code.
void need(Request& request, bool holds, const char* otherwise) {
    if (!holds) request.refuse(ERROR_KNOWN, otherwise);
}

bool isWorn(const ServerPlayer& player, int64_t piece) {
    return std::ranges::any_of(player.itemGroups.all(),
                               [&](auto& column) { return std::ranges::count(column.second.ItemID, piece) > 0; });
}

void decompose(Request& request) {
    const Value& pieces = request.table(1);
    need(request, !pieces.empty(), "请选择要分解的装备");
    std::map<int64_t, int64_t> gained;
    for (int64_t n = 1; n <= int64_t(pieces.size()); ++n) {
        const int64_t piece = integer(at(pieces, n));
        const ItemRecord* record = request.player.items.read(piece);
        need(request, record && !record->isOlder() && !isWorn(request.player, piece), "装备不可分解");
        auto row = Repository.Item[record->DataID];
        gained[row->DecomposeGoodsID] += row->DecomposeNumber;
        request.player.items.remove(piece);
    }
    // While the guide asks the player to put on a weapon, they must keep one for this.
    const bool needsWeapon = request.player.basic.read().RookieStep == STEP_EQUIP;
    need(request, !needsWeapon || freePiece(request.player, FIRST_SLOT.slot), "请为武将留下一件武器");
    for (auto [goods, count] : gained)
        if (goods) request.reward({goods, count});
}

void refine(Request& request) {
    ItemRecord& piece = request.player.items[request.integer(1)];
    auto row = Repository.Refine[Repository.Item[piece.DataID]->RefineID];
    need(request, row && row->StatsNumber > 0, "该装备无法洗练");
    std::set<int64_t> locked;
    const Value& rows = request.argument(2);
    for (int64_t n = 1; n <= int64_t(rows.size()); ++n) locked.insert(integer(at(rows, n)));
    for (int64_t slot : locked) need(request, slot >= 1 && slot <= row->StatsNumber, "锁定的属性不存在");
    need(request, int64_t(locked.size()) < row->StatsNumber, "至少保留一条属性不锁定");

    const auto [stones, money] = refinePrice(*row, locked.size());
    need(request, request.player.goodsCount(row->MaterialID) >= stones, "洗练石不足");
    need(request, request.player.basic.read().Money >= money, "金币不足");
    request.payGoods(row->MaterialID, stones);
    request.payMoney(money);

    std::vector<int> pool;
    std::ranges::copy_if(row->RandomID, std::back_inserter(pool), [](int id) { return id != 0; });
    for (int64_t slot = 1; slot <= row->StatsNumber; ++slot) {
        if (locked.contains(slot)) continue;
        const int id = pool[size_t(request.server.roll(0, int64_t(pool.size()) - 1))];
        auto random = Repository.Random[id];
        const double value = rollBetween(random->MinStatsID, random->MaxStatsID, request.server.real());
        piece.Refine[size_t(slot - 1)] = std::to_string(id) + "/" + std::to_string(int64_t(value));
    }
}

// ---- Columns: sets of equipment slots, one for each hero who marches

int64_t stageReached(const ServerPlayer& player) { return player.basic.read().HistoryMaxMap - STAGE_KEY; }

int64_t keyOfColumn(Request& request, int64_t number) {
    need(request, number >= 1 && number <= request.player.basic.read().MaxWorkCard, "装备栏不存在");
    return COLUMN_KEY + number;
}

void needOpenSlot(Request& request, int64_t column, int64_t slot) {
    const int64_t usable = usableColumns(stageReached(request.player), request.player.basic.read().MaxWorkCard);
    need(request, slot >= 1 && slot <= EQUIP_SLOTS && column > COLUMN_KEY, "装备栏不存在");
    need(request, column - COLUMN_KEY <= usable, "装备栏未开启");
}

// Puts a piece of equipment into a slot. If the piece was worn in another slot, it leaves that slot.
void wear(Request& request, int64_t column, int64_t slot, int64_t piece) {
    ServerPlayer& player = request.player;
    needOpenSlot(request, column, slot);
    const ItemRecord* record = player.items.read(piece);
    need(request, record && !record->isOlder() && slotOfSubclass(Repository.Item[record->DataID]->Subclass) == slot,
         "装备与部位不符");
    for (auto& [id, other] : player.itemGroups.all())
        if (std::ranges::count(other.ItemID, piece)) std::ranges::replace(player.itemGroups[id].ItemID, piece, 0);
    player.itemGroups[column].ItemID[size_t(slot - 1)] = piece;
}

void equipe(Request& request) { wear(request, request.integer(1), request.integer(2), request.integer(3)); }

void autoEquipe(Request& request) {
    const Value& changes = request.table(1);
    need(request, !changes.empty(), "已经是最佳配置");
    for (int64_t n = 1; n <= int64_t(changes.size()); ++n) {
        const Value& change = at(changes, n);
        wear(request, keyOfColumn(request, integer(at(change, 2))), integer(at(change, 3)), integer(at(change, 1)));
    }
}

void changeCard(Request& request) {
    auto& columns = request.player.itemGroups;
    std::swap(columns[keyOfColumn(request, request.integer(1))].CardID,
              columns[keyOfColumn(request, request.integer(2))].CardID);
}

// Strengthens an equipment slot with stones, which give it experience. A slot at its level limit can still gain
// experience, but not reach the next level.
void lvUp(Request& request) {
    ItemGroupRecord& column = request.player.itemGroups[request.integer(1)];
    const int64_t slot = request.integer(2), step = request.player.basic.read().RookieStep;
    needOpenSlot(request, column.UUID, slot);
    need(request, !request.table(3).empty(), "请选择强化石");
    int64_t& experience = column.Exp[size_t(slot - 1)];
    const int64_t before = slotLevel(experience, step).level, limit = GetMaxUpLv(stageReached(request.player)).level;
    need(request, before < TOP_SLOT_LEVEL, "已达到强化上限");
    for (auto& [goods, count] : request.table(3).items()) {
        const int64_t id = std::atoll(goods.c_str()), value = EquipExpGoodsValue(id), pieces = integer(count);
        need(request, value > 0 && pieces > 0 && pieces <= request.player.goodsCount(id), "强化石不足");
        request.payGoods(id, pieces);
        experience += value * pieces;
    }
    const int64_t after = slotLevel(experience, step).level;
    need(request, after <= limit, "超过强化上限");
    request.extra = {{"groupIdx", column.UUID}, {"itemIdx", slot}, {"before", before}, {"after", after}};
}

void buyPlaces(Request& request, PlacesOffer offer) {
    int64_t& places = request.player.basic->ItemPackageNum;
    need(request, places < MOST_BAG_PLACES, "装备栏数量已经达到上限");
    request.payDiamonds(offer.price);
    places += offer.places;
}

// Sells places in the bag on the town's screen. The town and the main screen share one bag capacity, and `MaxBagCount`
// counts only the places that were sold in the town.
void buyBagPlaces(Request& request) {
    buyPlaces(request, FEW_PLACES);
    request.player.basic->MaxBagCount += FEW_PLACES.places;
}

}  // namespace

void loadEquipmentAnswers() {
    answer(SYS_ITEM, "decompose", decompose);
    answer(SYS_ITEM, "refine", refine);
    answer(SYS_ITEMGROUP, "equipe", equipe);
    answer(SYS_ITEMGROUP, "autoEquipe", autoEquipe);
    answer(SYS_ITEMGROUP, "changeCard", changeCard);
    answer(SYS_ITEMGROUP, "lvUp", lvUp);
    answer(SYS_ITEMGROUP, "buy", [](Request& request) { buyPlaces(request, MANY_PLACES); });
    answer(SYS_BASIC, "AddMaxBagCount", buyBagPlaces);
}
