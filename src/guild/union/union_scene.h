// The way into the unions: the home of the player's own, a courtyard whose buildings open what it offers, or the list
// of those he may join.
#pragma once

void unionScene_init(bool isShowDonation = false);
