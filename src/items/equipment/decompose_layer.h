// The window in which players take free pieces apart. That gives stones which strengthen the slots.
#pragma once

void showDecomposeLayer();
