// Music and effects by file name. Without a sound device, or in a game without a window, all of it is silent but
// answers the same.
//
// The files stand in `assets/sounds`, or the build makes them there. A name's ending says nothing about its format:
// "QV_Title1.mp3" may be QV_Title1.ogg.
#pragma once

void openAudio();  // from here on it can be heard
void closeAudio();

void playMusic(const std::string& file, bool loop = true);  // fades over; the piece that plays already goes on
void pauseMusic();
void resumeMusic();
std::string currentMusic();  // "" for none

bool playEffect(const std::string& file, bool loop = false);  // false for a missing file
void setEffectVolume(double part);
