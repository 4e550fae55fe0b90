// Outside profiles of players: nicknames and portraits.
#pragma once

#include "engine/sprite.h"
#include "net/unit.h"
#include "social/wechat_record.h"

class weChatFriendMgr : public NetMultiUnit<weChatFriendMgr, WeChatRecord> {
public:
    // Asks for the player's own profile.
    void updateList() const;
    // Asks for the profiles of players that a ranking shows, each once a login.
    void updateOthers(const std::vector<int64_t>& players);

    // "" for what isn't known, or hasn't been fetched yet.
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

private:
    void fetch(const std::vector<int64_t>& players) const;
    void download(const WeChatRecord& profile) const;
    std::set<int64_t> CheckedPlayer;
};

void loadWeChatFriendMgr();
