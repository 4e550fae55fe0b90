#include "social/wechat_friend_mgr.h"

#include "host/data_folder.h"
#include "host/digest.h"
#include "host/http.h"
#include "login/first_login.h"
#include "net/player.h"

static Packet asking(const std::vector<int64_t>& players) {
    Packet packet;
    packet.write(g_client.GetPlayerId(), players.size());
    for (int64_t player : players) packet.write(player);
    return packet;
}

void weChatFriendMgr::updateList() const {
    sendWorld("C_P_HandleClientGetSelfWeChatInfo", Packet().write(g_client.GetPlayerId()));
}

void weChatFriendMgr::fetch(const std::vector<int64_t>& players) const {
    if (!players.empty()) sendWorld("C_P_HandleClientGetFriendWeChatInfo", asking(players));
}

void weChatFriendMgr::updateOthers(const std::vector<int64_t>& players) {
    std::vector<int64_t> unasked;
    for (int64_t player : players)
        if (CheckedPlayer.insert(player).second) unasked.push_back(player);
    if (!unasked.empty()) sendWorld("C_P_HandleClientGetOtherWeChatSimpleInfo", asking(unasked));
}

void weChatFriendMgr::updateSelfInfo(Packet& packet) {
    std::string nickname = packet.readString();
    int64_t sex = packet.readInt();
    std::string digest = packet.readString();
    int64_t self = g_client.GetPlayerId();
    WeChatRecord& own = units[self];
    own.FriendId = self;
    bool changed = own.headmd5 != digest;
    if (changed) own.headimgurl = own.headfile = "";
    own.nickname = nickname;
    own.sex = sex;
    own.headmd5 = digest;
    UpdateToFile();
    if (changed && !digest.empty()) fetch({self});
}

void weChatFriendMgr::updateInfo(Packet& packet) {
    std::vector<WeChatRecord> profiles;
    for (int64_t n = packet.readCount(5); n > 0; --n) {
        WeChatRecord& profile = profiles.emplace_back();
        profile.FriendId = packet.readInt();
        profile.nickname = packet.readString();
        profile.headimgurl = packet.readString();
        profile.headmd5 = packet.readString();
        profile.sex = packet.readInt();
    }
    for (const WeChatRecord& profile : profiles) download(addUnit(profile));
    UpdateToFile();
}

void weChatFriendMgr::download(const WeChatRecord& profile) const {
    if (profile.headimgurl.empty()) return;
    // The file's name is made here: nothing that a server says becomes a path.
    const std::string file = dataPath("portraits/" + GetMD5(profile.headimgurl));
    httpSend({.url = profile.headimgurl, .most = 1 << 20, .file = file}, [profile, file](const HttpAnswer& answer) {
        WeChatRecord* held = current().getUnit(profile.FriendId);
        if (answer.ok() && held && held->headimgurl == profile.headimgurl) held->headfile = file;
        if (profile.FriendId == g_client.GetPlayerId()) selectHeadScene();  // a new player waits for his
    });
}

weChatFriendMgr::Info weChatFriendMgr::getWeChatInfo(int64_t player) {
    const WeChatRecord* profile = getUnit(player);
    return profile ? Info{profile->nickname, profile->headfile} : Info{};
}

bool weChatFriendMgr::showPlayerWeChatInfo(Sprite& sprite, int64_t player) {
    const WeChatRecord* profile = getUnit(player);
    if (!profile) return false;
    if (!profile->headfile.empty()) {
        const Size box = sprite.size;
        sprite.show("file:" + profile->headfile);
        sprite.fit(box);
    }
    return !profile->nickname.empty() || !profile->headfile.empty();
}

void weChatFriendMgr::updateOtherSimpleInfo(Packet& packet) {
    std::vector<int64_t> unknown;
    for (int64_t n = packet.readCount(3); n > 0; --n) {
        int64_t player = packet.readInt();
        std::string nickname = packet.readString(), digest = packet.readString();
        WeChatRecord* held = getUnit(player);
        if (nickname.empty() && digest.empty()) delUnit(player);
        else if (held && held->headmd5 == digest) held->nickname = nickname;
        else unknown.push_back(player);
    }
    fetch(unknown);
}

void loadWeChatFriendMgr() { weChatFriendMgr::construct(); }
