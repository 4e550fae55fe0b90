// The loader at startup. It loads a few modules or a table in each frame, and shows the percentage on the launcher's
// screen.
#pragma once

#include "app/modules.h"

// Set when the game's code has raised an error. After an error during startup, the game isn't entered.
extern bool LuaExecError;

// Logs an error of the game's code and passes it to `onLuaException`. Never throws.
void errorTrap(const std::exception& error);
// Called with each error of the game's code; tests and tours set it.
extern std::function<void(const std::string& message)> onLuaException;

// Loads a module. An error is passed to `errorTrap`, and loading continues.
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

// Loads the game on the launcher's screen, and then opens the login scene, or the reset dialog after an error. Modules
// are loaded once per process: a second start only runs the last step.
void loadLua();

// The dialog after a failed start. Its only button ends the game.
void ShowUpdateResetTip();
