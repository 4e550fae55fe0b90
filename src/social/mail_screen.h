// The mailbox: a list of the server's mails, and the window of an open mail.
#pragma once

void MailLayer_init();
// Closes the mailbox and the open mail, if they are open.
void closeMailLayer();

void loadMailScreen();
