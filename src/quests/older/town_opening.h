// The story with which the town receives a new player.
#pragma once

// Plays the opening story for players who haven't won a stage yet. The view moves down to the dungeons and up again,
// players without a name choose one, and the first fight of the campaign follows. Leaving the town ends the story.
void playTownOpening();
