// Where the go-to of a task or an achievement leads from the town.
#pragma once

// Opens the screen where it is done, if need be by way of the main screen, or says what has to be done first. None for
// an unknown one.
std::function<void()> olderWayToTask(int64_t id);
