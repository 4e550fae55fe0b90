#include "items/older/older_pieces.h"

#include "dialogs/stat_lists.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/hero_looks.h"
#include "items/equipment/item_mgr.h"
#include "items/item_looks.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "runtime/text.h"
#include "runtime/user_default.h"

const ItemRecord& olderPiece(int64_t piece) {
    static const ItemRecord NONE;
    const ItemRecord* record = GetItemMgr().getUnit(piece);
    return record && record->isOlder() ? *record : NONE;
}

SuitLevels suitLevelsOf(const CardRecord& hero) {
    SuitLevels levels;
    std::ranges::transform(hero.ItemID, levels.begin(), [](int64_t piece) { return int(olderPiece(piece).SuitLV); });
    return levels;
}

// ---- Which pieces can be improved

static bool affords(const ItemRecord& piece, const ForgePrice& price) {
    return piece.DataID && GetBasicInfo().unit.Money >= price.money &&
           std::ranges::all_of(price.materials, [](auto& one) { return heldGoods(one.goods) >= one.count; });
}

ItemMode getItemMode(int64_t piece) { return needsQuality(olderPiece(piece)) ? ITEM_QUALITY_MODE : ITEM_LEVEL_MODE; }

const CardRecord* untaughtPupil() {
    constexpr int64_t PUPIL = 50300024;
    const CardRecord* pupil = GetCardMgr().GetIsCardExist(PUPIL);
    return pupil && olderPiece(pupil->ItemID[0]).Quality == 0 ? pupil : nullptr;
}

bool getItemIsCanLvUp(int64_t id) {
    const ItemRecord& piece = olderPiece(id);
    return !needsQuality(piece) && affords(piece, levelPrice(piece, piece.Level + 1));
}

bool getItemIsCanLvUpToMax(int64_t id) {
    const ItemRecord& piece = olderPiece(id);
    return !needsQuality(piece) && affords(piece, levelPrice(piece, getItemCurrQualityMaxLv(piece)));
}

bool getItemIsCanQualityUp(int64_t id) {
    const ItemRecord& piece = olderPiece(id);
    return needsQuality(piece) && piece.Quality < ItemMaxQualitily &&
           affords(piece, getItemQualityUpMaterrialAndMoney(piece));
}

bool getItemIsCanStarUp(int64_t id) {
    const ItemRecord& piece = olderPiece(id);
    return starOfPiece(piece) < ItemMaxStar && affords(piece, getItemStarUpMaterrialAndMoney(piece)) &&
           !untaughtPupil();
}

bool getItemIsCanSuitLvUp(int64_t id, int64_t heroLevel, int64_t hero) {
    const ItemRecord& piece = olderPiece(id);
    const CardRecord* wearer = GetCardMgr().getUnit(hero);
    return wearer && heroLevel >= Gui14_Open_Need && piece.SuitLV < ItemMaxSuitLV &&
           affords(piece, getItemSuitLvUpMaterrialAndMoney(piece, Repository.Card[wearer->DataID]->CardType));
}

// ---- Locks of extra attributes

static std::string lockKey(int64_t piece, int number) {
    return std::to_string(piece) + "_extraAttribute_" + std::to_string(number) + "_isUnlock";
}

OpenExtras openExtrasOf(int64_t piece) {
    OpenExtras open{};
    for (int number = 1; number <= getExtraAttributeNum(olderPiece(piece)); ++number)
        open[size_t(number - 1)] = LuaUserDefault.getBoolForKey(lockKey(piece, number));
    return open;
}

void setExtraOpen(int64_t piece, int number, bool open) {
    LuaUserDefault.setBoolForKey(lockKey(piece, number), open);
    LuaUserDefault.flush();
}

// ---- How pieces of equipment are shown

// The qualities 0 to 25 use the same tiers as a hero's qualities 1 to 26.
static QualityStep qualityStepOf(const ItemRecord& piece) { return GetCardShowQuality(int(piece.Quality) + 1); }

void showOlderPiece(Plate& plate, const ItemRecord& piece) {
    plate.show(piece.DataID ? Repository.Item[piece.DataID]->Icon : "glyph:padlock", qualityStepOf(piece).tier);
    plate.setLevel(piece.DataID ? "+" + std::to_string(piece.Level) : "");
    plate.setStars(starOfPiece(piece));
}

void writePieceName(Label& label, const ItemRecord& piece) {
    const auto [step, tier] = qualityStepOf(piece);
    writeInQuality(label, Repository.Item[piece.DataID]->Name + (step ? "+" + std::to_string(step) : ""), tier);
}

std::string getItemSuitLvStr(int64_t level) {
    constexpr std::array NAMES{"无名", "百炼", "破军", "贪狼", "七杀", "天罡", "无双", "已满级"};
    return NAMES[size_t(std::clamp<int64_t>(level, 0, ItemMaxSuitLV + 1))];
}

std::string getExtraAttributeLabel(int64_t extra) {
    const auto lowest = GetStatsValTab(Repository.Random[extra / EXTRA_BASE]->MinStatsID);
    if (lowest.empty()) return "未洗练";
    const double value = double(extra % EXTRA_BASE);
    return lowest[0].name + "+" + (isRateStat(lowest[0].key) ? percentText(value) : plainNumber(value));
}

// ---- Requests of the forge

template <class... Arguments>
static void askForge(const char* operation, const Arguments&... arguments) {
    ShowNetWorking();
    GetItemMgr().sendServer(operation, arguments...);
}

void LvUp(int64_t piece) { askForge("LvUp", piece); }
void LvUpToMax(int64_t piece) { askForge("LvUpToMax", piece); }
void QualityUp(int64_t piece) { askForge("QualityUp", piece); }
void StarUp(int64_t piece) { askForge("StarUp", piece); }
void SuitLvUp(int64_t piece, int64_t hero, int suitStep) { askForge("SuitLvUp", piece, hero, suitStep); }
void Wash(int64_t piece, int washes, const OpenExtras& open) { askForge("Wash", piece, washes, Value(open)); }
void SaveWashResult(int64_t piece, int row) { askForge("SaveWashResult", piece, row); }

// A new extra attribute starts unlocked, even if the forge was closed meanwhile.
static void starGained(int64_t error, const Value& extra, const ItemRecord*) {
    const int number = int(integer(field(extra, "Star"))) - Gui12_Open_Need + 1;
    if (!error && number >= 1 && number <= MOST_EXTRAS) setExtraOpen(integer(field(extra, "itemUUID")), number, true);
    handleStarUp(error, extra);
}

void loadOlderPieces() {
    auto pass = [](const char* operation, Slot<int64_t, Value>& slot) {
        itemMgr::registerNotify(operation, [&slot](int64_t error, const Value& extra, auto*) { slot(error, extra); });
    };
    pass("LvUp", handleLvUp);
    pass("LvUpToMax", handleLvUpToMax);
    pass("QualityUp", handleQualityUp);
    pass("SuitLvUp", handleSuitLvUp);
    pass("Wash", handleWash);
    pass("SaveWashResult", handleSaveWashResult);
    itemMgr::registerNotify("StarUp", starGained);
}
