// The list of all modules in the order in which they are loaded at startup.
#pragma once

struct Module {
    const char* name;
    std::function<void()> load;
};

struct LoadStep {
    int number;  // the percentage at which the step runs
    std::vector<Module> modules;
    int until = 0;  // the next percentage, for a step that stands for several
};

std::vector<LoadStep> modules();
