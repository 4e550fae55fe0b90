// Players' profiles from the chat service: nicknames and portraits. They are kept between logins, in pages of the local
// database.
#pragma once

#include "engine/sprite.h"
#include "net/unit.h"
#include "runtime/slot.h"
#include "social/wechat_record.h"

class weChatFriendMgr : public NetMultiUnit<weChatFriendMgr, WeChatRecord> {
public:
    // Asks for the player's own profile. After the answer, the changed profiles of friends are requested, too.
    void updateList() const;
    // Asks for the profiles of players in a ranking, each once per login.
    void updateOthers(const std::vector<int64_t>& players);

    // Nickname and portrait of a player; "" if unknown or not loaded yet. `headfile` is a complete path.
    struct Info {
        std::string nickname, headfile;
    };
    Info getWeChatInfo(int64_t player);
    // Shows a player's portrait in the size of the sprite, if it is loaded. Returns false if nothing is known about the
    // player.
    bool showPlayerWeChatInfo(Sprite& sprite, int64_t player);

    // Handle the server's answers with the profiles of the player, of friends, and of players in rankings.
    void updateSelfInfo(Packet& packet);
    void updateInfo(Packet& packet);
    void updateOtherSimpleInfo(Packet& packet);

    // ---- The cache of players' profiles. Its records are in `AllWechatCache`, not in `units`
    using Page = std::map<int64_t, WeChatRecord>;
    std::vector<Page> AllWechatCache;  // the pages of cached profiles; empty pages are kept
    WeChatRecord* getAllWechatUnit(int64_t player);
    WeChatRecord& addAllWechatUnit(const WeChatRecord& profile);
    void delAllWechatUnit(int64_t player);
    bool onLoaded();
    void SaveTofile();

private:
    void fetch(const std::vector<int64_t>& players) const;
    void download(const WeChatRecord& profile);

    std::set<int64_t> CheckedPlayer;
    Value saved;  // the cached profiles as they were last written to the database
};

// Called when the player's own portrait has been loaded. The town sets this function while it is shown.
inline Slot<> gui01RefreshWeChatInfo;
// Called when another player's portrait has been loaded. Lists of players set this function to show it.
inline Slot<> downloadCompleteRefresh;
inline Slot<> ownPortraitCame;

void loadWeChatFriendMgr();
