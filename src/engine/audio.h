// Music and effects by file name. Without a sound device, or in a headless game, all of it is silent but answers the same.
#pragma once

void playMusic(const std::string& file, bool loop = true);  // the piece that plays already goes on
void stopMusic();
void pauseMusic();
void resumeMusic();
std::string currentMusic();
void setMusicVolume(double part);
int playEffect(const std::string& file, bool loop = false);
void stopEffect(int id);
void stopEffects();
void setEffectVolume(double part);
double effectVolume();
double soundSeconds(const std::string& file);  // its length; 0 for a missing one
