#include "quests/guide/guide_scripts.h"

#include "battle/sides.h"
#include "battle/stage_run.h"
#include "engine/director.h"
#include "heroes/hero_detail.h"
#include "heroes/hero_shop.h"
#include "heroes/soul_layer.h"
#include "home/hangup_layer.h"
#include "home/hangup_mgr.h"
#include "home/main_scene.h"
#include "home/mine/mine_screen.h"
#include "items/equipment/attribute_layer.h"
#include "items/equipment/equipe_list.h"
#include "items/equipment/equipment_screen.h"
#include "items/equipment/strengthen_layer.h"
#include "modes/arena/arena_screen.h"
#include "modes/campaign/conquest_map.h"
#include "modes/campaign/guard_boss_dialog.h"
#include "modes/challenges/challenge_hub.h"
#include "modes/challenges/hub_screen.h"
#include "modes/challenges/tower_screen.h"
#include "modes/challenges/trial_screen.h"
#include "quests/guide/guide_banner.h"
#include "quests/guide/guide_popup.h"
#include "quests/guide/guide_run.h"
#include "quests/guide/guide_state.h"
#include "quests/guide/guide_tasks.h"
#include "ui/window_stack.h"

namespace guide {
namespace {

constexpr double PATIENCE = 10;  // seconds after which some fingers tap by themselves
// The line of dialogue for a player who lacks idle gold, which pays for temporary hero levels. The fight brings enough
// of it within a minute.
constexpr GuideLine NO_GOLD{1004, 4};

// ---- Actions that many guide steps use

// Starts the guide step that the server has stored for the player.
Beat startNext() {
    return act([] { startRookieStep(GetBasicInfo().unit.RookieStep); });
}
// Stores the player's guide step on the server. Needed after steps whose end the server doesn't notice by itself.
Beat store(int64_t step) {
    return act([step] { GetBasicInfo().setRookie(step); });
}
Beat open(MainTab tab) {
    return act([tab] { openMainTab(tab); });
}
// Opens the idle tasks with the first one in sight, because the guide points at it. The player may have scrolled the
// list.
Beat openIdleTasks() {
    return act([] {
        openMainTab(TAB_HANGUP);
        if (auto idle = openedTab(TAB_HANGUP)) idle->child<TableView>("tasks")->scrollToRow(1);
    });
}
Tap tapMenu(MainTab tab) {
    return Tap([tab] { return getDownMenuPoint(tab); });
}

Beat openPopup() {
    return act([] {
        if (!guideTipIsOpen()) showGuideTip();
    });
}
// Points at the button of the guide's popup, which accepts a task or claims the reward of a finished one.
Tap tapPopupButton() { return Tap("SMHelp03_02"); }
Beat offerTask() { return allOf({openPopup(), tapPopupButton().optional()}); }
Beat insistOnTask() { return allOf({openPopup(), tapPopupButton()}); }
// Opens the screen on which the guide task is done, and closes the guide's popup. The popup is open if the player has
// tapped the banner to continue the task.
Beat resumeTask() { return act(acceptGuideTask); }

// clang-format off

// ---- Guide steps in the first fight

Beat pause(bool paused) {
    return act([paused] { gWorldData->isPause = paused; });
}
Beat autoCast(bool on) {
    return act([on] { gWorldData->isAutoCombat = on; });
}

// True two seconds into the fight, when the first hero's stunt is ready. Shortens its cool-down for that.
bool firstStuntIsReady() {
    constexpr double SECONDS = 2;
    const auto& heroes = gWorldData->skillCards[CardGroupFriend];
    if (heroes.empty()) return false;
    Card& hero = *heroes.front();
    hero.CDTime = std::max(hero.CDTime, hero.SkillID1_CD - SECONDS);
    return hero.isSkillCDTimeUp() && hero.isStanding() && hero.state != StateMove && !hero.isGoingNextRound;
}

// Moves the player on to a guide step without waiting for the server.
Beat reach(int64_t step) {
    return allOf({act([step] { GetBasicInfo().unit.RookieStep = step; }), store(step)});
}

Script firstStunt() {
    return {say(1001, 1), autoCast(false), pause(false), holdUntil(firstStuntIsReady), pause(true),
            Tap("SMGui10001_01").saying(1001, 2), pause(false), reach(STEP_FIRST_TASK)};
}

// True once the heroes have come onto the field of a new stage.
bool heroesHaveEntered() {
    constexpr double SECONDS = 1.5;
    return gWorldData->time >= SECONDS;
}

// The guide step in which the player accepts the first task. The fight may be paused since the login, so it first goes on
// until the heroes have come in. An open popup is closed, because it would cover the banner during the next pause.
Script firstTask() {
    return {pause(false), holdUntil(heroesHaveEntered), resumeTask(), pause(true),
            Tap(getRookieGuideMenuPoint).saying(1002).instead(showGuideTip), pause(false), tapPopupButton(),
            autoCast(false), reach(STEP_FIRST_STAGES)};
}

// ---- Guide steps about heroes

Beat showMarch() {
    return allOf({open(TAB_HEROES), act([] { showHeroTab(HEROES_MARCHING); })});
}
Beat leadToMarch() { return allOf({tapMenu(TAB_HEROES), showMarch()}); }
Tap tapHeroTab(HeroTab tab) {
    return Tap([tab] { return getTopMenuPosition(tab); });
}
Beat showSkills() {
    return act([] { SMGui0303_02(); });
}
// Points at a hero to recruit, and then at the button that closes the details of the new hero, which open by
// themselves.
Beat recruit() { return allOf({Tap(getBuyCardMenuPoint), Tap(getCardDetailLayerClosePoint)}); }

// Points at the button that raises a hero's level, as long as the player can pay for it. The player may touch other
// things meanwhile.
Beat raiseHeroes() {
    constexpr double ANSWERED = .3;
    return [](Runner& runner, std::function<void()> goOn) {
        const auto next = getNextLevelPoint();
        if (!next || !next->enabled) return goOn();
        const Beat settle = [](Runner&, std::function<void()> settled) { director().after(ANSWERED, settled); };
        allOf({Tap(getNextLevelPoint).optional(), settle, showMarch(), raiseHeroes()})(runner, goOn);
    };
}
Script growStronger() { return {tapMenu(TAB_HEROES).optional(), showMarch(), raiseHeroes()}; }

// Tells players to raise their heroes if their army has fallen back behind the stage that a guide step needs.
Script catchUp(int64_t step, int line) {
    return {act([] { guideTable->teamIsTooWeak = true; }), resumeTask(), say(step, line), allOf(growStronger())};
}

Script starUp() {
    constexpr double CELEBRATION = 3;
    return {offerTask(), showMarch(), Tap(getRisingCardMenuPoint).saying(1015, 1), showSkills(),
            Tap(getStarUpMenuPoint), Tap("SMGui0313_03"), hold(CELEBRATION), act(SMGui0313_01),
            say(1015, 2), act(closeHeroDetail), startNext()};
}

Script medalLevel() {
    return {offerTask(), say(1023, 1), leadToMarch(), Tap(getCardDetailMenuPoint), act(SMGui0303_01),
            Tap(getCupLevelupMenuPoint), say(1023, 2), act(closeHeroDetail), startNext()};
}

// ---- Guide steps about the dragon soul

// True if the army is in a stage. Between two stages the dragon soul can't be called.
bool stageIsUnderWay() {
    auto run = gStageRun.lock();
    return !run || !run->isInRoundAnima;
}

void chargeSoul() {
    if (Card* soul = gWorldData->ensigns[CardGroupFriend].card.get()) soul->CDTime = soul->SkillID1_CD;
}

void releaseSoul() {
    chargeSoul();
    gWorldData->startEnsignAnima(CardGroupFriend, Ensign_Atk_Skill);
}

Script soulSkill() {
    constexpr double SHOW = 2.5;
    auto makeReady = [] {
        showSoulMenu(true);
        closeSoulLayer();
        chargeSoul();
    };
    return {resumeTask(), act(makeReady), Tap(getSoulMenuPoint).saying(1029).instead([] {}),
            holdUntil(stageIsUnderWay), act(releaseSoul), hold(SHOW), store(STEP_CLAIM_SOUL)};
}

// ---- Guide steps about the return to the city

Beat leadToReturn(Tap mapButton) {
    return allOf({act(acceptGuideTask), open(TAB_MARCH), mapButton, Tap("SMGui0109_02").optional()});
}
Beat remindOfReturn() { return leadToReturn(Tap(getReviveMenuPoint).optional()); }

Script cityReturn() {
    return {act([] { guideTable->returnWasShown = true; }),
            // The guide's popup is already open if the player has started this step by a tap on the banner.
            onlyIf(cityReturnIsDue,
                   allOf({onlyIf([] { return !guideTipIsOpen(); }, Tap(getRookieGuideMenuPoint).instead(showGuideTip)),
                          insistOnTask()}),
                   offerTask()),
            leadToReturn(Tap(getReviveMenuPoint).saying(1021))};
}

// True if the first idle task is closed. The return to the city has closed all idle tasks and left just enough gold to
// open the first one. If it stayed closed, the player would earn nothing overnight.
bool firstIdleTaskIsClosed() { return GetHangupdMgr().level(Repository.HangUp.ids().front()) == 0; }

Script claimReturn() {
    return {onlyIf(firstIdleTaskIsClosed,
                   allOf({resumeTask(), tapMenu(TAB_HANGUP).saying(1022), openIdleTasks(),
                          Tap([] { return getHangupMenuPoint().levelUp; }).orElse(NO_GOLD)})),
            insistOnTask()};
}

bool teachesReturn() { return GetBasicInfo().unit.RookieStep == STEP_CITY_RETURN && guideTable->returnWasShown; }

// ---- Guide steps about equipment

Beat showColumns() {
    return allOf({open(TAB_ITEMS), act(showEquipmentColumns)});
}
Beat leadToColumns() { return allOf({tapMenu(TAB_ITEMS), showColumns()}); }

Beat showStrengthening() {
    auto show = [] {
        if (getStrengthenMenuPoint()) return refreshStrengthenLayer(FIRST_SLOT);
        showAttributeLayer(FIRST_SLOT);
        showSlotStrengthenLayer(FIRST_SLOT);
    };
    return allOf({resumeTask(), open(TAB_ITEMS), act(show)});
}

// Closes the windows in which a slot was strengthened. They would cover the buttons of the next guide task.
void closeSlotWindows() {
    for (const char* window : {"SMGui08.08", "SMGui08.05"}) mGuiMgr.popGuiByName(window);
}

// ---- Guide steps about challenges

Tap tapHubTab(HubTab tab) {
    return Tap([tab] { return getInstanceTopMenuPoint(tab); });
}

// The arena shows some pages of help, which cover its button until the player has read them.
Script arena() {
    return {offerTask(), tapMenu(TAB_CHALLENGES), act(SMGui05_01), Tap(getJJCEnterMenuPoint),
            Tap(getArenaFightMenuPoint).within(PATIENCE)};
}

Script trialDraw() {
    return {offerTask(), say(1031, 1), tapMenu(TAB_CHALLENGES), tapHubTab(HUB_TRIALS), Tap(getJJCEnterMenuPoint),
            say(1031, 2), Tap(getInstanceRefreshMenuPoint)};
}

Script trialFight() {
    return {resumeTask(), open(TAB_CHALLENGES), act(SMGui05_02), act([] { SMGui0504_01(1); }),
            Tap(getInstanceFightMenuPoint).saying(1032)};
}

Script towerArmy() {
    auto putIn = [](int group) { return Tap([group] { return getSetCardWorkMenuPoint(group); }); };
    return {offerTask(), say(1044, 1), tapMenu(TAB_CHALLENGES), tapHubTab(HUB_TOWER), Tap(getTowerFightMenuPoint),
            awaitSlot(showTowerViewCallback), say(1044, 2), Tap(getChangeArmyMenuPoint), putIn(1), putIn(2), putIn(3),
            Tap(getSetCardWorkLayerClosePoint)};
}

Script towerFight() {
    return {resumeTask(), open(TAB_CHALLENGES), act(SMGui05_03), act([] { SMGui0512_01(1); }),
            Tap(getEnterFightSceneMenuPoint)};
}

Script scriptOf(GuideStep step) {
    auto idle = [](std::shared_ptr<Button> HangupAnchors::*button) { return Tap([button] { return getHangupMenuPoint().*button; }); };
    switch (step) {
        case STEP_FIRST_STUNT:  return firstStunt();
        case STEP_FIRST_TASK:   return firstTask();
        case STEP_FIRST_STAGES: return {autoCast(false)};
        case STEP_CLAIM_FIRST_STAGES:
            return {autoCast(true), act(showGuideTip), tapPopupButton()};

        case STEP_HERO_LEVEL:
            return {insistOnTask(), say(1004, 1), say(1004, 3), leadToMarch(), Tap(getLevelupMenuPoint).saying(1004, 2).orElse(NO_GOLD)};

        case STEP_IDLE_OPEN:      return {insistOnTask(), openIdleTasks(), idle(&HangupAnchors::levelUp).saying(1006).orElse(NO_GOLD)};
        case STEP_IDLE_HARVEST:   return {resumeTask(),   openIdleTasks(), idle(&HangupAnchors::harvest).saying(1007)};
        case STEP_IDLE_AUTOMATIC: return {resumeTask(),   openIdleTasks(), idle(&HangupAnchors::automatic).saying(1008).orElse(NO_GOLD)};

        case STEP_RECRUIT:
            return {offerTask(), say(1010), tapMenu(TAB_HEROES), tapHeroTab(HEROES_ON_SALE), recruit(),
                    startNext()};
        case STEP_RECRUIT_SECOND:
            return {resumeTask(), open(TAB_HEROES), act([] { openHeroShop(); }), recruit(), startNext()};
        case STEP_THIRD_PLACE:
            return {resumeTask(), open(TAB_HEROES), tapHeroTab(HEROES_MARCHING), Tap(getAddWorkCountPoint)};
        case STEP_DEPLOY:
            return {resumeTask(), open(TAB_HEROES), tapHeroTab(HEROES_RESTING), Tap(getSetWorkMenuPoint).within(PATIENCE)};

        case STEP_STAR_UP: return starUp();
        case STEP_GUARD_BOSS:
            if (runHasFallenBack()) return catchUp(step, 3);
            if (guideTable->teamIsTooWeak || !wouldBeatGuardBoss(1)) return catchUp(step, 2);
            return {offerTask(), Tap(getMarchBreakPoint).saying(1017), Tap(getAttackConfirmMenuPoint).within(PATIENCE)};
        // The guard boss's window may still be open after a sweep, which beats guard bosses without a fight.
        case STEP_CLAIM_GUARD_BOSS: return {act(closeGuardBoss), insistOnTask()};
        case STEP_SKILL_LEVEL:
            return {offerTask(), say(1019), leadToMarch(), Tap(getCardDetailMenuPoint), showSkills(),
                    Tap(getSkillUpMenuPoint)};
        case STEP_CLAIM_SKILL_LEVEL: return {act(closeHeroDetail), insistOnTask()};
        case STEP_CITY_RETURN: return runHasFallenBack() ? catchUp(step, 2) : cityReturn();
        case STEP_CLAIM_CITY_RETURN: return claimReturn();
        case STEP_MEDAL_LEVEL: return medalLevel();
        case STEP_ARENA:       return arena();

        case STEP_SOUL_LEVEL:
            return {offerTask(), showMarch(), Tap(getSoulOpenMenuPoint).instead([] { openDragonSoul(true); }),
                    Tap(getSoulLevelUpMenuPoint).saying(1027, 1)};
        case STEP_SOUL_ADVANCE:
            return {resumeTask(), open(TAB_HEROES), act([] { openDragonSoul(); }), Tap("SMGui16_03").saying(1027, 2),
                    Tap(getSoulAdvanceMenuPoint)};
        case STEP_SOUL_SKILL: return soulSkill();

        case STEP_TRIAL_DRAW:  return trialDraw();
        case STEP_TRIAL_FIGHT: return trialFight();
        case STEP_MINE:
            return {offerTask(), open(TAB_MARCH), say(1034), act([] { MineRookieRefreshScrollView(); }),
                    Tap(getGoldMineMenuPoint), Tap(getIknowMenuPoint)};

        case STEP_EQUIP:
            return {offerTask(), say(1036, 1), leadToColumns(), say(1036, 2), Tap(getEquipItemMenuPoint),
                    Tap(getChangeEquipmentMenuPoint)};
        case STEP_EQUIP_ALL:
            return {resumeTask(), showColumns(), say(1037, 1), Tap(getAutoEquipMenuPoint), say(1037, 2),
                    startNext()};

        case STEP_STRENGTHEN:
            return {offerTask(), say(1039, 1), leadToColumns(), Tap(getEquipItemMenuPoint),
                    Tap(getEquipLevelupMenuPoint), say(1039, 2), Tap(getStrengthenMenuPoint)};
        case STEP_STRENGTHEN_SECOND:
        case STEP_STRENGTHEN_THIRD:
            return {showStrengthening(), Tap(getStrengthenMenuPoint)};
        case STEP_NEXT_SLOT:
            return {showStrengthening(), Tap(getSecondItemMenuPoint).saying(1042, 1), say(1042, 2),
                    store(STEP_CLAIM_STRENGTHEN)};

        case STEP_CLAIM_STRENGTHEN: return {act(closeSlotWindows), insistOnTask()};

        case STEP_TOWER_ARMY:  return towerArmy();
        case STEP_TOWER_FIGHT: return towerFight();

        case STEP_CLAIM_HERO_LEVEL:  case STEP_CLAIM_IDLE:        case STEP_CLAIM_RECRUIT:     case STEP_CLAIM_STAR_UP:
        case STEP_CLAIM_ARENA:       case STEP_CLAIM_MEDAL_LEVEL: case STEP_CLAIM_SOUL:        case STEP_CLAIM_TRIAL:
        case STEP_CLAIM_MINE:        case STEP_CLAIM_EQUIP:       case STEP_CLAIM_TOWER:
            return {insistOnTask()};
        default:
            return {};
    }
}
// clang-format on

}  // namespace
}  // namespace guide

guide::Script rookieScript(int64_t step) { return guide::scriptOf(GuideStep(step)); }

void leadToLevels() {
    const int64_t step = GetBasicInfo().unit.RookieStep;
    if (NoRookie || step <= STEP_HERO_LEVEL || step > STEP_CITY_RETURN || guideIsLeading() || guideTipIsOpen()) return;
    guideTable->currStep = 0;
    // If the player has skipped the free heroes, the advice over the fight leads to them. They help more than levels.
    const auto advice = getAdvicePoint();
    if (step > STEP_RECRUIT_SECOND && freeHeroIsOnSale() && advice && advice->visible)
        return guide::run({guide::Tap(getAdvicePoint).optional()});
    guide::run(guide::growStronger());
}

void pointToBanner() { guide::run({guide::Tap(getRookieGuideMenuPoint).optional()}); }
void pointTo(const std::string& handler) { guide::run({guide::Tap(handler).optional()}); }

void step1021() {
    if (guide::teachesReturn()) guide::run({guide::remindOfReturn()});
}

void step10211() {
    if (guide::teachesReturn()) guide::run({guide::tapMenu(TAB_MARCH).optional(), guide::remindOfReturn()});
}
