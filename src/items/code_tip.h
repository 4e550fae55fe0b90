// The window of an item that contains a gift code. It shows the code, and lets players redeem it once they meet its
// condition.
#pragma once

void ShowCodeTip(int64_t goods);
void closeCodeTip();
