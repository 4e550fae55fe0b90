// Where the level screen and the map meet: how a level is entered, what it leaves behind, and where it leads.
#pragma once

#include "host/value.h"
#include "puzzle/rules/board.h"
#include "runtime/declared.h"

namespace puzzle {

// The level that is played, or was last. All below `wayPoint` is up to date when the level ends.
struct LevelRun {
    int64_t wayPoint = 0;
    int64_t PVEScore = 0;             // 0 after a loss
    int honor = 0;                    // its stars
    int preHonor = -1;                // the stars held before this play; −1 for a level that was never won
    std::vector<Target> pCRecords;    // none on a score level
    int costStep = 0, lastStep = 0;   // moves made and left
    int64_t costTime = 0;             // seconds played
    std::map<int64_t, int> itemCost;  // uses, by booster item
    bool gameEnd = false;
    bool gameFail = false;  // the entry popup was opened from the result: closing it leads to the map

    Value record() const;  // as `levelInfoWriteIntoFile` and the upload take it
};
inline Declared<LevelRun> PGameData;

// ---- The level screen (level/)

// Switches to the level's scene, also from a running level. `tools` are the items of the props that were paid for.
void gui17_Init(int64_t wayPoint, const std::vector<int64_t>& tools = {});
// The entry popup over a paused level has closed: its clock goes on. Does nothing without a level.
void pveReOpenTimeType();
// Ends the running level, once: fills `PGameData`, counts the play, the streak and the failure, and uploads.
void PgameEnd(bool won);

// ---- What the level screen calls (map/, windows/)

// Sends `PGameData`, of an activity too, and calls back once, after the answer.
void uploadPuzzleLevel(std::function<void()> answered);
void showLevelResult(bool won);           // over the level
void popUpGateWayView(int64_t wayPoint);  // the entry popup, over the running scene
void leadToLevel(int64_t wayPoint);       // the same, but on the way there first the gate or level that is next
void returnToMap();
// Too few diamonds: the store, with the pack of `amount`. After a top-up it buys `item`, if one is named.
void offerDiamonds(int64_t amount, int64_t item = 0, int64_t price = 0);
std::string priceOfBooster(int64_t item, bool discounted);  // in real money
// Starts the payment for one booster; `paid` is told whether it is now in the bag.
void payForBooster(int64_t item, bool discounted, std::function<void(bool)> paid);
void gui04_2Init();  // the super gift
void showBuyPowerMagicSuc();

}  // namespace puzzle
