#include "engine/audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <filesystem>

#include "engine/director.h"
#include "engine/fault.h"
#include "engine/files.h"

namespace {
constexpr int CHANNELS = 32;
constexpr int FADE_MS = 400;
constexpr uint64_t SAME_SOUND_MS = 40;  // the same effect twice within this time would only be louder

bool heard = false;
double effectPart = 1;

struct Music {
    std::string file;  // that plays or is about to
    bool loop = true;
    bool next = false;  // waits for the former piece to fade out
    Mix_Music* playing = nullptr;
} music;

std::map<std::string, Mix_Chunk*> effects;
std::map<std::string, uint64_t> startedAt;

// None for a file that is missing, which is reported.
std::optional<std::string> pathOf(const std::string& file) {
    std::string stem = file.substr(0, file.rfind('.'));
    for (const char* ending : {".ogg", ".wav", ".flac", ".mp3"}) {
        std::string path = assetPath("sounds/" + stem + ending);
        if (std::filesystem::exists(path)) return path;
    }
    reportFault(file, "there is no such sound");
    return {};
}

int volume(double part) { return int(std::lround(std::clamp(part, 0., 1.) * MIX_MAX_VOLUME)); }

void freeMusic() {
    if (music.playing) Mix_FreeMusic(std::exchange(music.playing, nullptr));
}

void startMusic() {
    music.next = false;
    freeMusic();
    auto path = pathOf(music.file);
    if (!path || !heard) return;
    music.playing = Mix_LoadMUS(path->c_str());
    if (!music.playing) return reportFault(music.file, Mix_GetError());
    Mix_VolumeMusic(MIX_MAX_VOLUME);
    Mix_FadeInMusic(music.playing, music.loop ? -1 : 1, FADE_MS);
}

void startWaitingMusic() {
    if (music.next && !(heard && Mix_PlayingMusic())) startMusic();
}
}  // namespace

void openAudio() {
    if (heard || SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return;
    if (SDL_GetNumAudioDevices(false) == 0) return SDL_QuitSubSystem(SDL_INIT_AUDIO);
    if (Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) != 0) return SDL_QuitSubSystem(SDL_INIT_AUDIO);
    Mix_AllocateChannels(CHANNELS);
    heard = true;
}

void closeAudio() {
    music = {.playing = music.playing};
    if (!heard) return;
    Mix_HaltChannel(-1);
    Mix_HaltMusic();
    freeMusic();
    for (auto& [file, chunk] : effects) Mix_FreeChunk(chunk);
    effects.clear();
    heard = false;
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void playMusic(const std::string& file, bool loop) {
    static const TimerId timer = director().every(.05, startWaitingMusic);
    (void)timer;
    if (file == music.file) return;
    music.file = file;
    music.loop = loop;
    music.next = true;
    if (heard && Mix_PlayingMusic()) Mix_FadeOutMusic(FADE_MS);
    else startMusic();
}

void stopMusic() {
    music.file.clear();
    music.next = false;
    if (heard) Mix_FadeOutMusic(FADE_MS);
}

void pauseMusic() {
    if (heard) Mix_PauseMusic();
}
void resumeMusic() {
    if (heard) Mix_ResumeMusic();
}
std::string currentMusic() { return music.file; }

bool playEffect(const std::string& file, bool loop) {
    auto path = pathOf(file);
    if (!path) return false;
    if (!heard || effectPart <= 0) return true;
    uint64_t now = SDL_GetTicks64(), &started = startedAt[file];
    if (started && !loop && now - started < SAME_SOUND_MS) return true;
    started = now;

    auto& chunk = effects[file];
    if (!chunk) chunk = Mix_LoadWAV(path->c_str());
    if (!chunk) return reportFault(file, Mix_GetError()), false;
    const int channel = Mix_PlayChannel(-1, chunk, loop ? -1 : 0);
    if (channel >= 0) Mix_Volume(channel, volume(effectPart));  // else too many play already
    return true;
}

void setEffectVolume(double part) {
    effectPart = part;
    if (heard) Mix_Volume(-1, volume(part));
}
