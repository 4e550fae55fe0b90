// The player's friends, and all requests about them.
#pragma once

#include "net/network_wait.h"
#include "net/unit.h"
#include "runtime/slot.h"
#include "social/friend_limits.h"
#include "social/friend_record.h"

// Called with the result code and the extra value of the server's answer to a request about friends.
inline Slot<int64_t, Value> getFriendListCallback, searchPlayerCallback, makeFriendCallback, deleteFriendCallback,
    sendPowerCallback, sendAllPowerCallback, recommandFriendCallback, acceptFriendCallback, acceptAllAddFriendCallback,
    getFriendDetailsCallback;

class socialMgr : public NetMultiUnit<socialMgr, FriendRecord> {
public:
    int64_t getFriendCount() const { return int64_t(units.size()); }
    bool isFriendFull() const { return units.size() >= SOCIAL_FRIEND_MAX_COUNT; }

    void RequestGetFriendList() const { ask("getList"); }
    void QueryPlayer(int64_t id) const { ask("queryPlayer", id); }
    void RecommandFriend() const { ask("recommandFriend"); }
    void getFriendDetails(int64_t id, int row) const { ask("getFriendDetails", id, row); }

    // Sends an application for friendship. The answer returns the caller's tab and row as `mode` and `tag`.
    void MakeFriend(int64_t id, Value tab = {}, Value row = {}) const;
    void MakeIntimate(int64_t id) const;
    void DelFriend(int64_t id) const { ask("delFriend", id); }
    void DelFriends(const std::vector<int64_t>& ids) const { ask("delFriends", ids); }

    // Accept or refuse applications for friendship. An application is a mail, so `mail` is the id of that mail.
    void AcceptFriend(int64_t mail) const;
    void AcceptAllAddFriend(const std::vector<int64_t>& mails) const;
    void RefuseeAllAddFriend() const;

    void SendPower(int64_t id, Value giftKind = {}) const { ask("sendPower", id, giftKind); }
    // Sends stamina gifts to friends. `gifts` is a list of friends' ids, or of {`rdm` kind of gift, `FriendId`}.
    void SendAllPower(const Value& gifts) const { ask("sendAllPower", gifts); }
    void ReceivePower(int64_t mail) const;
    void ReceiveAllPower() const;

private:
    template <class... Arguments>
    void ask(const char* operation, const Arguments&... arguments) const {
        ShowNetWorking();
        sendServer(operation, arguments...);
    }
};

inline socialMgr& GetSocialMgr() { return socialMgr::current(); }

void loadSocialMgr();
