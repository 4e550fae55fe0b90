// The record of a mail.
#pragma once

#include "net/record.h"

enum MailType {
    MAIL_TYPE_FRIEND = 1,    // an application for friendship
    MAIL_TYPE_STAMINA,       // a stamina gift from a friend
    MAIL_TYPE_SYS,           // a system mail with attachments
    MAIL_TYPE_UNLOCK,        // a request for help at a gate of the match-3 mode
    MAIL_TYPE_SYS2,          // a system mail that only has text
    MAIL_TYPE_DEL_FRINEND,   // says that somebody has ended a friendship
    MAIL_TYPE_SYS3,          // a gift whose contents aren't listed
    MAIL_TYPE_HUNTTREASURE,  // a request for help with a treasure hunt
};
constexpr int64_t ALL_MAILS_DELETED = 1;  // the result code of `delAllMail` on success

struct MailRecord {
    int64_t UID = 0, sender = 0;
    std::string sender_name;
    int64_t money = 0, gold = 0, itemId = 0, item_count = 0;
    std::string title;
    std::string content;
    int64_t type = 0, send_time = 0, open_time = 0;

    // Mails of other players have no attachments. The same fields hold data about the sender; mails other than
    // applications only have the portrait.
    struct Sender {
        int64_t face = 0, level = 0, strength = 0, lastLogin = 0;
    };
    Sender senderLooks() const { return {gold, itemId, item_count, money}; }
    void setSenderLooks(const Sender& looks) {
        gold = looks.face, itemId = looks.level, item_count = looks.strength, money = looks.lastLogin;
    }

    static constexpr UnitName UNIT{SYS_MAIL, "mMailMgr", "mail"};
    int64_t key() const { return UID; }
    static void registerKeys(Keys<MailRecord>& keys);
};

// True for mails without anything to claim.
inline bool isTextMail(const MailRecord& mail) {
    return mail.type == MAIL_TYPE_SYS2 || mail.type == MAIL_TYPE_DEL_FRINEND;
}
