#include "social/mail_mgr.h"

void loadMailMgr() {
    mailMgr::construct();
    mailMgr::registerNotify("init");
    mailMgr::registerNotify("newMail");
}
