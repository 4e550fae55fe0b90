#include "social/older/mailbox.h"

#include "ui/features.h"

void gui48Init() { showNotOpenYet(); }
