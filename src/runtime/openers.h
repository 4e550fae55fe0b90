// Opens screens by the name of their entry function, with arguments as text. Tests use this, and so do tours, which are
// scripts that play the game.
#pragma once

#include <source_location>

using Words = std::vector<std::string>;

// Registers a screen's entry function. Each screen does so in its own folder, and converts the texts to the function's
// arguments:
// bindOpener("OtherShopLayer_init", [](const Words& values) { OtherShopLayer_init(wordNumber(values, 1, 3)); });
void bindOpener(const std::string& name, std::function<void(const Words& values)> open,
                std::source_location where = std::source_location::current());
// Opens a screen. Returns false if the name isn't registered.
bool openScreen(const std::string& name, const Words& values = {});
std::vector<std::string> openerNames();
// True if the screen with that name was registered in that folder of src/, such as "puzzle", or below it.
bool openerBelongsTo(const std::string& name, const std::string& folder);

// Return one of the arguments with which a screen is opened by name, as a number or as text. `n` counts from 1. Return
// `otherwise` if the argument is missing or isn't a number.
int64_t wordNumber(const Words& values, size_t n, int64_t otherwise = 0);
std::string word(const Words& values, size_t n, const std::string& otherwise = "");
