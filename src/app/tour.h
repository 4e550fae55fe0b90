// Follows a text file through the game, a command a line (docs/tours.md): how anyone sees and checks it.
#pragma once

#include "app/driver.h"

// When the tour of a fresh player begins, so that opening hours always treat it alike: a Wednesday noon, 2024-05-15 in
// UTC+8.
constexpr double TOUR_BEGINS = 1715745600;

class Tour {
public:
    explicit Tour(Game& game) : game(game), driver(game) {}

    // Stops at the first line that fails, and prints that line and all that can be read on the screen.
    bool follow(const std::string& file);
    // Follows one line and gives the reason why it failed: "" if it didn't. An empty one or a comment does nothing.
    std::string run(const std::string& line);

    bool takesPictures = true;       // otherwise `shot` only checks what they would show
    std::vector<std::string> flaws;  // that the shots have found; they fail the tour, but don't stop it

private:
    Game& game;
    Driver driver;
    friend struct TourLine;
};
