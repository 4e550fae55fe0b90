// The five shops that sell for a currency of their own, one a tab.
#pragma once

// Tabs count from 1.
void OtherShopLayer_init(int tab);
void closeOtherShopLayer();  // and the offer that is open over it
