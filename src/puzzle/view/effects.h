// The small effects of which the board's animations are made. Each removes itself when it ends.
#pragma once

#include "puzzle/view/board_view.h"

namespace puzzle {

constexpr double FLIGHT_SECONDS = .4;
constexpr double COLLECTION_SECONDS = .7;  // the longest way of a cleared target to its counter

// Adds a picture, which stays until it is removed.
NodePtr addPicture(BoardView& view, const std::string& picture, Vec2 place);
void burst(BoardView& view, Cell cell, int value = 0);  // lets shards fly, in the colour of the piece `value`
void shockRing(BoardView& view, Vec2 middle, double radius);
void sweepLine(BoardView& view, Cell from, bool vertical);
void beam(BoardView& view, Vec2 from, Vec2 to, double seconds);
void flash(BoardView& view);
void quake(BoardView& view, double strength);
// A picture flies in a bow, and disappears when it lands.
void hurl(BoardView& view, const std::string& picture, Vec2 from, Vec2 to, double seconds,
          std::function<void()> landed = {});
void vanish(const TokenPtr& token);  // lets a piece's picture disappear; `token` may be null

void pveElementScoreUpLoadAnimate(BoardView& view, int points, Cell cell);
// Lets a picture fly to a target's counter. Does nothing for `NO_TARGET`.
void elementCollectionS(BoardView& view, const Look& look, Vec2 from, int target);

}  // namespace puzzle
