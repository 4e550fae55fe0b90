#include "social/friend_list.h"

#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/player_base.h"
#include "runtime/chance.h"
#include "runtime/game_clock.h"
#include "social/mail_mgr.h"
#include "social/sent_applications.h"
#include "social/social_mgr.h"

static FriendEntry friendEntry(const FriendRecord& record, FriendStatus status = FRIEND_NOTHING_TODAY) {
    FriendEntry entry{record, status};
    if (entry.FriendFace == 0) entry.FriendFace = FaceImage1;
    return entry;
}

static void sortByStrength(std::vector<FriendEntry>& entries) {
    std::ranges::stable_sort(entries, std::greater(), [](auto& one) { return std::pair(one.Strenth, one.Lv); });
}

int64_t getFriendsNum() { return GetSocialMgr().getFriendCount(); }

std::optional<FriendEntry> getCommonSocialDataWithPlayerID(int64_t id) {
    const FriendRecord* record = GetSocialMgr().getUnit(id);
    return record ? std::optional(friendEntry(*record)) : std::nullopt;
}

FriendEntry getMyCommonSocialData() {
    const PlayerBaseRecord& base = GetPlayerBase().unit;
    return friendEntry({.FriendId = GetPlayerBase().GetPlayerId(),
                        .FriendName = base.playerName,
                        .PeachTime = gameTime(),
                        .MaxMapId = GetBasicInfo().unit.MaxMap,
                        .MaxStart = GetBasicInfo().unit.StarCount,
                        .FriendFace = base.faceImage,
                        .VipLevel = base.vipLevel});
}

const FriendRecord* getFriendInfoWithIndex(int64_t index) {
    if (index < 1 || index > getFriendsNum()) return nullptr;
    return &std::next(GetSocialMgr().units.begin(), index - 1)->second;
}

std::vector<FriendEntry> getAllSocials() {
    std::vector<FriendEntry> entries;
    for (auto& [id, record] : GetSocialMgr().units) entries.push_back(friendEntry(record));
    sortByStrength(entries);
    return entries;
}

std::vector<FriendEntry> getAllSocialsAndStaminaStatus() {
    std::vector<FriendEntry> entries = getAllSocials();
    const std::vector<MailRecord> gifts = getAllMailsWithType({MAIL_TYPE_STAMINA});
    for (FriendEntry& entry : entries) {
        if (mayGetGiftToday(entry)) entry.status = FRIEND_MAY_GET_GIFT;
        const auto gift = std::ranges::find(gifts, entry.FriendId, &MailRecord::sender);
        if (gift == gifts.end()) continue;
        entry.status = FRIEND_GIFT_WAITS;
        entry.mailUID = gift->UID;
    }
    std::ranges::stable_sort(entries, {}, &FriendEntry::status);
    return entries;
}

std::vector<FriendEntry> getRequestFriendsInfo() {
    std::vector<FriendEntry> entries;
    for (const MailRecord& mail : getAllMailsWithType({MAIL_TYPE_FRIEND})) {
        const MailRecord::Sender looks = mail.senderLooks();
        const FriendRecord applicant{.FriendId = mail.sender,
                                     .FriendName = mail.sender_name,
                                     .FriendFace = looks.face,
                                     .Lv = looks.level,
                                     .Strenth = looks.strength,
                                     .LastLoginTime = looks.lastLogin};
        entries.emplace_back(friendEntry(applicant, FRIEND_APPLIES)).mailUID = mail.UID;
    }
    sortByStrength(entries);
    return entries;
}

static FriendEntry strangerEntry(const FriendRecord& record) {
    const bool applied = getAddFriendInfo(record.FriendId).state == APPLICATION_SENT;
    return friendEntry(record, applied ? FRIEND_APPLIED : FRIEND_MAY_APPLY);
}

std::vector<FriendEntry> recommendedPlayers(const Value& answer) {
    std::vector<FriendEntry> entries;
    for (const Value& one : answer) entries.push_back(strangerEntry(fromStored<FriendRecord>(one)));
    return entries;
}

FriendEntry foundPlayer(const Value& answer) {
    return strangerEntry({.FriendId = integer(field(answer, "PlayerID")),
                          .FriendName = text(field(answer, "PlayerName")),
                          .MaxMapId = integer(field(answer, "MaxMap")),
                          .MaxStart = integer(field(answer, "StarCount")),
                          .FriendFace = integer(field(answer, "FaceImage")),
                          .PersonalWords = text(field(answer, "PersonalWords")),
                          .Lv = integer(field(answer, "RoleLV")),
                          .Strenth = integer(field(answer, "Strenth")),
                          .LastLoginTime = integer(field(answer, "LastLoginTime"))});
}

// ---- Stamina gifts for friends

static GiftCount giftsLeft(int64_t counter) {
    const int64_t most = GetGiftCountWith(getFriendsNum());
    return {std::max<int64_t>(most - valueOfEvent(counter), 0), most};
}
GiftCount getRemainStaminaSendCount() { return giftsLeft(COOL_EVENT_SEND_STAMINA); }
GiftCount getRemainStaminaReceiveCount() { return giftsLeft(COOL_EVENT_RECEIVE_STAMINA); }
bool canTakeGift() { return GetIsHaveMailByType(MAIL_TYPE_STAMINA) && getRemainStaminaReceiveCount().remaining > 0; }

bool mayGetGiftToday(const FriendRecord& record) { return gameDayOf(record.PeachTime) < gameDayOf(gameTime()); }
int64_t anyGiftKind() { return anyOf(1, 2); }

Value giftsForAllFriends() {
    Value gifts = Value::array();
    for (const FriendEntry& one : getAllSocials())
        if (one.FriendId != GetPlayerBase().GetPlayerId() && mayGetGiftToday(one))
            gifts.push_back({{"rdm", anyGiftKind()}, {"FriendId", one.FriendId}});
    return gifts;
}

// ---- Texts and pictures in the rows of friends

std::string getVIPicon(int64_t level) { return level == 1 ? "XCUI16_80.png" : level == 2 ? "XCUI16_81.png" : ""; }

std::string lastLoginText(int64_t time) {
    const int64_t days = std::min<int64_t>((gameTime() - time) / ONE_DAY_SEC, 9);
    return days <= 0 ? "1天内" : std::to_string(days) + "天前";
}
