#include "ui/features.h"

#include "engine/director.h"
#include "engine/handlers.h"
#include "ui/toast.h"

void goTo(const std::string& name, const Words& values) {
    if (openScreen(name, values)) return;
    if (handlerNamed(name)) callHandler(name, *director().scene());
    else showNotOpenYet();
}

void showNotOpenYet() { showTip("功能暂未开放"); }
