// The older lucky draw with its silver, gold and mystery chests.
#pragma once

void gui34Init();
