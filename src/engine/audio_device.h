// Keeps the game's sound in step with the desktop, which may take the sound device away or minimise the window. audio.h
// plays the sounds.
#pragma once

// Opens the sound device again after it was lost, for example when the desktop's sound server restarts. The music
// continues where it was.
void reopenAudio();

// Mutes music and effects while the window is minimised. Afterwards the music continues, unless it was paused.
void muteAudio(bool muted);
