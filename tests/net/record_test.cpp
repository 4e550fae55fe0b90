// Tests the keys of the player-data records. Client and server rely on their number and order.
#include <gtest/gtest.h>

#include "heroes/card_record.h"
#include "home/coin_record.h"
#include "home/hangup_record.h"
#include "home/town/dungeon_record.h"
#include "items/equipment/item_group_record.h"
#include "items/equipment/item_record.h"
#include "items/goods_record.h"
#include "modes/campaign/city_map_record.h"
#include "modes/campaign/map_record.h"
#include "modes/challenges/instance_record.h"
#include "modes/challenges/march_record.h"
#include "net/unit.h"
#include "profile/army_record.h"
#include "profile/basic_record.h"
#include "profile/cooldown_record.h"
#include "profile/player_base_record.h"
#include "profile/special_data_record.h"
#include "profile/special_rank_record.h"
#include "puzzle/mission_record.h"
#include "quests/task_record.h"
#include "social/friend_record.h"
#include "social/mail_record.h"
#include "social/message_record.h"
#include "social/wechat_record.h"

namespace {
// Checks one key in the middle of a record, which confirms the order, and the last key, which confirms the number of
// keys.
template <class Record>
void expectKeys(int code, const char* key, int count, const char* last) {
    EXPECT_EQ(keysOf<Record>().code(key), code) << Record::UNIT.object;
    EXPECT_EQ(keysOf<Record>().size(), count) << Record::UNIT.object;
    EXPECT_EQ(keysOf<Record>().name(count), last) << Record::UNIT.object;
}
}  // namespace

TEST(Records, KeysKeepTheirOrderAndNumber) {
    expectKeys<PlayerBaseRecord>(7, "vipLevel", 14, "osType");
    expectKeys<BasicRecord>(56, "MaxWorkCard", 71, "DailyMaxMap");
    expectKeys<CardRecord>(18, "Skill5Lv", 34, "isWork");
    expectKeys<ArmyRecord>(13, "Card12ID", 15, "ChangedFlag");
    expectKeys<puzzle::MissionRecord>(4, "isDone", 8, "dateEnd");
    expectKeys<MapRecord>(3, "honorPve", 6, "GetFlag");
    expectKeys<CityMapRecord>(3, "honorPve", 6, "GetFlag");
    expectKeys<GoodsRecord>(2, "Count", 3, "TempCount");
    expectKeys<FriendRecord>(9, "WeChatMD5", 17, "LastLoginTime");
    expectKeys<MailRecord>(8, "title", 12, "open_time");
    expectKeys<CooldownRecord>(6, "Flag1", 11, "Flag6");
    expectKeys<ItemRecord>(4, "Refine2", 10, "SuitLV");
    expectKeys<ItemGroupRecord>(7, "Exp1", 10, "Exp4");
    expectKeys<DungeonRecord>(14, "MirrorStar", 20, "Critical");
    expectKeys<InstanceRecord>(3, "Time", 5, "Level");
    expectKeys<TaskRecord>(3, "Need", 5, "Time");
    expectKeys<MarchRecord>(14, "EnemyAnger1", 21, "IsGet");
    expectKeys<SpecialRankRecord>(9, "DataID2", 23, "Level6");
    expectKeys<SpecialDataRecord>(5, "Data4", 16, "Data15");
    expectKeys<MessageRecord>(3, "relevantId", 6, "UUID");
    expectKeys<CoinRecord>(1, "coin", 3, "value2");
    expectKeys<HangupRecord>(6, "finish", 8, "devalue2");
    expectKeys<WeChatRecord>(4, "headmd5", 6, "headfile");
}

TEST(Records, AcceptOnlyValuesOfTheRightType) {
    CardRecord card;
    const auto& keys = keysOf<CardRecord>();
    EXPECT_TRUE(keys.set(card, keys.code("Skill5Lv"), 7));
    EXPECT_EQ(card.SkillLv[4], 7);
    EXPECT_TRUE(keys.set(card, keys.code("HP"), 80.0));
    for (const Value& wrong :
         {Value("80"), Value(80.5), Value(1e300), Value(UINT64_MAX), Value(nullptr), Value::array(), Value(true)})
        EXPECT_FALSE(keys.set(card, keys.code("HP"), wrong)) << wrong;
    EXPECT_EQ(card.HP, 80);
}
