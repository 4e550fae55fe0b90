/*
 * Tells the player in a toast that a function isn't open yet.
 */
#include "ui/features.h"

#include "ui/toast.h"

void showNotOpenYet() { showTip("功能暂未开放"); }
