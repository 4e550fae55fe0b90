// Tests heroes: the rules of their ids, stats and strength, lists, and the server's answers.
#include <gtest/gtest.h>

#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/hero_looks.h"
#include "heroes/readiness.h"
#include "heroes/stat_sum.h"
#include "items/equipment/equipment_stats.h"
#include "items/equipment/item_mgr.h"
#include "items/package_mgr.h"
#include "modes/campaign/campaign_rules.h"
#include "net/player.h"
#include "profile/army_mgr.h"
#include "profile/basic_info.h"
#include "quests/guide/guide_steps.h"
#include "tests/game_test.h"

namespace {

TEST(HeroIds, DigitsTellStarAndIdentity) {
    EXPECT_FALSE(CheckIsCard(0));
    EXPECT_FALSE(CheckIsCard(55000001));
    EXPECT_TRUE(CheckIsCard(50300001));
    EXPECT_EQ(getCardStar(50300001), 3);
    EXPECT_EQ(getCardStar(49999999), 0);
    EXPECT_TRUE(sameHero(50200024, 50500024));
    EXPECT_FALSE(sameHero(50200024, 55200024));
}

TEST(HeroLooks, QualitiesAreShownInSixTiers) {
    for (auto [quality, step, tier] : {std::array{0, 6, 6},
                                       {1, 0, 1},
                                       {2, 0, 2},
                                       {4, 2, 2},
                                       {5, 0, 3},
                                       {8, 3, 3},
                                       {13, 4, 4},
                                       {19, 5, 5},
                                       {20, 0, 6},
                                       {26, 6, 6},
                                       {27, 6, 6}})
        EXPECT_EQ(GetCardShowQuality(quality), (QualityStep{step, tier})) << quality;
    EXPECT_EQ(GetCardQualityBlankFlag3(13), "QVCommon08_04.png");
    EXPECT_EQ(GetCardCountryWithFlag(0), "QVUI02_21.png");
    EXPECT_EQ(GetCardTypeFlag(0), "");
    EXPECT_EQ(GetCardNameColorFlag(1), WHITE);
}

TEST(HeroStats, OnlyTheFinalStrengthIsRoundedDown) {
    StatValues sum{
        .MaxHP = 30000, .MaxHPPct = 1000, .Attack = 1000, .Defence = 600, .Critical = 25, .MagicDefence = 600};
    EXPECT_EQ(fightStrength(sum, 3), 79);
    EXPECT_EQ(
        fightStrength(StatValues{.MaxHP = 2999, .Attack = 499, .Defence = 599, .Resist = 4, .MagicDefence = 600}, 1),
        23);
    EXPECT_EQ(withPct(1001, 1500), 1151);
}

TEST(HeroStats, AnAdvancementAddsItsRow) {
    loadRepository();
    CardRecord hero{.UUID = 1001, .DataID = 50300024, .Level = 1};
    const StatValues before = heroStats(hero, nullptr, {}, false);
    hero.Advanced = 1;
    const StatValues after = heroStats(hero, nullptr, {}, false);
    const StatsRow& added = *Repository.Stats[Repository.Advanced[1024001]->StatsID];
    EXPECT_EQ(after.MaxHP - before.MaxHP, added.MaxHP);
    EXPECT_EQ(after.AttackPct - before.AttackPct, added.AttackPct);
    EXPECT_GT(fightStrength(after, 1), fightStrength(before, 1));
}

TEST(HeroStats, AnEmptySkillHasNoStats) {
    EXPECT_EQ(GetCardSkillStatsID(0, 5), 0);
    EXPECT_EQ(GetCardSkillStatsID(29101001, 0), 0);
}

TEST(HeroStats, SlotsOfEquipmentLevelByExperience) {
    EXPECT_EQ(slotLevel(59, 1047).level, 0);
    EXPECT_EQ(slotLevel(60, 1047).level, 1);
    EXPECT_EQ(slotLevel(180, 1039).level, 3);
    EXPECT_EQ(slotLevel(int64_t(1) << 50, 1047).next, -1);
}

struct Heroes : GameTest {
    Heroes() {
        NewPlayer();
        add(1001, 50200024);
        add(1002, 55000001);
    }
    CardRecord& add(int64_t uuid, int64_t dataId, int64_t level = 1) {
        CardRecord hero{.UUID = uuid, .DataID = dataId, .Level = level, .Quality = 1};
        hero.SkillLv.fill(1);
        return GetCardMgr().addUnit(hero);
    }
    std::vector<int64_t> listed(const CardQuery& query) {
        std::vector<int64_t> uuids;
        for (auto& hero : GetCardMgr().GetAllCardsInfo(query).owned) uuids.push_back(hero.UUID);
        return uuids;
    }
};

TEST_F(Heroes, TemporaryLevelsDoNotChangeTheStrength) {
    int64_t strength = GetCardMgr().GetCardFightStrenth(1001);
    double hp = GetCardMgr().GetCardStatus(1001).MaxHP;
    GetCardMgr().getUnit(1001)->TempLevel = 50;
    EXPECT_GT(GetCardMgr().GetCardStatus(1001).MaxHP, hp);
    EXPECT_EQ(GetCardMgr().GetCardFightStrenth(1001), strength);
    GetCardMgr().getUnit(1002)->Level = 60;  // the dragon soul strengthens every hero
    EXPECT_GT(GetCardMgr().GetCardFightStrenth(1001), strength);
}

TEST_F(Heroes, ListsSortAndFilter) {
    add(1003, 50300005, 9), add(1004, 50100011), add(1005, 50200011);
    GetArmyMgr().addUnit({ArmyType_Normal, {1001}});
    EXPECT_EQ(listed({}), (std::vector<int64_t>{1001, 1003, 1005, 1004}))
        << "marching heroes first, then by level, then by star";
    EXPECT_EQ(listed({.filter = CARDS_FRONT}), (std::vector<int64_t>{1005, 1004}));
    GetCardMgr().getUnit(1005)->Practicing = 1;
    EXPECT_EQ(listed({.filter = CARDS_FRONT, .skipPractising = true}), (std::vector<int64_t>{1004}));
    EXPECT_EQ(GetCardMgr().GetCardNumWithID(50500011), 2);

    auto unowned = GetCardMgr().GetAllCardsInfo({.withUnowned = true}).unowned;
    EXPECT_EQ(unowned.size(), NoGetCardData.size() - 3);
    GetArmyMgr().addUnit({.ArmyIndex = ArmyType_Campaign, .CardID = {1004}, .ChangedFlag = 1});
    EXPECT_EQ(listed({}).front(), 1004) << "the town's campaign has its own line-up now";
}

TEST_F(Heroes, DestinyTakesTheFirstOfTheLargestValues) {
    EXPECT_EQ(getCardChartByTab({}), 0);
    EXPECT_EQ(getCardChartByTab({0, 5, 5, 7, 0, 7}), 4);
    EXPECT_EQ(GetCardChart(1001), 1);
}

TEST_F(Heroes, CheckValuesFollowTheCurrentLineUp) {
    GetArmyMgr().addUnit({ArmyType_Normal, {1001}});
    GetArmyMgr().addUnit({ArmyType_Tower});
    GetCardMgr().getUnit(1001)->Level = 500;
    // The player never changed the tower's line-up, so the main line-up fights.
    CheckCardsBeforeFighting(ArmyType_Tower);
    EXPECT_EQ(fightCheck.CheckErrorCardStats, 0);
    EXPECT_EQ(fightCheck.CheckFightStrength,
              Value::array({checkedStrength(GetCardMgr().GetCardFightStrenth(1001)), Value::array({1001})}));
    GetCardMgr().getUnit(1001)->SkillLv[3] = -1;
    CheckCardsBeforeFighting(ArmyType_Normal);
    EXPECT_EQ(fightCheck.CheckErrorCardStats, 1);
}

TEST_F(Heroes, ARedPointNeedsTheFullPriceOfOneWayToPay) {
    EXPECT_FALSE(UpSatisfied(50200024, 1001).any());
    GetPackageMgr().addUnit({520013, 10});
    EXPECT_TRUE(UpAdvanceSatisfied(1001)) << "soul stones alone pay a step";
    GetCardMgr().getUnit(1001)->Advanced = 1;
    EXPECT_FALSE(UpAdvanceSatisfied(1001)) << "the second step waits for the third star";
    GetCardMgr().getUnit(1001)->Advanced = 11;
    GetPackageMgr().getUnit(520013)->Count = 120;
    EXPECT_TRUE(UpAdvanceSatisfied(1001)) << "the last of the twelve steps";
    GetCardMgr().getUnit(1001)->Advanced = 1;
    GetBasicInfo().unit.Cup = 1000;
    EXPECT_FALSE(UpLevelSatisfied(1001)) << "medals serve after the first return to the city";
    GetBasicInfo().unit.ReviveCount = 1;
    GetBasicInfo().unit.RookieStep = STEP_GUIDE_OVER;
    EXPECT_TRUE(UpLevelSatisfied(1001));
    GetCardMgr().getUnit(1001)->DataID = 50400005;
    GetCardMgr().getUnit(1001)->Level = 1;
    const int64_t price = Repository.Expend[2]->MedalExpend[1];
    for (const bool paid : {false, true}) {
        GetBasicInfo().unit.Cup = price - !paid;
        EXPECT_EQ(UpLevelSatisfied(1001), paid) << "a hero of four stars pays " << price;
    }
    GetCardMgr().units.erase(1002);
    EXPECT_FALSE(UpEnsignSatisfied());
}

TEST_F(Heroes, RedPointsOfTheForgeNeedAStepThatCanBePaid) {
    constexpr int64_t SWORD = 100000001, IRON = 520010, STAR_STONE = 520011, ESSENCE = 520012;
    GetItemMgr().addUnit({.UUID = SWORD, .DataID = 10010100, .Level = 5});
    for (int64_t hero : {1001, 1002}) GetCardMgr().getUnit(hero)->ItemID[0] = SWORD;
    GetBasicInfo().unit.Money = 1000000;
    EXPECT_FALSE(GetIsHaveItemCanShowRedPointByCardUUID(1001));
    GetPackageMgr().addUnit({ESSENCE, 999});
    EXPECT_FALSE(GetIsHaveItemCanSuitLvUpByCardUUID(1001)) << "the piece's level waits for the hero's";
    GetCardMgr().getUnit(1001)->Level = 35;
    EXPECT_TRUE(GetIsHaveItemCanSuitLvUpByCardUUID(1001));
    GetPackageMgr().addUnit({IRON, 999});
    EXPECT_TRUE(GetIsHaveItemCanQualityUpByCardUUID(1001));
    EXPECT_FALSE(GetIsHaveItemCanStarUpByCardUUID(1001));
    GetPackageMgr().addUnit({STAR_STONE, 999});
    EXPECT_FALSE(GetIsHaveItemCanStarUpByCardUUID(1001)) << "the town's lesson on quality comes before stars";
    GetItemMgr().getUnit(SWORD)->Quality = 1;
    EXPECT_TRUE(GetIsHaveItemCanStarUpByCardUUID(1001));
    EXPECT_FALSE(GetIsHaveItemCanShowRedPointByCardUUID(1002)) << "never for the dragon soul";
}

TEST_F(Heroes, AFateNeedsEveryPartnerAndIgnoresTheDragonSoul) {
    const auto fate = Repository.Fate[Repository.Card[50200024]->FateID[0]];
    ASSERT_TRUE(fate);
    GetCardMgr().getUnit(1002)->DataID = 55000000 + fate->CardID[0] % 10000;
    EXPECT_EQ(GetCardMgr().GetFatePossession(1001, 1).owned, 1);
    for (int64_t uuid = 1003; int partner : fate->CardID)
        if (partner) add(uuid++, partner);
    EXPECT_TRUE(GetCardMgr().GetFatePossession(1001, 1).satisfied);
    EXPECT_FALSE(GetCardMgr().GetFatePossession(0, 1, 50200024).satisfied) << "a fate needs an owned hero";
}

TEST_F(Heroes, ASlotWaitsThroughRefusalsAndServesOneAnswer) {
    int done = 0;
    HandleUpLevelCallback.fillOnce([&](const Value&) { ++done; });
    auto answer = [](const char* operation, int64_t code) {
        Packet entry = Packet().write(cGetMessageCode(operation), code, Value::object(), 0, 0);
        GetCardMgr().readStream(entry);
    };
    answer("upLevel", 1);
    EXPECT_EQ(done, 0);
    answer("upLevel", 0);
    answer("upLevel", 0);
    EXPECT_EQ(done, 1) << "the slot serves one answer";
}

}  // namespace
