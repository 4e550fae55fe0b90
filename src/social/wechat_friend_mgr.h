// Outside profiles of players: nicknames and portraits. They are kept over logins, in pages of the local database.
#pragma once

#include "engine/sprite.h"
#include "net/unit.h"
#include "runtime/slot.h"
#include "social/wechat_record.h"

class weChatFriendMgr : public NetMultiUnit<weChatFriendMgr, WeChatRecord> {
public:
    // Asks for the player's own profile; the answer leads to those of his friends that have changed.
    void updateList() const;
    // Asks for the profiles of players that a ranking shows, each once a login.
    void updateOthers(const std::vector<int64_t>& players);

    // "" for what isn't known, or hasn't been fetched yet. `headfile` is a whole path.
    struct Info {
        std::string nickname, headfile;
    };
    Info getWeChatInfo(int64_t player);
    // Shows a player's portrait in the sprite's size, if it is here. False when nothing at all is known of him.
    bool showPlayerWeChatInfo(Sprite& sprite, int64_t player);

    // The server's answers.
    void updateSelfInfo(Packet& packet);
    void updateInfo(Packet& packet);
    void updateOtherSimpleInfo(Packet& packet);

    // ---- The cache. Its records stand in `AllWechatCache`, not in `units`.
    using Page = std::map<int64_t, WeChatRecord>;
    std::vector<Page> AllWechatCache;  // a page stays when it is empty
    WeChatRecord* getAllWechatUnit(int64_t player);
    WeChatRecord& addAllWechatUnit(const WeChatRecord& profile);
    void delAllWechatUnit(int64_t player);
    bool onLoaded();
    void SaveTofile();

private:
    void fetch(const std::vector<int64_t>& players) const;
    void download(const WeChatRecord& profile);

    std::set<int64_t> CheckedPlayer;
    Value saved;  // the pages as the database has them
};

// Filled by the town while it is shown: the player's own portrait has arrived.
inline Slot<> gui01RefreshWeChatInfo;
// Filled by lists of players: somebody's portrait has arrived.
inline Slot<> downloadCompleteRefresh;
inline Slot<> ownPortraitCame;

void loadWeChatFriendMgr();
