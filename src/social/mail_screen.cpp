#include "social/mail_screen.h"

#include "ui/features.h"

void MailLayer_init() { showNotOpenYet(); }
