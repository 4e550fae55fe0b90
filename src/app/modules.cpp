#include "app/modules.h"

#include "runtime/repository.h"

namespace {
Module tables(int first, int last) {
    return {"static tables", [=] {
                for (int file = first; file <= last; ++file)
                    if (!readDataFile(file)) throw std::runtime_error("a line of the static tables has no key");
            }};
}

// One file a step, with pauses between the first six; the small ones at the end come together.
void addTables(std::vector<LoadStep>& steps) {
    for (int file = 1; file <= 6; ++file) steps.push_back({20 + 5 * file, {tables(file, file)}});
    for (int file = 7; file <= 31; ++file) steps.push_back({44 + file, {tables(file, file)}});
    steps.push_back({76, {tables(32, 39)}});
}
}  // namespace

std::vector<LoadStep> modules() {
    // clang-format off
    std::vector<LoadStep> steps{
        {1,  {}, 9},
        {10, {}, 14},
        {15, {}, 23},
    };
    // clang-format on
    addTables(steps);
    return steps;
}
