// The rankings of the town.
#pragma once

void gui49Init();
