// The five shops that each take a currency of their own, one per tab.
#pragma once

// Opens the shops at a tab, counted from 1.
void OtherShopLayer_init(int tab);
void closeOtherShopLayer();  // closes the shops and an open offer
