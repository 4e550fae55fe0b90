// Fighters in the town's dungeons, where hits and taps only show numbers and nobody loses health.
#include "battle/rules/world.h"

namespace {

constexpr int TAP_FACTORS[] = {150, 50, 20, 10, 10};  // the damage shown, in percent, after 1, 2 … quick taps in a row
// Number of animations for taps; the most coins that are in the air at once.
constexpr int BLOWS = 4, COINS = 21;

}  // namespace

void Card::initDungeonPosId(int cellIndex, int posId) {
    dungeonCellIndex = cellIndex, dungeonPosId = posId;
    isDungeonPanelShown = true;
}

void Card::setIsDungeonTarget(bool on) {
    if (dungeonCellIndex != 0) isDungeonTarget = isDungeonPanelShown = on;
}

// Shows the damage of a hit as a number. The number is multiplied by `dungeonPosId`, which is 0 for the boss, so hits
// on the boss show none.
void Card::hitInDungeon(const Hit& hit) {
    if (world->time - dungeonTapTime >= 1) dungeonTapTime = 0, dungeonTapCount = 1;
    const int factor = TAP_FACTORS[std::min(size_t(dungeonTapCount), std::size(TAP_FACTORS)) - 1];
    showTip(dungeonTapBaseDamage * dungeonDamageCritical * factor / 100 * dungeonPosId, dungeonDamageCritical > 1);
    dungeonDamageCritical = rollCriticalTap() ? 2 : 1;
    GetHit(&hit);
}

// Decides at random whether a tap is critical, at most once a second. The dungeon's screen provides the function.
bool Card::rollCriticalTap() {
    if (!world->rollCriticalTap || world->time - dc_time < 1) return false;
    dc_time = world->time;
    return world->rollCriticalTap();
}

void Card::EmemyHitedInDungeon() {
    dungeonAttackedCnt = dungeonAttackedCnt % BLOWS + 1;
    world->tell({.kind = Cue::TapHit, .card = this, .style = dungeonAttackedCnt});
    GetHit(nullptr);
    std::erase_if(dungeonCoins, [this](double thrown) { return world->time - thrown >= 1; });
    if (dungeonCoins.size() == COINS) return;
    dungeonCoins.push_back(world->time);
    world->tell({.kind = Cue::TapCoin, .card = this});
    if (world->time - dungeonTapTime >= 1) dungeonTapTime = world->time, dungeonTapCount = 1;
    else ++dungeonTapCount;
}
