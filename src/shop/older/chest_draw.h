// The town's lucky draw with silver, gold and mystery chests.
#pragma once

void gui34Init();
bool GetIsShowRedPoint_DJT();  // true if a draw is free or a mystery chest is available
