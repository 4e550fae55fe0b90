// Heroes who strengthen each other when all of them stand in a line-up.
#pragma once

// The complete combinations of the Union table, each with the places, from 1, on which its members stand. Empty places
// hold 0.
std::map<int, std::vector<int>> combatUnion_getStatId(const std::array<int, 6>& lineUp);
