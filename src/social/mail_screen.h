// The mailbox: the server's mails as envelopes, and one of them opened.
#pragma once

void MailLayer_init();
// Closes the open mail and the mailbox, whichever is open.
void closeMailLayer();

void loadMailScreen();
