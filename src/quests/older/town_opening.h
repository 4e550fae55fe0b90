// The story with which the town receives a player of the older lessons who has won nothing yet.
#pragma once

// It looks down into the dungeons and up again, asks his name if he has none, and ends in the campaign's first fight.
// Leaving the town breaks it off.
void playTownOpening();
