// The whole game in one object: data folder, local server, start-up and frames, with a window or without.
#pragma once

#include "engine/geometry.h"

class Server;

struct GameOptions {
    bool window = false;
    std::string data;     // its data folder; the player's usual one if empty
    std::string server;   // where another server answers the version check; the game's own if empty
    bool ownTime = true;  // time moves only by the frames' length; otherwise it is the device's
    double time = 0;      // when the own time begins; the device's time if 0
    Size pixels{640, 960};
    // The match-3 mode, which has a folder of its own inside the data folder. Another server decides this by itself.
    bool puzzle = false;
};

class Game {
public:
    explicit Game(GameOptions options);
    ~Game();
    Game(const Game&) = delete;

    // One frame that takes `seconds`: what has arrived, then the server's turn, then the scene. Draws nothing by
    // itself.
    void frame(double seconds);
    // Runs in the window until the player leaves, or shows one frame only.
    void play(bool once = false);

    // Closes the game and opens it again so many seconds later.
    void reopen(double later);
    // The same at once, as the match-3 mode or as the card game.
    void reopenAs(bool puzzle);

    // What the game's code has raised since the last call.
    std::vector<std::string> takeErrors() { return std::exchange(errors, {}); }

    std::unique_ptr<Server> server;  // keeps its world in the data folder; null if that doesn't open

    double speed = 1;  // frames that pass for each one drawn, in a window on its own time

private:
    void begin();
    void end();
    void stepServer();
    void show();

    GameOptions options;
    std::vector<std::string> errors;
    double secondsToDraw = 0;
    double lastSecond = 0, lastSaveNotice = 0;
    std::function<void(const std::exception&)> untrapped;  // where errors went before the game's own trap
};
