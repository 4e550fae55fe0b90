// The start-up loader: a few modules or a table each frame, behind a percentage on the launcher's screen.
#pragma once

#include "app/modules.h"

// Set by the error trap. A start with an error in it never enters the game.
extern bool LuaExecError;

// Logs what game code has thrown and tells `onLuaException`. Nothing leaves it.
void errorTrap(const std::exception& error);
// Whoever runs the game may listen to its errors; empty while nobody does.
extern std::function<void(const std::string& message)> onLuaException;

// Loads a module. What it throws goes to the error trap, and loading goes on.
void exec(const Module& module);

class Loader {
public:
    static constexpr int LAST_STEP = 100;

    explicit Loader(std::vector<LoadStep> steps) : steps(std::move(steps)) {}

    void frame();
    bool done() const { return counter > LAST_STEP; }
    std::function<void(int percent)> onProgress;

private:
    std::vector<LoadStep> steps;
    int counter = 1;
};

// Begins on the launcher's screen, and ends in the login scene or in front of the reset dialog. Modules load once a
// process: a second start takes only the last step.
void loadLua();

// The only way on after a failed start: it ends the game.
void ShowUpdateResetTip();
