// The gift for the first recharge: a hero, and more beside him.
#pragma once

void gui70Init();
