#include "modes/challenges/march_mgr.h"

#include "battle/result_upload.h"
#include "heroes/card_mgr.h"
#include "profile/army_record.h"

int getMarchEnemyLv(int64_t stage, int64_t roleLevel) {
    constexpr int64_t TOP = 60;
    // clang-format off
    // How many levels the enemies of the 15 stages are above or below the player. The first row is for players below
    // level 30.
    constexpr int OFFSETS[4][15] = {{-10,  -8, -6, -4, -3,  0,  4,  5,  6,  7,  8, 9, 10, 11, 12},
                                    // The enemies' levels for players of level 30 to 49.
                                    {-10,  -9, -8, -7, -6, -5, -3,  0,  4,  5,  8, 9, 10, 11, 12},
                                    // The enemies' levels for players of level 50 to 59, and then from 60 on.
                                    {-10, -10, -9, -8, -7, -6, -5, -4, -3, -2,  0, 5,  8, 11, 15},
                                    {-10,  -9, -8, -7, -7, -5, -5, -3, -3, -1, -1, 0,  2,  4,  6}};
    // clang-format on
    const int row = (roleLevel >= 30) + (roleLevel >= 50) + (roleLevel >= TOP);
    const int64_t level = roleLevel + OFFSETS[row][std::clamp<int64_t>(stage % 100, 1, 15) - 1];
    return int(std::max<int64_t>(roleLevel >= TOP ? std::min(level, TOP) : level, 1));
}

static void marchAllowed(int64_t error, const Value& extra, const MarchRecord*) {
    if (refused(error, {}, "错误代码") || !MarchReadyGoCallBack) return;
    CheckCardsBeforeFighting(ArmyType_March);
    MarchReadyGoCallBack(extra);
}

void loadMarchMgr() {
    marchMgr::construct();
    marchMgr::registerNotify("init");
    marchMgr::registerNotify("readyGo", marchAllowed);
    registerReplies<marchMgr>({resultReply("upload", MarchUploadCallBack),
                               {"reset", &MarchResetCallBack, {}, "错误代码"},
                               {"reward", &GetRewardCallBack, {}, "错误代码"},
                               {"jump", &JumpCallBack, {}, "错误代码"},
                               {"clean", &CleanCallBack, {}, "错误代码"}});
}
