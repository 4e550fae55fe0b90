// Shared by the level screen and the map of the match-3 mode: the result of a level, and the functions by which each
// opens the other.
#pragma once

#include "host/value.h"
#include "puzzle/rules/board.h"
#include "runtime/declared.h"

namespace puzzle {

// The level that is being played, or was played last. All fields below `wayPoint` are filled in when the level ends.
struct LevelRun {
    int64_t wayPoint = 0;
    int64_t PVEScore = 0;             // the score; 0 after a loss
    int honor = 0;                    // the stars won
    int preHonor = -1;                // the stars held before this play; −1 for a level that was never won
    std::vector<Target> pCRecords;    // the targets with their counts; none on a score level
    int costStep = 0, lastStep = 0;   // moves made and left
    int64_t costTime = 0;             // the seconds for which the level was played
    std::map<int64_t, int> itemCost;  // how often each booster was used, by its item
    bool gameEnd = false;
    bool gameFail = false;  // the entry popup was opened from the result's window, so closing it leads to the map

    Value record() const;  // the result in the form that `levelInfoWriteIntoFile` and the upload expect
};
inline Declared<LevelRun> PGameData;

// ---- Functions of the level screen (level/)

// Opens a level's scene, also from within a running level. `tools` are the ids of the items that the player starts
// with.
void gui17_Init(int64_t wayPoint, const std::vector<int64_t>& tools = {});
// Lets the clock of a paused level go on, after the entry popup over it has closed. Does nothing without a level.
void pveReOpenTimeType();
// Ends the running level: fills `PGameData`, counts the play, the wins in a row and the losses, and uploads the result.
// A second call does nothing.
void PgameEnd(bool won);

// ---- Functions of the map and its windows (map/, windows/) that the level screen calls

// Uploads `PGameData`, and calls `answered` once the server has answered.
void uploadPuzzleLevel(std::function<void()> answered);
void showLevelResult(bool won);           // opens the result's window over the level
void popUpGateWayView(int64_t wayPoint);  // opens a level's entry popup over the running scene
void leadToLevel(int64_t wayPoint);  // opens a level's entry popup, or leads to the gate or level that must come first
void returnToMap();
// Offers a pack of `amount` diamonds to a player who has too few. If `item` is given, buys that item afterwards.
void offerDiamonds(int64_t amount, int64_t item = 0, int64_t price = 0);
std::string priceOfBooster(int64_t item, bool discounted);  // a booster's price in real money
// Starts the payment for a booster. `paid` is called with true once the booster is in the bag, or with false.
void payForBooster(int64_t item, bool discounted, std::function<void(bool)> paid);
void gui04_2Init();  // opens the offer of the gift pack SUPER_GIFT
void showBuyPowerMagicSuc();

}  // namespace puzzle
