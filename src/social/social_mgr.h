// The friends of the player, and all that he asks of the server about them.
#pragma once

#include "net/network_wait.h"
#include "net/unit.h"
#include "runtime/slot.h"
#include "social/friend_limits.h"
#include "social/friend_record.h"

// Each gets the answer's code and its extra value.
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

    // The caller's tab and row come back in the answer as `mode` and `tag`.
    void MakeFriend(int64_t id, Value tab = {}, Value row = {}) const;
    void MakeIntimate(int64_t id) const;
    void DelFriend(int64_t id) const { ask("delFriend", id); }
    void DelFriends(const std::vector<int64_t>& ids) const { ask("delFriends", ids); }

    // Applications and gifts are mails, and are named by theirs.
    void AcceptFriend(int64_t mail) const;
    void AcceptAllAddFriend(const std::vector<int64_t>& mails) const;
    void RefuseeAllAddFriend() const;

    void SendPower(int64_t id, Value giftKind = {}) const { ask("sendPower", id, giftKind); }
    // A list of ids, or of {`rdm` gift kind, `FriendId`}.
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
