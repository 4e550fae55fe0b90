// The one list of the game's modules, in their start-up order.
#pragma once

struct Module {
    const char* name;
    std::function<void()> load;
};

struct LoadStep {
    int number;  // the percentage at which it runs
    std::vector<Module> modules;
    int until = 0;  // where the percentage goes on, for a step that stands for several
};

std::vector<LoadStep> modules();
