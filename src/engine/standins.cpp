// Plain answers in the place of effects and sounds until those are there.
#include "engine/audio.h"
#include "engine/effects.h"

int playEffect(const std::string&, bool) { return 0; }
void pauseMusic() {}
void resumeMusic() {}
void playMusic(const std::string&, bool) {}
void setEffectVolume(double) {}
Particles::Particles(const std::string&) {}
void Particles::draw(Painter&) {}
void Particles::tick(double) {}
TileMap::TileMap(const std::string&) {}
void TileMap::draw(Painter&) {}
