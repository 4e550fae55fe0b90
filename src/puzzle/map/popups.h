// The popups that belong to the map's way. The entry popup and the result are declared in level_run.h.
#pragma once

namespace puzzle {

// ---- entry_popup.cpp
void XCmenuhomepageSelector27_05();  // starts the level of the open entry popup
void closeEntryPopup();
void showFeaturePopup(int64_t wayPoint);
std::string levelCostText();
// True for any answer to a start but 0, with the window that sells what was missing.
bool startRefused(int64_t error, bool fromEntryPopup = false);

// ---- level_jump.cpp
void askToJump();

// ---- gate_tip.cpp
enum GateTipKind { GATE_COUNTDOWN = 1, GATE_WAYS };
void showTimeChannelTipView(GateTipKind kind);
void closeGateTip();

// ---- keys_view.cpp: the four marks of a stretch. Unless `showOnly`, that of the level `target` has just been won.
void collectMoreKeysView(bool showOnly, int64_t target, std::function<void()> then = {});

// ---- daily_mission.cpp, star_rewards.cpp
void Login15_01();
void XCmenuhomepageSelector27_40();
void gui02Init();  // the levels without three stars

// ---- activities.cpp
void openActivity(int64_t level);
void introduceActivities();  // each once, when it has just opened

// ---- menu.cpp. A tip stays away for the rest of the day once its window has opened. Its user default holds that day,
// and 0 since it was shown.
constexpr const char *VIP_TIP = "IsVIPTipbefore", *STARS_TIP = "IsStarsTipbefore",
                     *SIGN_IN_TIP = "IsDailyMaskTipbefore";
void noteTipFollowed(const char* key);

// ---- guides.cpp
void showRescueGuider();  // it ends when the player presses the button that it points at
void showPlay3To4Guider();
void showPlay40Guider();
void showPlay80Guider();

// ---- notices.cpp: each shows its notice only where that is due
void refrshVersionReward();
bool apologizeForVip();  // the operators' letter, which is deleted once it is read; false if there is none
void showChatLoginNotices();

// ---- offers.cpp: each opens at most one gift or pass
void refrshVIPgift(bool firstOfLogin);  // what nobody has asked for, once a day
void offerAtButton();

}  // namespace puzzle
