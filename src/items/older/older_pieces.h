// The town's equipment on the client: whether a piece can be improved, how it is shown, and the forge's requests.
// Pieces are given by their record's id. Unknown pieces give false, 0 or an empty record.
#pragma once

#include "engine/widgets.h"
#include "items/older/piece_rules.h"
#include "items/older/suit_steps.h"
#include "runtime/slot.h"

struct CardRecord;

const ItemRecord& olderPiece(int64_t piece);
inline int getItemStar(int64_t piece) { return starOfPiece(olderPiece(piece)); }
SuitLevels suitLevelsOf(const CardRecord& hero);

// Whether the piece is below the highest level of its quality, or at that level.
enum ItemMode { ITEM_LEVEL_MODE = 1, ITEM_QUALITY_MODE };
ItemMode getItemMode(int64_t piece);

// Returns the hero whose weapon the town's lesson about quality improves; null if the player doesn't have that hero, or
// if the weapon was improved already. No piece counts as ready for a star before the lesson.
const CardRecord* untaughtPupil();

bool getItemIsCanLvUp(int64_t piece);
bool getItemIsCanLvUpToMax(int64_t piece);
bool getItemIsCanQualityUp(int64_t piece);
bool getItemIsCanStarUp(int64_t piece);
bool getItemIsCanSuitLvUp(int64_t piece, int64_t heroLevel, int64_t hero);

// The locks of extra attributes are stored on the device.
OpenExtras openExtrasOf(int64_t piece);
void setExtraOpen(int64_t piece, int number, bool open);

// ---- How pieces of equipment are shown

void showOlderPiece(Plate& plate, const ItemRecord& piece);
void writePieceName(Label& label, const ItemRecord& piece);  // writes the name in a colour for light ground
std::string getItemSuitLvStr(int64_t level);
// The text for an extra attribute, such as "攻击+120".
std::string getExtraAttributeLabel(int64_t extra);

// ---- Requests of the forge, and the callbacks for their answers, which are called for successes and refusals

void LvUp(int64_t piece);
void LvUpToMax(int64_t piece);
void QualityUp(int64_t piece);
void StarUp(int64_t piece);
void SuitLvUp(int64_t piece, int64_t hero, int suitStep);
void Wash(int64_t piece, int washes, const OpenExtras& open);
void SaveWashResult(int64_t piece, int row);  // keeps one row of washing results; -1 deletes all rows

inline Slot<int64_t, Value> handleLvUp, handleLvUpToMax, handleQualityUp, handleStarUp, handleSuitLvUp, handleWash,
    handleSaveWashResult;

void loadOlderPieces();
