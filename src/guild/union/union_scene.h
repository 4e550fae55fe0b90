// The way into the unions: the home of the player's own, or the list of those he may join.
#pragma once

void unionScene_init();
