// The mails of the player: the server's, and those by which other players apply, give and ask for help.
#pragma once

#include "net/unit.h"
#include "runtime/slot.h"
#include "social/mail_record.h"

// These get the answer's code and its extra value. The unit has already said why something was refused.
inline Slot<int64_t, Value> getOneMailCallback, receivePowerCallback, receiveAllPowerCallback,
    refuseeAllAddFriendCallback, helpOthersHuntTreasureCallback;
// These hear of a success only.
inline Slot<> delOneMailCallback;
inline Slot<Value> getAllMailCallback;

class mailMgr : public NetMultiUnit<mailMgr, MailRecord> {
public:
    // A system mail is opened, or with `claim` paid out. With the UID alone a player's mail is accepted.
    void getOneMail(int64_t uid, Value claim = {}, Value clientTag = {}) const;
    void delOneMail(int64_t uid) const;
    void getAllMail(const std::vector<int64_t>& types) const;
    void delAllMail(const std::vector<int64_t>& types) const;
    void ReceiveAllPower() const;

    // Drops the mails that an answer lists as handled.
    void removeListed(const Value& extra);
};

inline mailMgr& GetMailMgr() { return mailMgr::current(); }

inline bool mailIsOpen(const MailRecord& mail) { return mail.open_time > 0; }
std::optional<MailRecord> getCommonMailDataWithUID(int64_t uid);
// Copies, the newest first; texts that have been read come last.
std::vector<MailRecord> getAllMailsWithType(const std::vector<int64_t>& types);
// Without the gifts that can't be received today.
int64_t getAllMailCount();
bool GetIsHaveMailByType(int64_t type);

// True, with the reason as a toast, for any code but 0.
bool refusedAcceptance(int64_t error);
bool refusedGift(int64_t error);

void loadMailMgr();
