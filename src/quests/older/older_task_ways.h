// Where the go-to of a task or an achievement leads among the older screens.
#pragma once

// Opens that screen, or says what has to be done first. None for one that can't be done there.
std::function<void()> olderWayToTask(int64_t id);
