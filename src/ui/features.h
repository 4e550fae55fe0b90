// What stands in for a screen that isn't built.
#pragma once

void showNotOpenYet();
