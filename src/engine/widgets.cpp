#include "engine/widgets.h"
TextField* TextField::current() { return nullptr; }
void TextField::type(const std::string&) {}
void TextField::backspace() {}
void TextField::blur() {}
