/*
 * Turns table rows and the values stored with a piece into sums of stats, keeping no state of its
 * own. For a column the path is: a slot's experience gives its level, the level picks the item's
 * base row, random stats are added on top, and the suit bonus comes last. Random stats arrive as
 * text in the record and are parsed on the way.
 */
#include "items/equipment/equipment_stats.h"

#include "heroes/hero_bonuses.h"
#include "heroes/stat_sum.h"
#include "items/equipment/equipment_levels.h"
#include "quests/guide/guide_steps.h"

// Returns the stat that a row of the Stats table raises. Only for the rows of random stats, which raise a single one.
static double StatValues::*singleStat(int64_t row) {
    auto values = Repository.Stats[row];
    // Magic is skipped because addRoll raises it together with Attack. A row without any other
    // positive stat gives null, which callers must check.
    for (auto& stat : STATS)
        if (stat.value != &StatValues::Magic && (*values).*stat.value > 0) return stat.value;
    return nullptr;
}

// Adds a random stat. Attack is also added to magic, because mages and tanks use magic.
static void addRoll(StatValues& sum, int64_t row, double value) {
    const auto stat = singleStat(row);
    if (!stat) return;
    sum.*stat += value;
    if (stat == &StatValues::Attack) sum.Magic += value;
}

StatValues CalItemStats(int64_t dataId, int64_t level, const std::array<std::string, 4>& refine, double subclassValue) {
    auto item = Repository.Item[dataId];
    // An item's rows follow one another by level, so level 3 reads row StatsID + 3. The row is
    // copied, so the rolls added below don't change the table.
    StatValues sum = *Repository.Stats[item->StatsID + level];
    // The row only tells which stat to raise; the amount is the rolled value.
    addRoll(sum, item->MinStatsID, subclassValue);
    for (const std::string& slot : refine)
        if (const auto roll = readRefining(slot))
            addRoll(sum, Repository.Random[roll->random]->MinStatsID, roll->value);
    return sum;
}

double pieceWorth(const StatValues& sum) {
    // The divisors put the stats on one scale: after withPct, 3000 MaxHP, 500 Attack or 1500 of
    // the two defences together each add 1.
    const double defences = withPct(sum.Defence, sum.DefencePct) + withPct(sum.MagicDefence, sum.MagicDefencePct);
    return withPct(sum.MaxHP, sum.MaxHPPct) / 3000 + withPct(sum.Attack, sum.AttackPct) / 500 + defences / 1500 +
           sumOfRates(sum) / 5;
}

std::optional<Refining> readRefining(const std::string& stored) {
    const size_t slash = stored.find('/');
    if (slash == stored.npos) return {};
    // For "12/3.5", atoll stops at the slash and gives 12, and atof starts behind it and gives
    // 3.5.
    return Refining{std::atoll(stored.c_str()), std::atof(stored.c_str() + slash + 1)};
}

double rollBetween(int64_t lowest, int64_t highest, double luck) {
    auto stat = singleStat(lowest);
    if (!stat) return 0;
    // The limits are rounded inwards: 2.5 and 5.5 become 3 and 5. A luck of 0.5 then gives floor(3
    // + 3 * 0.5) = 4, and a luck of 1 would give 6, so the result is capped at 5.
    const double from = std::ceil((*Repository.Stats[lowest]).*stat);
    const double to = std::max(std::floor((*Repository.Stats[highest]).*stat), from);
    return std::min(std::floor(from + (to - from + 1) * luck), to);
}

SlotLevel slotLevel(int64_t experience, int64_t rookieStep) {
    const bool lesson = rookieStep >= STEP_STRENGTHEN && rookieStep <= STEP_STRENGTHEN_THIRD;
    auto price = [&](int64_t level) { return lesson ? 60 : EquipExpTab(level); };
    SlotLevel slot{0, experience};
    // Each level is paid from the gathered experience. In the lesson, 150 experience buys two
    // levels and leaves 30 towards the third. At the highest level the surplus stays in
    // `gathered`.
    while (slot.level < EQUIP_SLOT_LEVEL_MAX && price(slot.level + 1) <= slot.gathered)
        slot.gathered -= price(++slot.level);
    if (slot.level < EQUIP_SLOT_LEVEL_MAX) slot.next = price(slot.level + 1);
    return slot;
}

StatValues columnStats(const ItemGroupRecord& column, int64_t rookieStep,
                       const std::function<const ItemRecord*(int64_t)>& piece) {
    StatValues sum;
    std::vector<int64_t> pieces;
    for (size_t slot = 0; slot < column.ItemID.size(); ++slot)
        if (const ItemRecord* worn = column.ItemID[slot] ? piece(column.ItemID[slot]) : nullptr) {
            // The slot's level counts here, so a new piece in the slot profits from it at once.
            sum += CalItemStats(worn->DataID, slotLevel(column.Exp[slot], rookieStep).level, worn->Refine,
                                worn->SubClassVal);
            pieces.push_back(worn->DataID);
        }
    sum += suitStats(pieces);
    return sum;
}
