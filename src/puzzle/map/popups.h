// The popups of the level map. The entry popup and the result are declared in level_run.h.
#pragma once

#include "puzzle/puzzle_player.h"

namespace puzzle {

// ---- The popup through which a level is entered (entry_popup.cpp)
void XCmenuhomepageSelector27_05();  // starts the level of the open entry popup
void closeEntryPopup();
void showFeaturePopup(int64_t wayPoint);
std::string levelCostText();
// Handles the server's answer to a level's start. If it isn't 0, opens the window that sells what is missing, or tells
// the reason, and returns true.
bool startRefused(int64_t error, bool fromEntryPopup = false);

// ---- Skipping a level (level_jump.cpp)
void askToJump();

// ---- The window of a closed gate (gate_tip.cpp)
enum GateTipKind { GATE_COUNTDOWN = 1, GATE_WAYS };
void showTimeChannelTipView(GateTipKind kind);
void closeGateTip();

// ---- keys_view.cpp: shows the marks that lead to a planet's key, one for every tenth level. Unless `showOnly`, the
// player has just won a mark by passing the level `target`.
void collectMoreKeysView(bool showOnly, int64_t target, std::function<void()> then = {});

// ---- Today's mission, and the rewards for stars (daily_mission.cpp, star_rewards.cpp)
void Login15_01();
void XCmenuhomepageSelector27_40();
void gui02Init();  // opens the list of levels without three stars

// ---- The windows of the activity levels (activities.cpp)
void openActivity(int64_t level);
void introduceActivities();  // introduces each activity once, when it has just opened
// True if the next reward of an activity can be claimed. What isn't claimed ends with the week.
bool activityTierReached(const Activity& activity, Ladder ladder);

// ---- menu.cpp: tips at the map's buttons. After the player has opened a tip's window, the tip stays away for the rest
// of the day. The tip's user default holds that day, or 0 once the tip was shown again.
constexpr const char *VIP_TIP = "IsVIPTipbefore", *STARS_TIP = "IsStarsTipbefore",
                     *SIGN_IN_TIP = "IsDailyMaskTipbefore";
void noteTipFollowed(const char* key);

// ---- Dialogues over the map (guides.cpp)
void showRescueGuider();  // introduces the rescue missions; ends when the player presses their button
void showPlay3To4Guider();
void showPlay40Guider();
void showPlay80Guider();

// ---- notices.cpp: each function shows its notice only if that is due
void refrshVersionReward();
bool apologizeForVip();  // shows a letter of the operators, which is then deleted; false if there is none
void showChatLoginNotices();

// ---- offers.cpp: each function offers one gift pack or VIP pass at most
void refrshVIPgift(bool firstOfLogin);  // offers a gift pack or VIP pass without being asked, once a day
void offerAtButton();

}  // namespace puzzle
