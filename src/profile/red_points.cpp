#include "profile/red_points.h"

#include "heroes/card_mgr.h"
#include "heroes/raise_prices.h"
#include "heroes/readiness.h"
#include "home/coin_info.h"
#include "home/hangup_mgr.h"
#include "home/hangup_rules.h"
#include "home/mine/mine_rules.h"
#include "items/drops.h"
#include "items/equipment/equipment_plans.h"
#include "items/equipment/item_mgr.h"
#include "items/package_mgr.h"
#include "login/server_values.h"
#include "modes/challenges/challenge_hub.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "quests/guide/gates.h"
#include "quests/older/lesson_marks.h"
#include "quests/seven_sign.h"
#include "quests/task_lists.h"
#include "quests/welfare.h"
#include "runtime/game_clock.h"
#include "social/chat_store.h"
#include "social/friend_list.h"
#include "social/mail_mgr.h"

// True if the player can afford to open the next idle task. Later tasks cost more, so they aren't checked.
bool GetIsShowRedPoint_Hangup() {
    if (!whyIdleTasksAreShut().empty()) return false;
    auto& tasks = GetHangupdMgr().units;
    auto closed = std::ranges::find_if(tasks, [](auto& entry) { return entry.second.level <= 0; });
    return closed != tasks.end() && GetCoinInfo().covers(hangupPrice(*Repository.HangUp[closed->first], 0));
}

bool GetIsShowRedPoint_Shop() {
    constexpr int64_t HERO_KEY = 520019, EQUIPMENT_SCROLL = 520022;
    return std::ranges::any_of(GetPackageMgr().units, [](auto& entry) {
        return entry.first >= HERO_KEY && entry.first <= EQUIPMENT_SCROLL && entry.second.Count > 0;
    });
}

// True if the mine contains as much gold as a key takes and the player has one, or if the treasure hunt is over.
bool GetIsShowRedPoint_JK() {
    if (!whyMineIsShut().empty()) return false;
    const int64_t huntEnds = flagOfEvent(COOL_HUNT_TREASURE, HUNT_END);
    return (huntEnds > 0 && gameTime() >= huntEnds) ||
           (heldGoods(MINE_KEY) > 0 && flagOfEvent(COOL_MINE_STORAGE, MINE_HELD) >= MINE_KEY_TAKES);
}

bool GetIsShowRedPoint_SL() {
    return whyChallengesAreShut().empty() &&
           std::ranges::any_of(std::array{HUB_ARENA, HUB_TRIALS, HUB_TOWER}, hubTabHasPoint);
}

bool GetIsShowRedPoint_Card() {
    return whyHeroesAreShut().empty() &&
           std::ranges::any_of(GetCardMgr().units, [](auto& entry) { return canBeRaised(entry.second); });
}
bool GetIsShowRedPoint_Ensign() { return whyDragonSoulIsShut().empty() && UpEnsignSatisfied(); }

bool GetIsShowRedPoint_Item() { return whyEquipmentIsShut().empty() && !buildAutoEquipPlan().empty(); }

// ---- Goods in the bag

// True if the player lacks this hero, or if the hero marches, because copies of marching heroes pay for advancement.
static bool isWanted(int64_t hero) {
    bool owned = false, marches = false;
    for (auto& [uuid, own] : GetCardMgr().units)
        if (sameHero(own.DataID, hero)) owned = true, marches |= own.marches();
    return marches || !owned;
}

// True if these medals pay for a level of each marching hero. Smaller amounts aren't worth a red point, because stages
// drop small pills all the time.
static bool raisesAll(int64_t medals) {
    int64_t price = 0;
    for (auto& [uuid, hero] : GetCardMgr().units)
        if (CheckIsCard(hero.DataID) && hero.marches() && hero.Level < CardMaxLevel)
            price += getLevelupCost(getCardStar(hero.DataID), hero.Level, 1);
    return price > 0 && price <= medals && whyMedalLevelsAreShut().empty();
}

// False if a box with this drop contains equipment and the bag is full.
static bool hasRoomFor(int64_t drop) {
    return std::ssize(GetItemMgr().getCanEquipeItems()) < GetBasicInfo().unit.ItemPackageNum ||
           !GetAllItemsWithDropID({drop}).byType.contains(DROP_EQUIPMENT);
}

bool isWorthUsing(int64_t goods) {
    const auto row = Repository.Goods[goods];
    // Players who began in the town save fragments and pills for its heroes.
    const bool saves = growsInTown(GetBasicInfo().unit);
    switch (row->Use == 1 ? row->Subclass : 0) {
        case HERO_FRAGMENT:
            return !saves && UpStarSatisfied(row->Value).ready && isWanted(row->Value);
        case FOR_HERO_LEVELS:
            return !saves && raisesAll(heldGoods(goods) * row->Value / EXPERIENCE_A_MEDAL);
        case OPENS_AS_BOX:
            return row->Value ? hasRoomFor(row->Value) : meetsCodeCondition(goods);
        case FOR_OTHER_SCREENS:  // valuables, which bring as many coins as a key to the gold mine
            return heldGoods(goods) * row->SellPrice >= MINE_KEY_TAKES;
    }
    return false;
}

bool GetIsShowRedPoint_Bag() {
    return std::ranges::any_of(GetPackageMgr().getAllPackageData(), isWorthUsing, &GoodsRecord::DataId);
}

// ---- Mails, tasks and calendars

template <class Test>
static bool anyMail(Test fits) {
    return std::ranges::any_of(GetMailMgr().units, [&](auto& entry) { return fits(entry.second); });
}
bool GetIsShowRedPoint_YX() {
    return anyMail([](const MailRecord& mail) {
        return (mail.type == MAIL_TYPE_SYS || mail.type == MAIL_TYPE_SYS3 || isTextMail(mail)) && mail.open_time <= 0;
    });
}
// True if another player asks to become a friend, or if a friend's gift can still be accepted today.
bool GetIsShowRedPoint_Social() {
    return whyFriendsAreShut().empty() && (GetIsHaveMailByType(MAIL_TYPE_FRIEND) || canTakeGift());
}

bool GetIsShowRedPoint_ChatModePrivate() {
    return integer(field(serverValues.G_ExtData, "G_OpenChat")) == 1 &&
           std::ranges::any_of(getPrivateChatPartners(), &ChatPartner::isNew);
}

bool GetIsShowRedPoint_Task() { return GetTaskRedPoint(); }
bool GetIsShowRedPoint_Welfare() {
    return GetGui71IsShow_Welfare() && std::ranges::any_of(getWelfareTable(), &WelfareTask::isClaimable);
}

bool GetIsShowRedPoint_Sign() { return gameDayOf(GetBasicInfo().unit.SignTime) < gameDayOf(gameTime()); }
bool GetIsShowRedPoint_SevenSign() { return std::ranges::count(GetSevenSignInfo().days, SIGN_TODAY) > 0; }

bool GetIsShowRedPoint_Building(int button) {
    switch (button) {
        case MainLayer_Menu:
            return GetIsShowRedPoint_Social() || GetIsShowRedPoint_YX() || GetIsShowRedPoint_ChatModePrivate();
        case MainLayer_Task:
            return GetIsShowRedPoint_Task();
        case MainLayer_Sign:
            return GetIsShowRedPoint_Sign() || GetIsShowRedPoint_SevenSign();
        case MainLayer_March:
            return GetIsShowRedPoint_JK();
        case MainLayer_Card:
            return GetIsShowRedPoint_Card();
        case MainLayer_Item:
            return GetIsShowRedPoint_Item();
        case MainLayer_SL:
            return GetIsShowRedPoint_SL();
        case MainLayer_Shop:
            return GetIsShowRedPoint_Shop();
        case MainLayer_Hangup:
            return GetIsShowRedPoint_Hangup();
        default:
            return false;
    }
}
