// The older, endless tower.
#pragma once

void gui46Init();
