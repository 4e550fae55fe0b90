#include "shop/vip_screen.h"

#include "ui/features.h"

void gui51Init(int, int, int64_t, std::function<void()>) { showNotOpenYet(); }
