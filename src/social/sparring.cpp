// Friendly fights. Nothing is won or lost, and the server isn't involved.
#include "battle/rules/world.h"
#include "battle/view/older_host.h"
#include "heroes/older/formation_screen.h"
#include "modes/campaign/conquest_map.h"
#include "profile/army_mgr.h"
#include "profile/player_base.h"
#include "runtime/game_clock.h"
#include "social/friend_detail.h"
#include "social/social_mgr.h"
#include "ui/toast.h"

void sparWithFriend(const Value& details) {
    if (!mayLeaveMarch()) return;
    if (integer(field(at(field(details, "playerInfo"), 2), "Card1ID")) == 0)
        return showTip("对方还没有竞技场阵容,无法与其切磋");
    gui23Init({.mode = MissionType_Friend, .army = ArmyType_PVP, .start = [details] { fightWithFriend(details); }});
}

void fightWithFriend(const Value& details) {
    const Value& info = field(details, "playerInfo");
    CombatData data;
    // In a fight's data, the opponent's heroes are one position further than in a friend's details.
    data.rankInfo = {{"2", at(info, 2)}, {"4", at(info, 3)}, {"7", at(info, 7)}};
    data.EnemyID = integer(field(details, "playerId"));
    if (const FriendRecord* opponent = GetSocialMgr().getUnit(data.EnemyID)) {
        data.EnemyAvatar = opponent->FriendFace;
        data.EnemyName = opponent->FriendName;
    }
    data.EnemyStrenth = integer(field(at(info, 2), "fightStrenth"));

    data.FriendID = GetPlayerBase().GetPlayerId();
    data.FriendAvatar = GetPlayerBase().GetFaceImage();
    data.FriendName = GetPlayerBase().GetPlayerName();
    data.armyIndex = ArmyType_PVP;
    for (int64_t hero : heroesOfLineUp(data.armyIndex)) data.FriendStrenth += GetCardMgr().GetCardFightStrenth(hero);
    data.seqData = double(gameTime());
    gui03_init(0, MissionType_Friend, data, CombatTypeFriend);
}
