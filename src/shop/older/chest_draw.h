// The older lucky draw with its silver, gold and mystery chests.
#pragma once

void gui34Init();
bool GetIsShowRedPoint_DJT();  // a draw is free, or the mystery chest is there
