// The player's mails: reading them, and claiming what they bring.
#pragma once

void MailLayer_init();
