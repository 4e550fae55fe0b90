#include "dialogs/sound_switches.h"

#include "engine/audio.h"
#include "profile/basic_info.h"
#include "runtime/user_default.h"
#include "ui/scene.h"

static void flip(const char* key, bool on) {
    LuaUserDefault.setBoolForKey(key, !on);
    LuaUserDefault.flush();
}

void flipMusic() {
    flip("isMusicOn", GetIsMusicOn());
    if (!GetIsMusicOn()) return pauseMusic();
    if (g_CurrMusicFileName.empty()) g_CurrMusicFileName = "QV_BgmCity1.mp3";
    playMusic(g_CurrMusicFileName);
    resumeMusic();
}

void flipEffects() {
    flip("isEffectOn", GetIsEffectOn());
    setEffectVolume(GetIsEffectOn() ? 1 : 0);
}

void flipEnergyNotice() {
    flip("isEnergyOn", GetIsEnergyOn());
    GetBasicInfo().refreshStaminaAlarmNotify();
}
