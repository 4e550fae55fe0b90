// Plays music and effects by file name. Without a sound device or a window the functions return the same results, but
// nothing is heard.
// The files stand in `assets/sounds`, or the build makes them. A name's extension doesn't tell the format:
// "QV_Title1.mp3" may be stored as QV_Title1.ogg.
#pragma once

// Opens the sound device. While there is none, the game tries again after a second, and then more and more rarely.
void openAudio();
void closeAudio();

// Plays a piece of music and fades out the previous one. Does nothing if this piece already plays.
void playMusic(const std::string& file, bool loop = true);
void pauseMusic();
void resumeMusic();
std::string currentMusic();  // the file of the current music; "" for none

bool playEffect(const std::string& file, bool loop = false);  // returns false if the file is missing
void setEffectVolume(double part);
