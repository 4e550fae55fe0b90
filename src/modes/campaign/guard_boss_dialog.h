// The dialog about a guard boss of the conquest map: attack him, or sweep up to him.
#pragma once

// Opens it on the boss who is next.
void showGoFightLayer();
