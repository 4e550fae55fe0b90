#include "ui/toast.h"

#include "runtime/log.h"

void showTip(const std::string& text, const std::string&) { force_print("%s", text.c_str()); }
