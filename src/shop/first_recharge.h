// The screen of the gift for the first recharge: a hero and other rewards.
#pragma once

void gui70Init();
