// Follows the main screen's guide for new players as the simulated player, step by step.
#include "heroes/card_record.h"
#include "home/hangup_rules.h"
#include "items/equipment/equipment_plans.h"
#include "items/equipment/item_mgr.h"
#include "profile/army_record.h"
#include "quests/guide/guide_steps.h"
#include "quests/task_ids.h"
#include "server/answers/shops.h"
#include "server/line_ups.h"
#include "tools/balance/habits.h"

namespace {

// Does one step of the guide. Returns false if the step has to be done in the main screen's fights, which `Climb`
// plays.
bool doGuideStep(Player& player, int64_t step, int64_t task) {
    constexpr int64_t FIRST_HERO = 1001, FIRST_IDLE_TASK = 100001;
    switch (step) {
        case STEP_FIRST_STAGES:
        case STEP_GUARD_BOSS:
        case STEP_CITY_RETURN:
            return false;
        case STEP_FIRST_STUNT:
        case STEP_FIRST_TASK:
        case STEP_SOUL_SKILL:
        case STEP_MINE:
        case STEP_NEXT_SLOT:
            player.ask(SYS_BASIC, "setRookie", step + 1);
            break;
        case STEP_HERO_LEVEL:
            player.ask(SYS_CARD, "upTempLevel", FIRST_HERO, 1);
            break;
        case STEP_IDLE_OPEN:
            player.ask(SYS_HANGUP, "hangupLevelup", FIRST_IDLE_TASK, 1);
            break;
        case STEP_IDLE_HARVEST:
            player.pass(Repository.HangUp[FIRST_IDLE_TASK]->Time);
            player.ask(SYS_HANGUP, "manualHangup", FIRST_IDLE_TASK);
            break;
        case STEP_IDLE_AUTOMATIC:
            player.ask(SYS_HANGUP, "setAutoHangup", FIRST_IDLE_TASK);
            break;
        case STEP_RECRUIT:
        case STEP_RECRUIT_SECOND:
            player.ask(SYS_PACKAGE, "buyItemInShop", shopEvent(1) + 1 + step - STEP_RECRUIT);
            break;
        case STEP_THIRD_PLACE:
            player.ask(SYS_BASIC, "AddWorkCardCount");
            break;
        case STEP_DEPLOY:
            player.ask(SYS_CARD, "setisWork", heroesOf(player.records()).back()->UUID, 0);
            break;
        case STEP_STAR_UP:
            player.ask(SYS_CARD, "StarUp", FIRST_HERO);
            break;
        case STEP_SKILL_LEVEL:
            player.ask(SYS_CARD, "skillLevelup", player.march().front()->UUID);
            break;
        case STEP_MEDAL_LEVEL:
            player.ask(SYS_CARD, "upLevel", player.march().front()->UUID, 1);
            break;
        case STEP_ARENA:
            fightInArena(player);
            break;
        case STEP_SOUL_LEVEL:
            player.ask(SYS_CARD, "flagLevel", DRAGON_SOUL);
            break;
        case STEP_SOUL_ADVANCE:
            player.ask(SYS_CARD, "flagQuality", DRAGON_SOUL);
            break;
        case STEP_TRIAL_DRAW:
            player.ask(SYS_INSTANCE, "FBRefresh", 1, 1);
            break;
        case STEP_TRIAL_FIGHT:
            fightTrial(player, 1, 1);
            break;
        case STEP_EQUIP:
            player.renewClient();
            player.ask(SYS_ITEMGROUP, "equipe", FIRST_SLOT.column, 1, GetItemMgr().getCanEquipeItems(1).at(0));
            break;
        case STEP_EQUIP_ALL:
            tendEquipment(player);
            break;
        case STEP_STRENGTHEN:
        case STEP_STRENGTHEN_SECOND:
        case STEP_STRENGTHEN_THIRD:
            player.ask(SYS_ITEMGROUP, "lvUp", FIRST_SLOT.column, 1, Value{{std::to_string(EQUIP_STONE_FIRST), 1}});
            break;
        case STEP_TOWER_ARMY:
            lineUpFor(player, ArmyType_Tower);
            break;
        case STEP_TOWER_FIGHT:
            fightInTower(player);
            break;
        default:
            player.ask(SYS_TASK, "getGuideTaskReward", task);
    }
    return true;
}

}  // namespace

void followGuide(Player& player) {
    constexpr double READING = 4;  // the seconds in which the player reads a step's text
    for (int64_t step; (step = player.basic().RookieStep) < STEP_GUIDE_OVER; player.pass(READING)) {
        const int64_t task = GuideTaskID(int(player.flags(COOL_ROOKIE_REWARD)[0]));
        player.errand = "guide";
        if (player.bestStage() <= Repository.Guidetask[task]->LastID || !doGuideStep(player, step, task)) return;
        if (player.basic().RookieStep == step) throw std::runtime_error("the guide sticks at " + std::to_string(step));
        while (player.tries(SYS_BASIC, "getGuideRewardBox")) {
        }
    }
}
