// The whole game in one object: data folder, local server, startup and frames. It can run without a window.
#pragma once

#include "engine/geometry.h"

class Server;

struct GameOptions {
    bool window = false;
    std::string data;    // the data folder; if empty, the player's usual one
    std::string server;  // address of another server's version check; if empty, the game's own server is used
    // If true, the game's time only passes with its frames; otherwise it follows the device's clock.
    bool ownTime = true;
    double time = 0;  // start of the game's own time; 0 uses the device's time
    Size pixels{640, 960};
    // Starts the match-3 mode, which has its own folder inside the data folder. With another server, that server
    // decides about the mode.
    bool puzzle = false;
};

class Game {
public:
    explicit Game(GameOptions options);
    ~Game();
    Game(const Game&) = delete;

    // Runs one frame of that length: received messages, the server, and then the scene. Doesn't draw.
    void frame(double seconds);
    // Runs the game in its window until the player leaves, or for one frame only.
    void play(bool once = false);

    // Closes the game and opens it again `later` seconds later.
    void reopen(double later);
    // Closes the game and opens it at once as the match-3 mode or as the card game.
    void reopenAs(bool puzzle);

    // Returns the errors that the game's code has raised since the last call.
    std::vector<std::string> takeErrors() { return std::exchange(errors, {}); }

    // The local server, which stores its world in the data folder; null if the world can't be opened.
    std::unique_ptr<Server> server;

    double speed = 1;  // number of frames that pass for each one drawn, for tours in a window

private:
    void begin();
    void end();
    void stepServer();
    void show();

    GameOptions options;
    std::vector<std::string> errors;
    double secondsToDraw = 0;
    double lastSecond = 0, lastSaveNotice = 0;
    std::function<void(const std::exception&)> untrapped;  // the error handler that was set before the game's own
};
