// Shows the code word that goods carry, and hands it on to be redeemed once its condition is met.
#pragma once

void ShowCodeTip(int64_t goods);
void closeCodeTip();
