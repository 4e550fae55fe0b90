// The small effects of which the board's animations are made. Each removes itself.
#pragma once

#include "puzzle/view/board_view.h"

namespace puzzle {

constexpr double FLIGHT_SECONDS = .4;
constexpr double COLLECTION_SECONDS = .7;  // at most, from where a target is cleared to its counter

NodePtr addPicture(BoardView& view, const std::string& picture, Vec2 place);  // stays until it is removed
void burst(BoardView& view, Cell cell, int value = 0);                        // shards in the colour of that piece
void shockRing(BoardView& view, Vec2 middle, double radius);
void sweepLine(BoardView& view, Cell from, bool vertical);
void beam(BoardView& view, Vec2 from, Vec2 to, double seconds);
void flash(BoardView& view);
void quake(BoardView& view, double strength);
// A picture flies in a bow, and is gone when it lands.
void hurl(BoardView& view, const std::string& picture, Vec2 from, Vec2 to, double seconds,
          std::function<void()> landed = {});
void vanish(const TokenPtr& token);  // none is fine

void pveElementScoreUpLoadAnimate(BoardView& view, int points, Cell cell);
// Flies to the counter of a target, if there is one.
void elementCollectionS(BoardView& view, const Look& look, Vec2 from, int target);

}  // namespace puzzle
