#include "social/mail_record.h"

void MailRecord::registerKeys(Keys<MailRecord>& keys) {
    keys.registerKey("UID", &MailRecord::UID);
    keys.registerKey("sender", &MailRecord::sender);
    keys.registerKey("sender_name", &MailRecord::sender_name);
    keys.registerKey("money", &MailRecord::money);
    keys.registerKey("gold", &MailRecord::gold);
    keys.registerKey("itemId", &MailRecord::itemId);
    keys.registerKey("item_count", &MailRecord::item_count);
    keys.registerKey("title", &MailRecord::title);
    keys.registerKey("content", &MailRecord::content);
    keys.registerKey("type", &MailRecord::type);
    keys.registerKey("send_time", &MailRecord::send_time);
    keys.registerKey("open_time", &MailRecord::open_time);
}
