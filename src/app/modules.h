// The list of all modules in the order in which they are loaded at startup.
#pragma once

struct Module {
    const char* name;
    std::function<void()> load;
};

struct LoadStep {
    int number;  // the startup's progress in percent at which the step runs
    std::vector<Module> modules;
    int until = 0;  // for a step that stands for several: the progress in percent at which the next step runs
};

std::vector<LoadStep> modules();
