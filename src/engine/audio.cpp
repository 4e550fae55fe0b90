#include "engine/audio.h"
#include "engine/audio_device.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <filesystem>

#include "engine/director.h"
#include "engine/fault.h"
#include "engine/files.h"

namespace {
constexpr int CHANNELS = 32;
constexpr int FADE_MS = 400;
// An effect that starts again within this time is skipped: it would only sound louder.
constexpr uint64_t SAME_SOUND_MS = 70;

bool heard = false;
bool muted = false;
double effectPart = 1;

struct Music {
    std::string file;  // the file of the music that plays or will play next
    bool loop = true;
    bool next = false;    // the music waits until the previous piece has faded out
    bool paused = false;  // true while music is paused; the next piece of music then doesn't start either
    Mix_Music* playing = nullptr;
} music;

struct Effect {
    std::vector<Mix_Chunk*> takes;
    size_t next = 0;
};
std::map<std::string, Effect> effects;
std::map<std::string, double> leftAt;  // where to resume each piece of music, in seconds
std::map<std::string, uint64_t> startedAt;
TimerId reopening = 0;  // the timer until the next attempt to open the sound device
// The seconds until that attempt. They grow with each attempt, because each may hold up the game for a tenth of a
// second.
constexpr double FIRST_WAIT = 1;
double untilRetry = FIRST_WAIT;

// The path of a sound; none if the file is missing, which is reported.
std::optional<std::string> pathOf(const std::string& file) {
    std::string stem = file.substr(0, file.rfind('.'));
    for (const char* ending : {".ogg", ".wav", ".flac", ".mp3"}) {
        std::string path = assetPath("sounds/" + stem + ending);
        if (std::filesystem::exists(path)) return path;
    }
    reportFault(file, "there is no such sound");
    return {};
}

// A copy of the sound that is played faster (`pitch` above 1) or slower, which makes it higher or lower.
Mix_Chunk* atPitch(const Mix_Chunk& chunk, double pitch) {
    const auto* from = reinterpret_cast<const int16_t*>(chunk.abuf);
    const size_t frames = chunk.alen / 4, count = size_t(double(frames - 1) / pitch);
    auto* to = static_cast<int16_t*>(SDL_malloc(count * 4));
    for (size_t i = 0; i < count * 2; ++i) {
        const double place = double(i / 2) * pitch, part = place - std::floor(place);
        const size_t at = size_t(place) * 2 + i % 2;
        to[i] = int16_t(std::lround(from[at] * (1 - part) + from[at + 2] * part));
    }
    Mix_Chunk* made = Mix_QuickLoad_RAW(reinterpret_cast<Uint8*>(to), Uint32(count * 4));
    made->allocated = 1;  // tells the sound library to free the sound's samples together with the sound
    return made;
}

// Loads an effect. The sounds of fights, which repeat hundreds of times an hour, also get copies of slightly different
// pitch. Other effects keep their pitch, because they are in tune with the music.
void loadTakes(const std::string& file, const std::string& path, Effect& effect) {
    Mix_Chunk* chunk = Mix_LoadWAV(path.c_str());
    if (!chunk) return;
    effect.takes = {chunk};
    if (!file.starts_with("QV_") || chunk->alen < 8) return;
    for (double pitch : {.95, 1.03, .98, 1.06}) effect.takes.push_back(atPitch(*chunk, pitch));
}

int volume(double part) { return int(std::lround(std::clamp(part, 0., 1.) * MIX_MAX_VOLUME)); }

void noteWhereMusicIs() {
    if (heard && music.playing && !music.next) leftAt[music.file] = std::max(Mix_GetMusicPosition(music.playing), 0.);
}

void pauseOrResume() {
    if (!heard) return;
    if (muted || music.paused) Mix_PauseMusic();
    else Mix_ResumeMusic();
}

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
    // Music that starts from its beginning doesn't fade in, so its first note stays clear. Music that resumes in the
    // middle fades in.
    const double from = music.loop ? leftAt[music.file] : 0;
    Mix_FadeInMusicPos(music.playing, music.loop ? -1 : 1, from > 0 ? FADE_MS : 0, from);
    pauseOrResume();
}

void startWaitingMusic() {
    if (music.next && !(heard && Mix_PlayingMusic())) startMusic();
}

bool openDevice() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    heard = SDL_GetNumAudioDevices(false) > 0 && Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) == 0;
    if (heard) Mix_AllocateChannels(CHANNELS);
    else SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return heard;
}

void closeDevice() {
    if (!heard) return;
    Mix_HaltChannel(-1);
    Mix_HaltMusic();
    freeMusic();
    for (auto& [file, effect] : effects)
        for (Mix_Chunk* take : effect.takes) Mix_FreeChunk(take);
    effects.clear();
    heard = false;
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}
}  // namespace

void openAudio() {
    constexpr double LONGEST_WAIT = 30;
    director().cancel(reopening);
    if (heard) return;
    if (openDevice()) {
        untilRetry = FIRST_WAIT;
        if (music.loop && !music.file.empty()) startMusic();
    } else {
        reopening = director().after(untilRetry, openAudio);
        untilRetry = std::min(2 * untilRetry, LONGEST_WAIT);
    }
}

void closeAudio() {
    director().cancel(reopening);
    music = {.playing = music.playing};
    muted = false;
    closeDevice();
}

void reopenAudio() {
    if (heard) {
        // Without this hint SDL would switch to another driver while the sound server restarts, and block the device
        // for the server and all other programs.
        SDL_SetHint(SDL_HINT_AUDIODRIVER, SDL_GetCurrentAudioDriver());
        noteWhereMusicIs();
        closeDevice();
    }
    openAudio();
}

void muteAudio(bool mute) {
    muted = mute;
    if (heard && muted) Mix_HaltChannel(-1);
    pauseOrResume();
}

void playMusic(const std::string& file, bool loop) {
    static const TimerId timer = director().every(.05, startWaitingMusic);
    (void)timer;
    if (file == music.file) return;
    noteWhereMusicIs();
    music.file = file;
    music.loop = loop;
    music.next = true;
    if (heard && Mix_PlayingMusic()) Mix_FadeOutMusic(FADE_MS);
    else startMusic();
}

void pauseMusic() {
    music.paused = true;
    pauseOrResume();
}
void resumeMusic() {
    music.paused = false;
    pauseOrResume();
}
std::string currentMusic() { return music.file; }

bool playEffect(const std::string& file, bool loop) {
    auto path = pathOf(file);
    if (!path) return false;
    if (!heard || muted || effectPart <= 0) return true;
    uint64_t now = SDL_GetTicks64(), &started = startedAt[file];
    if (started && !loop && now - started < SAME_SOUND_MS) return true;
    started = now;

    Effect& effect = effects[file];
    if (effect.takes.empty()) loadTakes(file, *path, effect);
    if (effect.takes.empty()) return reportFault(file, Mix_GetError()), false;
    effect.next = (effect.next + 1) % effect.takes.size();
    const int channel = Mix_PlayChannel(-1, effect.takes[effect.next], loop ? -1 : 0);
    if (channel >= 0) Mix_Volume(channel, volume(effectPart));  // there is no channel if too many effects are playing
    return true;
}

void setEffectVolume(double part) {
    effectPart = part;
    if (heard) Mix_Volume(-1, volume(part));
}
