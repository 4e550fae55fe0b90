// Opens a screen by the name of its entry function, with arguments as plain texts: for tours and tests.
#pragma once

#include <source_location>

using Words = std::vector<std::string>;

// Each screen's module binds its entry beside it, and says how its arguments are built from a few plain values:
//   bindOpener("OtherShopLayer_init", [](const Words& values) { OtherShopLayer_init(wordNumber(values, 1, 3)); });
void bindOpener(const std::string& name, std::function<void(const Words& values)> open,
                std::source_location where = std::source_location::current());
// False if nobody bound the name.
bool openScreen(const std::string& name, const Words& values = {});
std::vector<std::string> openerNames();
// Whether the name was bound in that folder of the sources, such as "puzzle", or below it.
bool openerBelongsTo(const std::string& name, const std::string& folder);

// Value n, from 1, or `otherwise` where there is none or it is no number.
int64_t wordNumber(const Words& values, size_t n, int64_t otherwise = 0);
std::string word(const Words& values, size_t n, const std::string& otherwise = "");
