// Runs a tour: a text file with one command per line that plays the game (docs/tours.md).
#pragma once

#include "app/driver.h"

// The time at which a tour with a new player begins: noon on Wednesday, 2024-05-15, in UTC+8. It is fixed so that
// opening hours are always the same.
constexpr double TOUR_BEGINS = 1715745600;

class Tour {
public:
    explicit Tour(Game& game) : game(game), driver(game) {}

    // Runs a tour's file. Stops at the first line that fails, and prints it with all texts on the screen.
    bool follow(const std::string& file);
    // Runs one line of a tour and returns the reason why it has failed, or "". Empty lines and comments do nothing.
    std::string run(const std::string& line);

    bool takesPictures = true;       // if false, `shot` only checks the picture without saving it
    std::vector<std::string> flaws;  // faults that shots have found; the tour continues, but fails at its end

private:
    Game& game;
    Driver driver;
    friend struct TourLine;
};
