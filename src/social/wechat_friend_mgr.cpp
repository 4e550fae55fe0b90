#include "social/wechat_friend_mgr.h"

#include <filesystem>

#include "host/chat_service.h"
#include "host/data_folder.h"
#include "host/http.h"
#include "host/settings.h"
#include "login/chosen_server.h"
#include "net/local_db.h"
#include "net/messages.h"
#include "net/player.h"
#include "social/social_mgr.h"

// ---- The cache of players' profiles

WeChatRecord* weChatFriendMgr::getAllWechatUnit(int64_t player) {
    for (Page& page : AllWechatCache)
        if (auto found = page.find(player); found != page.end()) return &found->second;
    return nullptr;
}

WeChatRecord& weChatFriendMgr::addAllWechatUnit(const WeChatRecord& profile) {
    constexpr size_t PAGE_SIZE = 200;
    if (WeChatRecord* held = getAllWechatUnit(profile.FriendId)) return *held = profile;
    auto roomy = std::ranges::find_if(AllWechatCache, [](const Page& page) { return page.size() < PAGE_SIZE; });
    Page& page = roomy != AllWechatCache.end() ? *roomy : AllWechatCache.emplace_back();
    return page[profile.FriendId] = profile;
}

void weChatFriendMgr::delAllWechatUnit(int64_t player) {
    for (Page& page : AllWechatCache) page.erase(player);
}

static const std::string PAGE_COUNTS = "SYS_" + std::to_string(SYS_WECHAT_FRIEND) + "_NUM";
static std::string pageTable(size_t page) {
    return "SYS_" + std::to_string(SYS_WECHAT_FRIEND) + "_CACHE_" + std::to_string(page);
}
static bool makePageCounts() {
    return LocalDB().Exec("CREATE TABLE IF NOT EXISTS " + PAGE_COUNTS + " (ID INTEGER primary key, num INTEGER);") == 0;
}

bool weChatFriendMgr::onLoaded() {
    const bool loaded = NetAbstract::onLoaded();
    const std::string ofAccount = " WHERE ID = " + std::to_string(g_client.getAccountId()) + ";";
    AllWechatCache.clear();
    const int64_t pages = makePageCounts() ? LocalDB().GetNumber("SELECT num FROM " + PAGE_COUNTS + ofAccount) : 0;
    for (int64_t page = 1; page <= pages; ++page) {
        Value row;
        if (LocalDB().GetLuaObj("SELECT data FROM " + pageTable(size_t(page)) + ofAccount, row) != 0 || row.is_null())
            break;
        AllWechatCache.push_back(unpackRecords<WeChatRecord>(row));
    }
    for (auto& [player, profile] : std::exchange(units, {})) addAllWechatUnit(profile);
    // A profile without its portrait is requested again.
    for (Page& page : AllWechatCache)
        std::erase_if(page, [](auto& one) { return one.second.headfile.empty() && !one.second.headimgurl.empty(); });
    return loaded;
}

// Writes the cached profiles to the database if they have changed. Called after each of the server's answers.
void weChatFriendMgr::SaveTofile() {
    Value pages = Value::array();
    for (const Page& page : AllWechatCache) pages.push_back(packRecords(page));
    if (pages == saved) return;
    UpdateToFile();
    NetAbstract::SaveTofile();
    const std::string account = std::to_string(g_client.getAccountId());
    for (size_t page = 1; page <= pages.size(); ++page) {
        const std::string table = pageTable(page);
        if (LocalDB().Exec("CREATE TABLE IF NOT EXISTS " + table + " (ID INTEGER primary key, data BLOB);") != 0 ||
            LocalDB().SaveLuaObj("INSERT OR REPLACE INTO " + table + " (ID, data) VALUES(" + account + ", ?);",
                                 pages[page - 1]) != 0)
            return;
    }
    const std::string count = "(" + account + ", " + std::to_string(pages.size()) + ");";
    if (makePageCounts() && LocalDB().Exec("INSERT OR REPLACE INTO " + PAGE_COUNTS + " (ID, num) VALUES " + count) == 0)
        saved = pages;
}

// ---- Asking the server for players' profiles

static void askFor(const std::vector<int64_t>& players, const char* message) {
    constexpr size_t AT_ONCE = 200;  // the most players in one request, because a server may refuse long requests
    for (size_t from = 0; from < players.size(); from += AT_ONCE) {
        const size_t count = std::min(players.size() - from, AT_ONCE);
        Packet packet;
        packet.write(g_client.GetPlayerId(), count);
        for (size_t n = 0; n < count; ++n) packet.write(players[from + n]);
        sendWorld(message, packet);
    }
}

void weChatFriendMgr::updateList() const {
    sendWorld("C_P_HandleClientGetSelfWeChatInfo", Packet().write(g_client.GetPlayerId()));
}

void weChatFriendMgr::fetch(const std::vector<int64_t>& players) const {
    askFor(players, "C_P_HandleClientGetFriendWeChatInfo");
}

void weChatFriendMgr::updateOthers(const std::vector<int64_t>& players) {
    std::vector<int64_t> unasked;
    for (int64_t player : players)
        if (CheckedPlayer.insert(player).second) unasked.push_back(player);
    askFor(unasked, "C_P_HandleClientGetOtherWeChatSimpleInfo");
}

void weChatFriendMgr::updateSelfInfo(Packet& packet) {
    const std::string nickname = packet.readString();
    const int64_t sex = packet.readInt();
    const std::string digest = packet.readString();
    const int64_t self = g_client.GetPlayerId();
    std::vector<int64_t> changed;

    WeChatRecord* own = getAllWechatUnit(self);
    if (!own || own->headmd5 != digest) {
        own = &addAllWechatUnit({.FriendId = self, .headmd5 = digest});
        if (!digest.empty()) changed.push_back(self);
    }
    own->nickname = nickname;
    own->sex = sex;

    for (auto& [id, record] : GetSocialMgr().units) {
        WeChatRecord* held = getAllWechatUnit(id);
        if (record.WeChatMD5.empty()) {
            delAllWechatUnit(id);
        } else if (!held || held->headmd5 != record.WeChatMD5) {
            if (held) *held = {.FriendId = id, .headmd5 = held->headmd5};
            changed.push_back(id);
        }
    }
    SaveTofile();
    fetch(changed);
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
    for (const WeChatRecord& profile : profiles) download(addAllWechatUnit(profile));
    SaveTofile();
}

void weChatFriendMgr::updateOtherSimpleInfo(Packet& packet) {
    std::vector<int64_t> unknown;
    for (int64_t n = packet.readCount(3); n > 0; --n) {
        int64_t player = packet.readInt();
        std::string nickname = packet.readString(), digest = packet.readString();
        WeChatRecord* held = getAllWechatUnit(player);
        if (nickname.empty() && digest.empty()) delAllWechatUnit(player);
        else if (held && held->headmd5 == digest) held->nickname = nickname;
        else unknown.push_back(player);
    }
    SaveTofile();
    fetch(unknown);
}

// ---- Players' portraits

// True if a portrait may be loaded from this address. Players choose the address of their portrait themselves. So only
// hosts in the setting are allowed: any other host would learn who looks at the portrait, and the address might belong
// to a service on this computer.
static bool isPortraitHost(const std::string& url) {
    // The setting is a list of addresses, such as ["https://pictures.example"].
    const Value& hosts = settings().get("PortraitHosts");
    return std::ranges::any_of(hosts, [&](const Value& host) { return url.starts_with(text(host) + "/"); });
}

static std::string portraitPath(const std::string& file) { return dataPath("WeChatHead/" + file); }

void weChatFriendMgr::download(const WeChatRecord& profile) {
    if (profile.headimgurl.empty()) return;
    if (!isPortraitHost(profile.headimgurl)) {
        // The login doesn't wait for the player's own portrait any longer.
        if (profile.FriendId == g_client.GetPlayerId()) ownPortraitCame();
        return;
    }
    // The name of a portrait's file consists of numbers only, so that no text from a server becomes a path.
    const std::string file = std::to_string(G_ServerID) + "_" + std::to_string(profile.FriendId) + ".jpg";
    auto arrived = [profile, file](const HttpAnswer& answer) {
        WeChatRecord* held = g_client.player ? current().getAllWechatUnit(profile.FriendId) : nullptr;
        if (!held || held->headimgurl != profile.headimgurl) return;
        if (answer.ok()) held->headfile = file;
        current().SaveTofile();
        downloadCompleteRefresh();
        if (profile.FriendId != g_client.GetPlayerId()) return;
        ownPortraitCame();
        gui01RefreshWeChatInfo();
    };
    deleteIfLarge("WeChatHead", MOST_PICTURES);
    httpSend({.url = profile.headimgurl, .most = 1 << 20, .file = portraitPath(file), .trusted = true}, arrived);
}

weChatFriendMgr::Info weChatFriendMgr::getWeChatInfo(int64_t player) {
    WeChatRecord* profile = getAllWechatUnit(player);
    if (!profile || profile->headmd5.empty()) return {};
    if (profile->headfile.empty()) return {profile->nickname};
    const std::string path = portraitPath(profile->headfile);
    if (std::error_code unreadable; std::filesystem::exists(path, unreadable)) return {profile->nickname, path};
    profile->headfile.clear();
    download(*profile);
    return {profile->nickname};
}

bool weChatFriendMgr::showPlayerWeChatInfo(Sprite& sprite, int64_t player) {
    const auto [nickname, headfile] = getWeChatInfo(player);
    if (!headfile.empty()) {
        const Size box = sprite.size;
        sprite.show("file:" + headfile);
        sprite.fit(box);
    }
    return !nickname.empty() || !headfile.empty();
}

// ---- Messages of the server with players' profiles

static void relayProfiles(const char* message, void (weChatFriendMgr::*read)(Packet&), Packet& packet) {
    if (!hasPlayer(message)) return;
    network_log("%s back!", message);
    (weChatFriendMgr::current().*read)(packet);
}

void P_C_GetSelfWeChatInfoResp(int64_t, Packet& packet) {
    relayProfiles(__func__, &weChatFriendMgr::updateSelfInfo, packet);
}

void P_C_GetFriendWeChatInfoResp(int64_t, Packet& packet) {
    relayProfiles(__func__, &weChatFriendMgr::updateInfo, packet);
}

void P_C_GetOtherWeChatSimpleInfoResp(int64_t, Packet& packet) {
    relayProfiles(__func__, &weChatFriendMgr::updateOtherSimpleInfo, packet);
}

void loadWeChatFriendMgr() { weChatFriendMgr::construct(); }
