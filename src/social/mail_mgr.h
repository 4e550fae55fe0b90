// The player's mails: those of the server, and those in which other players apply, send gifts or ask for help.
#pragma once

#include "net/unit.h"
#include "runtime/slot.h"
#include "social/mail_record.h"

// Called with the result code and the extra value of the server's answer to an operation on mails. If the server has
// refused the operation, the player has already been told why.
inline Slot<int64_t, Value> getOneMailCallback, receivePowerCallback, receiveAllPowerCallback,
    refuseeAllAddFriendCallback, helpOthersHuntTreasureCallback;
// Called after the server has deleted a mail, or has paid the rewards of all mails. Not called after a refusal.
inline Slot<> delOneMailCallback;
inline Slot<Value> getAllMailCallback;

class mailMgr : public NetMultiUnit<mailMgr, MailRecord> {
public:
    // Opens a system mail, or pays its rewards if `claim` is set. With only the id, accepts the mail of a player.
    void getOneMail(int64_t uid, Value claim = {}, Value clientTag = {}) const;
    void delOneMail(int64_t uid) const;
    void getAllMail(const std::vector<int64_t>& types) const;
    void delAllMail(const std::vector<int64_t>& types) const;
    void ReceiveAllPower() const;

    // Removes the mails that the server's answer lists as handled.
    void removeListed(const Value& extra);
};

inline mailMgr& GetMailMgr() { return mailMgr::current(); }

inline bool mailIsOpen(const MailRecord& mail) { return mail.open_time > 0; }
std::optional<MailRecord> getCommonMailDataWithUID(int64_t uid);
// Returns copies of the mails of these types, the newest first. Text mails that were read come last.
std::vector<MailRecord> getAllMailsWithType(const std::vector<int64_t>& types);
// The number of mails, without gifts that can't be accepted today.
int64_t getAllMailCount();
bool GetIsHaveMailByType(int64_t type);

// Return true if the server has refused to accept an application or a gift. The reason is shown as a toast.
bool refusedAcceptance(int64_t error);
bool refusedGift(int64_t error);

void loadMailMgr();
