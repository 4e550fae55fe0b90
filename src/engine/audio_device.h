// What the desktop does to the game's sound: it may take the device away, or minimise the window. Playing is in
// audio.h.
#pragma once

// Opens the sound device again after it was lost, as when the desktop's sound server restarts. The music goes on where
// it was. While there is no device, the game tries again every second.
void reopenAudio();

// Silences music and effects while the window is minimised. Afterwards the music goes on, unless it is paused.
void muteAudio(bool muted);
