#include "app/game.h"

#include <SDL.h>

#include <random>

#include "app/loader.h"
#include "app/save_notice.h"
#include "dialogs/feedback.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "engine/fault.h"
#include "engine/game_name.h"
#include "engine/painter.h"
#include "engine/tap_filter.h"
#include "host/clock.h"
#include "host/data_folder.h"
#include "host/desktop.h"
#include "host/device.h"
#include "host/http.h"
#include "host/main_thread.h"
#include "host/notifications.h"
#include "host/settings.h"
#include "host/updater.h"
#include "host/upload.h"
#include "login/launcher.h"
#include "login/reconnect.h"
#include "login/version_check.h"
#include "net/connection.h"
#include "net/player.h"
#include "profile/basic_info.h"
#include "runtime/chance.h"
#include "runtime/declared.h"
#include "runtime/device_id.h"
#include "runtime/settings_files.h"
#include "runtime/shown_id.h"
#include "runtime/user_default.h"
#include "server/server.h"
#include "server/version_check.h"

namespace {
constexpr double FRAME = 1.0 / 60;
// Length of a frame while the window is hidden; with longer frames, fights at double speed would lose time.
constexpr double HIDDEN_FRAME = 2 * FRAME;
constexpr double LONGEST_FRAME = 0.25;  // longest frame; after a pause of the device the game continues where it was
constexpr double ASLEEP = 5;            // a gap of more than this many seconds means that the device was asleep

// Asks a server whether its new players play the match-3 mode. Returns `otherwise` if the server doesn't say. Waits for
// the answer, because the folder of the save depends on it.
bool playsPuzzle(const std::string& server, bool otherwise) {
    constexpr double PATIENCE = 5;  // seconds to wait for the server's answer
    httpSend({.url = server + VERSION_CHECK_PATH, .seconds = PATIENCE, .most = 1 << 20, .trusted = true},
             [&](const HttpAnswer& answer) {
                 const Value told = answer.ok() ? Value::parse(answer.body, nullptr, false) : Value();
                 if (const Value& mode = field(told, "puzzle"); !mode.is_null()) otherwise = flag(mode);
             });
    finishBackgroundWork();
    return otherwise;
}
}  // namespace

Game::Game(GameOptions given) : options(std::move(given)) {
    if (options.data.empty()) options.data = dataFolder();
    begin();
}

Game::~Game() { end(); }

void Game::reopen(double later) {
    options.time = hostClock.now() + later;
    end();
    begin();
}

void Game::reopenAs(bool puzzle) {
    options.puzzle = puzzle;
    reopen(0);
}

void Game::begin() {
    if (!options.server.empty()) options.puzzle = playsPuzzle(options.server, options.puzzle);
    setDataFolder(options.puzzle ? options.data + "/puzzle" : options.data);
    moveServersSettings();
    onDesktop = options.window;
    exitWanted = false;
    if (options.ownTime) hostClock.set(options.time ? options.time : std::floor(hostClock.now()));
    untrapped = std::exchange(onException, errorTrap);
    director().onHide = OnEnterBackground;
    director().onShow = OnEnterForeground;
    dearPurse = [] { return g_client.player ? GetBasicInfo().unit.Gold : 0; };
    onLuaException = [this](const std::string& message) { errors.push_back(message); };
    director().frameSize = options.pixels;
    if (options.window) {
        // A tour's window keeps its size, so that its pictures are the same on every desktop.
        if (!Screen::open(true, options.pixels, gameName(), !options.ownTime))
            throw std::runtime_error("there is no desktop for its window");
        openAudio();
    }
    // Tours, which are scripts that play the game, always use the same random numbers. Players don't.
    uint64_t seed = options.ownTime ? 1 : std::random_device()();
    clientChance.seed(uint32_t(seed));
    try {
        server = std::make_unique<Server>(
            ServerConfig{.world = dataPath("world.db"), .seed = seed, .puzzle = options.puzzle});
    } catch (const WorldFault& fault) {
        std::fprintf(stderr, "The game can't start: %s\n", fault.what());
        return showWhyNoStart(fault.trouble);
    }
    const bool recovered =
        recoverDeviceId([this](const std::string& id) { return server->knowsDevice(id); }, server->onlyGuest());
    server->noteDevice(device().id);
    lastSaveNotice = 0;
    if (!server->start()) throw std::runtime_error("the game's server can't listen");
    versionService = text(settings().get("VersionService"), server->web.url());
    worldIsOurs = options.server.empty();
    savesPuzzle = options.puzzle;
    if (!worldIsOurs) versionService = options.server;
    UpLoadUrl =
        text(settings().get("ReportService"), server->web.url()) + (device().debug ? DEBUG_REPORT_PATH : REPORT_PATH);
    playsElsewhere = versionService != server->web.url();
    useUpdatesOf(playsElsewhere ? "" : OWN_WORLD);
    login_EnterGame();
    if (recovered) tellOfRecoveredDevice();
}

void Game::end() {
    director().run(make<Node>());
    director().overlay()->removeChildren();
    DisconnectServer();
    proveMessagesWith("");
    server.reset();
    httpCancelAll();
    finishBackgroundWork();
    // Resets the game's global data, because tests start several games in one process.
    Init_G_NeedInitTable();
    cancelNotifications();
    forgetUUIDChange();
    LuaUserDefault.resetPath();
    showIdTo("");
    LuaExecError = false;
    flushSettings();
    Screen::close();
    closeAudio();  // last, because it waits for the desktop's sound server, which may hang
    hostClock.release();
    onException = untrapped;
    onLuaException = nullptr;
}

void Game::frame(double seconds) {
    if (options.ownTime) {
        hostClock.advance(seconds);
        finishBackgroundWork();
    }
    runPosted();
    if (server) stepServer();
    NetCacheLoop();
    if (std::abs(hostClock.now() - lastSecond) >= 1) {
        lastSecond = hostClock.now();
        showDueNotifications();
    }
    director().frame(seconds);
    if (options.window && options.ownTime) show();
}

// Tells the player about problems with the saved game. The notice is repeated only after a while, not with each
// request.
void Game::stepServer() {
    constexpr double PAUSE = 30;
    server->step();
    const auto trouble = server->takeTrouble();
    if (!trouble || std::abs(hostClock.now() - lastSaveNotice) < PAUSE) return;
    lastSaveNotice = hostClock.now();
    showSaveNotice(*trouble);
}

// Draws the game in a window while a script (a tour) plays it. `speed` is the number of frames that pass for each one
// drawn.
void Game::show() {
    secondsToDraw += 1 / std::max(speed, .01);
    if (secondsToDraw < 1) return;
    for (; secondsToDraw >= 1; --secondsToDraw) {
        if (!Screen::events()) exitWanted = true;
        Screen::draw();
    }
}

void Game::play(bool once) {
    double last = hostClock.now();
    for (double due = last; Screen::events() && !exitWanted;) {
        double now = hostClock.now();
        if (now - last > ASLEEP) deviceHasSlept(int64_t(now - last));
        if (last - now > ASLEEP) clockHasChanged();
        frame(std::clamp(now - last, 0.0, LONGEST_FRAME));
        last = now;
        const bool hidden = Screen::hidden();
        if (!hidden && Screen::draw()) last = hostClock.now();  // the time of a new scene begins when it is first drawn
        if (once) return;
        // Waits for the next frame. The time counts from when this frame was due, so that there is no extra wait if the
        // screen itself limits the frames. The clamp is needed if the device's clock is changed.
        const double length = hidden ? HIDDEN_FRAME : FRAME;
        now = hostClock.now();
        due = std::clamp(due + length, now, now + length);
        Screen::rest(due - now);
    }
}
