// Heroes who strengthen each other when all of them stand in a line-up.
#pragma once

// The combinations of the Union table that are complete in this line-up, each with the places of its members, from 1.
// Empty places of the line-up hold 0.
std::map<int, std::vector<int>> combatUnion_getStatId(const std::array<int, 6>& lineUp);
