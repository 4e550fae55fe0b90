// Monsters march along a road towards its heart, and their boss attacks the board. A full road ends the level.
#include "puzzle/rules/obstacles/obstacles.h"

namespace puzzle {

namespace {

constexpr int BOSS_FIGURES = 7, BOSS_SCORE = 10000;
constexpr int COIN_THRESHOLD = 40000, COIN_STEPS_LEFT = 25, FIRST_COINS = 10;
// The places on the road that stay free when the game adds monsters; a full road would lose the level without a move.
constexpr int ROOM_LEFT = 2;

enum Attack { THROWS_ROCK = 1, THROWS_SAND, THROWS_POISON, THROWS_CRYSTAL, THROWS_JUMPER, THROWS_FENCE, SUCKS_IN };

const Level::RoadBoss& bossRule(const pCombat& combat) {
    return combat.level->roadInfo.monster[size_t(combat.SWMonster->level - 1)];
}
Cell roadPlace(const pCombat& combat, int place) { return combat.level->roadInfo.roads[size_t(place - 1)]; }
int longestTopUp(const pCombat& combat) { return combat.level->roadInfo.totalCount() - ROOM_LEFT; }
int minCount(const pCombat& combat) { return std::min(combat.SWMonster->level + 5, longestTopUp(combat)); }

void createBigRoadMonster(pCombat& combat) {
    const int level = std::min(++combat.SWMonsterCount, int(combat.level->roadInfo.monster.size()));
    const int blood = combat.level->roadInfo.monster[size_t(level - 1)].blood;
    combat.SWMonster = {1 + combat.dice.below(BOSS_FIGURES), level, blood, blood, combat.step};
}

// Moves all pieces on the road forwards, or back if `places` is negative. Those that leave by the entrance are removed.
RoadMarched shiftLine(pCombat& combat, int places) {
    RoadMarched march;
    std::vector<Piece> line;
    for (int place = 1; place <= combat.roadLength; ++place)
        line.push_back(std::exchange(combat[roadPlace(combat, place)].piece, {}));
    for (int place = 1; place <= combat.roadLength; ++place) {
        march.walks.push_back({place, place + places});
        if (place + places >= 1) combat[roadPlace(combat, place + places)].piece = line[size_t(place - 1)];
    }
    combat.roadLength += places;
    return march;
}

void closeGaps(pCombat& combat) {
    RoadMarched march;
    const int length = std::exchange(combat.roadLength, 0);
    for (int place = 1; place <= length; ++place) {
        if (!combat[roadPlace(combat, place)].piece || ++combat.roadLength == place) continue;
        combat.movePiece(roadPlace(combat, place), roadPlace(combat, combat.roadLength));
        march.walks.push_back({place, combat.roadLength});
    }
    if (!march.walks.empty()) combat.tell(std::move(march));
}

// Lets new pieces enter the road. Coins that enter together differ in colour from their neighbours.
void enterRoad(pCombat& combat, int count) {
    combat.move.elementRoadMonstersFlag = true;
    RoadMarched march = shiftLine(combat, count);
    for (int place = 1, last = 0; place <= count; ++place) {
        std::vector<int> colours = combat.normalElimimateSets;
        if (combat.addCoinFlag) std::erase(colours, last);
        last = combat.addCoinFlag && place == 1 && count > 1 ? pTYPE_PhyAttack : combat.dice.among(colours);
        combat[roadPlace(combat, place)].piece = {
            .iconIndex = int8_t(last),
            .subType = int8_t(combat.addCoinFlag ? pType_Barrier_RewardCoin : pType_Barrier_CNFill),
            .RMCount = int8_t(combat.dice.among(bossRule(combat).RMCountLevel))};
        march.walks.push_back({place - count, place});
    }
    combat.tell(std::move(march));
}

void replaceLine(pCombat& combat, int count) {
    if (combat.roadLength) combat.tell(shiftLine(combat, -combat.roadLength));
    enterRoad(combat, count);
}

void march(pCombat& combat) {
    const int before = combat.roadLength;
    closeGaps(combat);
    if (combat.needAddRewardCoin && !std::exchange(combat.addCoinFlag, true)) {
        combat.tell(RewardCoinsCome{});
        return replaceLine(combat, std::min(FIRST_COINS, longestTopUp(combat)));
    }
    if (combat.lineRests) return;
    const int missing = minCount(combat) - combat.roadLength;
    const bool grows =
        combat.roadLength == before && !combat.move.usingItemEliminate && !combat.move.elementRoadMonstersFlag;
    if (missing > 0) enterRoad(combat, missing);
    else if (grows && before < combat.level->roadInfo.totalCount()) enterRoad(combat, 1);
}

void strike(pCombat& combat, Cell cell, int attack) {
    switch (attack) {
        case THROWS_ROCK:
            return combat.cover(cell, pBuffer_TYPE_IceCube);
        case THROWS_SAND:
            return combat.cover(cell, pBuffer_TYPE_Freeze);
        case THROWS_POISON:
            return combat.cover(cell, pTYPE_Element_Poison);
        case THROWS_CRYSTAL:
            combat[cell].piece = pieceOf(pTYPE_Element_Crystal);
            return;
        case THROWS_JUMPER:
            return combat.cover(cell, pTYPE_JUMP_MONSTER2);
        case THROWS_FENCE: {
            const bool below = cell.row > 1 && (cell.col == 1 || combat.dice.below(2));
            for (int layer = 0; layer < 2; ++layer)
                combat.cover(cell, below ? pTYPE_Element_Barrier_DOWN : pTYPE_Element_Barrie_Left);
            return;
        }
        case SUCKS_IN:
            return combat.removePiece(cell);
    }
}

void bigRoadMonsterAttack(pCombat& combat) {
    combat.SWMonster->currSWMstep = combat.step;
    const Level::RoadBoss& rule = bossRule(combat);
    BossAttacked attack{rule.type};
    for (Cells pieces = combat.where(isPlainColour); pieces && int(attack.cells.size()) < rule.count;)
        strike(combat, attack.cells.emplace_back(combat.dice.take(pieces)), rule.type);
    combat.tell(std::move(attack));
}

void buryRoadBoss(pCombat& combat) {
    const int coins = bossRule(combat).coin;
    const BossDied death{combat.SWMonster->level * BOSS_SCORE, coins,
                         pveRecorElementZ(combat, pType_Barrier_CNFill, coins)};
    addScore(combat, death.score);
    combat.SWMonster.reset();
    combat.tell(death);
    combat.tell(BOSS_BEATEN);
    createBigRoadMonster(combat);
    combat.tell(BossAppeared{});
    checkRewardCoins(combat);
    replaceLine(combat, minCount(combat));
}

}  // namespace

void initRoadMonster(pCombat& combat) {
    if (combat.level->roadInfo.roads.empty()) return;
    combat.roadLength = combat.level->roadInfo.initCount;
    createBigRoadMonster(combat);
    if (combat.script && combat.script->easyRoad) combat.SWMonster->blood = 1;
}

void checkRewardCoins(pCombat& combat) {
    if (combat.level->roadInfo.roads.empty() || combat.needAddRewardCoin) return;
    if (combat.script && combat.script->easyRoad && combat.stepsLeft() == COIN_STEPS_LEFT + 1 &&
        combat.PVEScore < COIN_THRESHOLD)
        combat.tell(ScoreToppedUp{COIN_THRESHOLD - std::exchange(combat.PVEScore, COIN_THRESHOLD)});
    if (combat.PVEScore < COIN_THRESHOLD || combat.stepsLeft() < COIN_STEPS_LEFT) return;
    combat.needAddRewardCoin = true;
    combat.tell(COINS_EARNED);
}

Next processRoadMonster(pCombat& combat) {
    march(combat);
    if (combat.roadLength == combat.level->roadInfo.totalCount()) {
        // After the last move, a relive would leave the player no move to go on with. So the level ends.
        if (combat.usedAllSteps()) {
            combat.PassCondition = true;
            return Next::HandOn;
        }
        combat.outcome = Outcome::RoadFull;
        return Next::Stop;
    }
    if (!combat.SWMonster->blood) buryRoadBoss(combat);
    else if (combat.step - combat.SWMonster->currSWMstep >= bossRule(combat).cd) bigRoadMonsterAttack(combat);
    if (settle(combat) == Next::Restart) return Next::Restart;
    combat.tell(ROAD_MARCHED);
    combat.move.elementRoadMonstersFlag = false;
    return Next::HandOn;
}

// The player goes on after a full road: the half of the line that is nearest to the entrance is removed. The line
// doesn't grow again before the next move.
void ReliveOnce(pCombat& combat) {
    combat.tell(shiftLine(combat, -combat.roadLength / 2));
    combat.lineRests = true;
}

}  // namespace puzzle
