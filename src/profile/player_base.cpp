#include "profile/player_base.h"

#include "engine/pictures.h"
#include "host/settings.h"
#include "login/chosen_server.h"
#include "net/network_wait.h"
#include "net/player.h"
#include "net/replies.h"
#include "profile/basic_info.h"
#include "quests/older/lesson_marks.h"
#include "runtime/declared.h"
#include "runtime/result_codes.h"
#include "runtime/user_default.h"
#include "social/wechat_friend_mgr.h"

int64_t playerBase::GetPlayerId() const { return g_client.GetPlayerId(); }

void playerBase::sendSetPlayerName(const std::string& name, std::optional<int64_t> face) const {
    ShowNetWorking();
    if (face) sendServer("SetPlayerName", name, *face);
    else sendServer("SetPlayerName", name);
}

void playerBase::sendSetFaceImage(int64_t face) const {
    ShowNetWorking();
    sendServer("SetFaceImage", face);
}

namespace {
struct FirstName {
    std::string name;
    int64_t face = 0;
};
Declared<FirstName> firstName;  // what the server hasn't answered yet
}  // namespace

void playerBase::sendFirstName(const std::string& name, int64_t face) const {
    *firstName = {name, face};
    sendSetPlayerName(name);
    sendSetFaceImage(face);
}

void playerBase::repeatFirstName() const {
    const auto [name, face] = *firstName;
    // The server may have taken the name although its answer was lost. The same name would then count as a change of
    // name, and only the first change is free.
    if (!name.empty() && isUnnamed(GetBasicInfo().unit)) sendSetPlayerName(name);
    if (face) sendSetFaceImage(face);
}

// Returns whether the server has accepted a portrait, and stores it on the device. The server list shows the portrait
// of this device's player, so it is stored with the device's settings.
static bool taken(int64_t error, int64_t face) {
    if (refused(error, {{PLAYER_NAME_ERROR, "该名字已有人使用，请换一个"}})) return false;
    setServerRecord(G_DeviceID, G_ServerID, "faceImage", face);
    settings().flush();
    return true;
}

void playerBase::SetPlayerNameCallBack(int64_t error, const Value& extra) {
    firstName->name.clear();
    if (!taken(error, unit.faceImage)) return;
    if (const std::string wanted = text(field(extra, "refusedName")); !wanted.empty())
        tellPlayer("“" + wanted + "”已有人使用，暂名“" + unit.playerName + "”。首次改名免费！");
    ::SetPlayerNameCallBack(extra);
}

void playerBase::SetFaceImageCallBack(int64_t error, const Value& extra) {
    firstName->face = 0;
    if (taken(error, unit.faceImage)) ::SetFaceImageCallBack(extra);
}

std::string getSysytemAvatarSpriteFrameWithIndex(int64_t face) {
    char name[32];
    std::snprintf(name, sizeof name, "Player_%03d.jpg", int(std::max<int64_t>(face, 1)));
    return name;
}

void SetAvatar(Sprite& sprite, int64_t playerId, std::optional<int64_t> face) {
    // The system portrait is shown first, because a profile of the chat service may lack a picture.
    const std::string picture = getSysytemAvatarSpriteFrameWithIndex(face.value_or(GetPlayerBase().GetFaceImage()));
    sprite.show(pictureExists(picture) ? picture : getSysytemAvatarSpriteFrameWithIndex(1));
    weChatFriendMgr::current().showPlayerWeChatInfo(sprite, playerId ? playerId : g_client.GetPlayerId());
}

void loadPlayerBase() {
    playerBase::construct();
    playerBase::registerNotify("init");
    playerBase::registerNotify("SetPlayerName", &playerBase::SetPlayerNameCallBack);
    playerBase::registerNotify("SetFaceImage", &playerBase::SetFaceImageCallBack);
}
