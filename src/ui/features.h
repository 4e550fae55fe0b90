// Ways from one feature to another by name, for jumps to screens that need not be there.
#pragma once

#include "runtime/openers.h"

// Opens a screen by its entry ("gui51Init") or as if its button were tapped ("SMGui0107_04"). One that isn't built says
// so.
void goTo(const std::string& name, const Words& values = {});
void showNotOpenYet();
