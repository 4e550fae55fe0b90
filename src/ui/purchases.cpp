/*
 * Only gold leads to a screen; the other purchases show showNotOpenYet's toast.
 */
#include "ui/purchases.h"

#include "ui/features.h"

void ShowBuyGoldTip() { goTo("gui51Init"); }
void ShowBuyMoneyTip() { showNotOpenYet(); }
void ShowBuyStaminaTip() { showNotOpenYet(); }
void ShowBuySkillPointTip() { showNotOpenYet(); }
