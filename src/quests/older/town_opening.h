// Guides a new player when the town opens: plays the opening story, or points to the next lesson.
#pragma once

// Plays the opening story for players who haven't won a stage yet. The view moves down to the dungeons and up again,
// players without a name choose one, and the first fight of the campaign follows. Leaving the town ends the story.
void playTownOpening();
// Points to the campaign after a login. A login interrupts a lesson, and the chapter map starts it again. The player
// may also do something else first.
void showWayToLessons();
