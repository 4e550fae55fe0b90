// How the town receives a player of the older lessons.
#pragma once

// The story for whoever has won nothing yet. It looks down into the dungeons and up again, asks his name if he has
// none, and ends in the campaign's first fight. Leaving the town breaks it off.
void playTownOpening();
// A login ends whatever led the player, and the chapter map begins it again. He may also do something else first.
void showWayToLessons();
