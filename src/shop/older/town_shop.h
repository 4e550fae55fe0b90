// The shop of the town.
#pragma once

void gui43Init(int shop = 1);
