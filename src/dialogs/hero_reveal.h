// Shows a hero who has joined the player.
#pragma once

#include "engine/node.h"

// Called after a purchase in the hero shop. A hero that the player didn't have is presented with an animation. After
// that the hero's details open; `list` and `index` are the list and the position that the player can leaf through.
void showCardGetInRecruitShop(const NodePtr& parent, bool isNew, int64_t uuid, int list, int index,
                              std::function<void()> done = {});
// Called if a hero is the only reward of a draw or claim. The hero is always presented, with a badge that says whether
// the hero is new.
void showCardGetInHonorShop(const NodePtr& parent, bool isNew, int64_t uuid, int list, int index,
                            std::function<void()> done = {});

// Celebrates a new hero over the whole screen, with the fates that the hero fulfils. `fragments` is set if the player
// had the hero already and got fragments instead. If `skip` is given, a button closes the celebration and calls `skip`.
void ShowGettingNewCard(int64_t dataId, int64_t fragments = 0, std::function<void()> closed = {},
                        std::function<void()> skip = {});
std::string useOfCopies();  // describes what further copies of a hero are used for
// Celebrates several new heroes one after another. `then` is called after the last one, or after a tap on the button
// that skips the rest.
void celebrateInTurn(std::vector<int64_t> heroes, const std::function<void()>& then);
