/*
 * Answers questions about the equipment columns from their records and sends the player's requests
 * to change them. Requests change no record themselves: they show the network wait and send a name
 * with its arguments. The server's answer comes back under the same name, to the handler that
 * loadItemGroupMgr registered for it, and from there to a callback slot.
 */
#include "items/equipment/item_group_mgr.h"

#include "modes/campaign/stage_run.h"
#include "net/network_wait.h"
#include "profile/basic_info.h"

const ItemGroupRecord& itemGroupMgr::column(int64_t key) const {
    // The empty record is static so that the returned reference stays valid. Thanks to it, pieceIn
    // and experienceOf give 0 for an unknown column; a slot outside 1 to 4 still throws in `at`.
    static const ItemGroupRecord NONE;
    return units.contains(key) ? units.at(key) : NONE;
}

SlotLevel itemGroupMgr::GetItemLv(ColumnSlot at, int64_t more) const {
    return slotLevel(experienceOf(at) + more, GetBasicInfo().unit.RookieStep);
}

int64_t itemGroupMgr::calExpNeedToTarget(ColumnSlot at, int64_t level) const {
    int64_t needed = 0;
    // Experience is stored as a total from level 0, so the prices of all levels up to the target
    // are added. With prices of 100 and 200 and 120 gathered, level 2 still needs 180.
    for (; level > 0; --level) needed += EquipExpTab(level);
    return needed - experienceOf(at);
}

// The `::` reaches the free function, which the member of the same name would hide.
SlotLimit itemGroupMgr::GetMaxUpLv() const { return ::GetMaxUpLv(GetBasicInfo().unit.HistoryMaxMap - STAGE_KEY); }

itemGroupMgr::Columns itemGroupMgr::GetMaxItemGroupNum() const {
    const BasicRecord& player = GetBasicInfo().unit;
    return {int(player.MaxWorkCard), int(usableColumns(player.HistoryMaxMap - STAGE_KEY, player.MaxWorkCard))};
}

// ---- Requests about equipment columns. "autoEquipe" and "changeCard" count the columns from 1, the others use their
// keys

void itemGroupMgr::Equipe(ColumnSlot at, int64_t piece) const {
    ShowNetWorking();
    sendServer("equipe", at.column, at.slot, piece);
}

void itemGroupMgr::AutoEquipe(const std::vector<Outfitting>& plan) const {
    Value changes = Value::array();
    // A piece for the column with key 1002 is sent with column 2.
    for (auto& [piece, into] : plan) changes.push_back({piece, into.column - COLUMN_KEY, into.slot});
    ShowNetWorking();
    sendServer("autoEquipe", changes);
}

void itemGroupMgr::ChangeCard(int64_t column, int64_t other) const {
    ShowNetWorking();
    sendServer("changeCard", column - COLUMN_KEY, other - COLUMN_KEY);
}

void itemGroupMgr::sendLvUp(ColumnSlot at, const Stones& stones) const {
    Value spent = Value::object();
    for (auto [goods, count] : stones)
        if (count > 0) spent[std::to_string(goods)] = count;
    ShowNetWorking();
    sendServer("lvUp", at.column, at.slot, spent);
}

void itemGroupMgr::BuyItemPackageNum() const {
    ShowNetWorking();
    sendServer("buy");
}

// ---- The server's answers about equipment columns

static void showServersTip(const Value& extra) {
    if (const std::string tip = text(field(extra, "showTip")); !tip.empty()) tellPlayer(tip);
}

std::function<void(int64_t, const Value&, const void*)> equipmentReply(Slot<Value>& slot) {
    // The handler keeps a reference to the slot, so the slot must live as long as the handler is
    // registered. After a refusal the callback isn't called.
    return [&slot](int64_t error, const Value& extra, const void*) {
        if (refusedInWords(error, extra)) return;
        slot(extra);
        showServersTip(extra);
    };
}

static void strengthened(int64_t error, const Value& extra, const ItemGroupRecord*) {
    const bool done = !refusedInWords(error, extra);
    // Unlike equipmentReply, this calls the callback after a refusal too, with false, so that the
    // listener can react to both outcomes.
    ItemGroupLvUpCallBack(done, extra);
    showServersTip(extra);
}

void loadItemGroupMgr() {
    itemGroupMgr::construct();
    itemGroupMgr::registerNotify("init");
    itemGroupMgr::registerNotify("equipe", equipmentReply(EquipeCallBack));
    itemGroupMgr::registerNotify("autoEquipe", equipmentReply(AutoEquipeCallBack));
    itemGroupMgr::registerNotify("changeCard", equipmentReply(ChangeCardCallBack));
    itemGroupMgr::registerNotify("buy", equipmentReply(BuyItemPackageNumCallBack));
    itemGroupMgr::registerNotify("lvUp", strengthened);
}
