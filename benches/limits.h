// What the game promises about its speed and size. A value beyond its limit fails the whole run of ./bench.
#pragma once

#include <string>

// Prints the value beside its limit when all benchmarks have run.
void atMost(const std::string& what, double value, double limit, const std::string& unit = "");
