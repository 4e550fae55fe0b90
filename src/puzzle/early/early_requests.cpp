#include "puzzle/early/early_requests.h"

#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "items/equipment/item_mgr.h"
#include "net/replies.h"
#include "puzzle/progress.h"
#include "runtime/result_codes.h"

namespace puzzle {

Belongings myBelongings() { return {GetCardMgr().units, GetItemMgr().units, runningEvent, levelRecord(GetMaxMap())}; }

void loadEarlyRequests() {
    std::vector<Reply> replies{
        {"TravellerGet", &getCardCallback},
        {"TravellerStunt", &stuntLevelUpCardCallback},
        {"TravellerHPMax", &HPMaxLevelUpCardCallback},
        {"TravellerChoose", &setArmyCallback},
        {"PieceDraw", &itemGetCallback, {{GOODS_NOT_EXIST, "宝箱不足！"}}},
        {"PieceLevelUp", &levelUpItemCallback},
        {"PieceEquip", &equipItemCallback},
        {"MissionClaim", &missionClaimCallback, {{ERROR_KNOWN, "这个任务现在不能领取"}}},
        {"MissionBuy", &missionBuyCallback, {{ERROR_KNOWN, "这个任务现在不能购买"}}},
        {.operation = "SetIsAcceptPower",
         .after = [] { tellPlayer(IsAcceptPower(GetBasicInfo().unit) ? "已同意接收体力" : "已拒收体力"); }},
    };
    for (Reply& reply : replies) {
        reply.texts.insert({{ERROR_NOTENOUGH_GOLD, "蓝钻不足！"}, {ERROR_NOTENOUGH_MONEY, "金币不足！"}});
        reply.refusal = [] { earlyRefusalCallback(); };
    }
    registerReplies<basicInfo>(replies);
}

}  // namespace puzzle
