#include "profile/red_points.h"

#include "heroes/card_mgr.h"
#include "heroes/readiness.h"
#include "home/coin_info.h"
#include "home/hangup_mgr.h"
#include "home/hangup_rules.h"
#include "home/mine/mine_rules.h"
#include "items/equipment/item_group_mgr.h"
#include "items/equipment/item_mgr.h"
#include "items/package_mgr.h"
#include "login/login.h"
#include "modes/challenges/challenge_hub.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/feature_gates.h"
#include "quests/guide/guide_state.h"
#include "quests/seven_sign.h"
#include "quests/task_lists.h"
#include "quests/welfare.h"
#include "runtime/game_clock.h"
#include "social/chat_store.h"
#include "social/mail_mgr.h"

static const BasicRecord& player() { return GetBasicInfo().unit; }
static int64_t today() { return gameDayOf(gameTime()); }

// The first task that is still closed decides: later ones cost more.
void InitIsShowRedPoint_Hangup() {
    redPoints->hangup = false;
    if (!checkOpenHangUp(player())) return;
    for (auto& [id, task] : GetHangupdMgr().units) {
        if (task.level > 0) continue;
        redPoints->hangup = GetCoinInfo().covers(hangupPrice(*Repository.HangUp[id], 0));
        return;
    }
}

void InitIsShowRedPoint_Shop() {
    constexpr int64_t HERO_KEY = 520019, EQUIPMENT_SCROLL = 520022;
    auto& goods = GetPackageMgr().units;
    redPoints->shop = std::ranges::any_of(goods, [](auto& entry) {
        return entry.first >= HERO_KEY && entry.first <= EQUIPMENT_SCROLL && entry.second.Count > 0;
    });
}

void InitIsShowRedPoint_JK() {
    redPoints->mine = false;
    if (!CheckOpenJK(player())) return;
    CooldownRecord* hunt = GetCooldownMgr().GetCoolDownInfoByID(COOL_HUNT_TREASURE);
    CooldownRecord* store = GetCooldownMgr().GetCoolDownInfoByID(COOL_MINE_STORAGE);
    GoodsRecord* keys = GetPackageMgr().getUnit(MINE_KEY);
    redPoints->huntEnds = hunt ? hunt->Flag[2] : 0;
    redPoints->mine = keys && keys->Count > 0 && store && store->Flag[1] > 0;
}
bool GetIsShowRedPoint_JK() {
    return redPoints->mine || (redPoints->huntEnds > 0 && gameTime() >= redPoints->huntEnds);
}

// Lit until each entry of the challenge hub has been visited since 05:00.
void InitIsShowRedPoint_SL() {
    redPoints->challenges = CheckOpenSLT(player(), GuideTipTable->hasReceived) &&
                            std::ranges::any_of(std::array{HUB_ARENA, HUB_TRIALS, HUB_TOWER}, hubTabIsNew);
}

void InitIsShowRedPoint_Card() {
    redPoints->card =
        CheckOpenCard(player()) && std::ranges::any_of(GetCardMgr().units, [](auto& entry) {
            const CardRecord& hero = entry.second;
            return CheckIsCard(hero.DataID) && hero.isWork == 0 && UpSatisfied(hero.DataID, hero.UUID).any();
        });
}
void InitIsShowRedPoint_Ensign() { redPoints->ensign = CheckOpenEnsign(player()) && UpEnsignSatisfied(); }

// An open slot is empty, or the best free piece would be better at that slot's level.
void InitIsShowRedPoint_Item() {
    redPoints->item = false;
    if (!CheckOpenItem(player())) return;
    const itemMgr& pieces = GetItemMgr();
    const itemGroupMgr& columns = GetItemGroupMgr();
    for (int slot = 1; slot <= EQUIP_SLOTS; ++slot) {
        const auto free = pieces.getCanEquipeItems(slot);
        if (free.empty()) continue;
        const int64_t best = std::ranges::max(free, {}, [&](int64_t piece) { return pieces.getItemWorth(piece, 1); });
        for (int column = 1; column <= columns.GetMaxItemGroupNum().usable; ++column) {
            const ColumnSlot at{COLUMN_KEY + column, slot};
            const int64_t worn = columns.pieceIn(at), level = columns.GetItemLv(at).level;
            redPoints->item |= !worn || pieces.getItemWorth(worn, level) < pieces.getItemWorth(best, level);
        }
    }
}

template <class Test>
static bool anyMail(Test fits) {
    return std::ranges::any_of(GetMailMgr().units, [&](auto& entry) { return fits(entry.second); });
}
void InitIsShowRedPoint_YX() {
    redPoints->mail = anyMail([](const MailRecord& mail) {
        return (mail.type == MAIL_TYPE_SYS || mail.type == MAIL_TYPE_SYS3 || isTextMail(mail)) && mail.open_time <= 0;
    });
}
void InitIsShowRedPoint_Social() {
    redPoints->friendRequest = redPoints->friendGift = false;
    if (!CheckOpenSocial(player())) return;
    redPoints->friendRequest = anyMail([](const MailRecord& mail) { return mail.type == MAIL_TYPE_FRIEND; });
    redPoints->friendGift = anyMail([](const MailRecord& mail) { return mail.type == MAIL_TYPE_STAMINA; });
}
bool GetIsShowRedPoint_Social() {
    return player().RoleLV >= OpenLv_Social && (redPoints->friendRequest || redPoints->friendGift);
}

void InitIsShowRedPoint_ChatModePrivate() {
    redPoints->privateChat = std::ranges::any_of(getPrivateChatPartners(), &ChatPartner::isNew);
}
bool GetIsShowRedPoint_ChatModePrivate() {
    return redPoints->privateChat && integer(field(serverValues.G_ExtData, "G_OpenChat")) == 1;
}

void InitIsShowRedPoint_Task() { redPoints->task = GetTaskRedPoint(); }
void InitIsShowRedPoint_Welfare(bool reset) {
    if (GetGui71IsShow_Welfare() && (reset || !redPoints->welfare))
        redPoints->welfare = std::ranges::any_of(getWelfareTable(), &WelfareTask::isClaimable);
}

void InitIsShowRedPoint_Sign() { redPoints->sign = gameDayOf(player().SignTime) < today(); }
void InitIsShowRedPoint_SevenSign() { redPoints->sevenSign = std::ranges::count(GetSevenSignInfo().days, SIGN_TODAY); }

void refreshAllRedPoints() {
    for (auto refresh :
         {InitIsShowRedPoint_Social, InitIsShowRedPoint_YX, InitIsShowRedPoint_Card, InitIsShowRedPoint_Ensign,
          InitIsShowRedPoint_Hangup, InitIsShowRedPoint_Sign, InitIsShowRedPoint_SevenSign, InitIsShowRedPoint_JK,
          InitIsShowRedPoint_Shop, InitIsShowRedPoint_SL, InitIsShowRedPoint_Item, InitIsShowRedPoint_Task})
        refresh();
    InitIsShowRedPoint_Welfare();
}

bool GetIsShowRedPoint_Building(int button) {
    switch (button) {
        case MainLayer_Menu:
            return GetIsShowRedPoint_Social() || redPoints->mail || GetIsShowRedPoint_ChatModePrivate();
        case MainLayer_Task:
            return redPoints->task;
        case MainLayer_Sign:
            return redPoints->sign || redPoints->sevenSign;
        case MainLayer_March:
            return GetIsShowRedPoint_JK();
        case MainLayer_Card:
            return redPoints->card;
        case MainLayer_Item:
            return redPoints->item;
        case MainLayer_SL:
            return redPoints->challenges;
        case MainLayer_Shop:
            return redPoints->shop;
        case MainLayer_Hangup:
            return redPoints->hangup;
        default:
            return false;
    }
}
