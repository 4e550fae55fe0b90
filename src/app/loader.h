// The start-up loader: a few modules or a table each frame, behind a percentage on the launcher's screen.
#pragma once

#include "app/modules.h"

// Set by the error trap. A start with an error in it never enters the game.
extern bool LuaExecError;

// Logs what game code has thrown and tells `onLuaException`. Nothing leaves it.
void errorTrap(const std::exception& error);
// Whoever runs the game may listen to its errors; empty while nobody does.
extern std::function<void(const std::string& message)> onLuaException;

class Loader {
public:
    // `finish` is the last step's work.
    Loader(std::vector<LoadStep> steps, std::function<void()> finish) : steps(std::move(steps)), finish(std::move(finish)) {}

    void frame();
    bool done() const { return counter > 100; }
    std::function<void(int percent)> onProgress;

private:
    std::vector<LoadStep> steps;
    std::function<void()> finish;
    int counter = 1;
};

// Begins on the launcher's screen. Modules load once a process: a second start goes straight to the
// login scene.
void startLoading();

// The only way on after a failed start: it ends the game.
void ShowUpdateResetTip();
