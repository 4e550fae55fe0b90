// Tests equipment: wearing, refining, strengthening and taking apart.
#include "items/equipment/decompose_layer.h"
#include "items/equipment/equipment_plans.h"
#include "items/equipment/equipment_screen.h"
#include "items/equipment/strengthen_layer.h"
#include "items/package_mgr.h"
#include "profile/army_mgr.h"
#include "profile/red_points.h"
#include "quests/guide/guide_steps.h"
#include "tests/game_test.h"

namespace {

constexpr int64_t HALBERD = 10011101, BRONZE_SWORD = 10012101, BRONZE_HELMET = 10022101, BRONZE_ARMOUR = 10032101;
constexpr int64_t SMALL_STONE = 520014, SECOND_STONE = 520015;

class EquipmentTest : public GameTest {
protected:
    EquipmentTest() {
        enterGame();
        give("mBasicInfo", "HistoryMaxMap", 100151);
        // Without places in the bag, no piece drops from fights.
        give("mBasicInfo", "ItemPackageNum", 0);
        tap("装备");
    }

    int64_t givePiece(int64_t dataId, double bonus = 0) {
        give("mItemMgr", "DataID", dataId, ++last);
        give("mItemMgr", "SubClassVal", bonus, last);
        return last;
    }
    int64_t wear(int64_t dataId, ColumnSlot at = FIRST_SLOT, double bonus = 0) {
        give("mItemGroupMgr", "ItemID" + std::to_string(at.slot), givePiece(dataId, bonus), at.column);
        pass(3);  // wait while the new strength is shown
        return last;
    }
    void giveGoods(int64_t goods, int64_t count) { give("mPackageMgr", "Count", count, goods); }
    int64_t experience(int slot = 1) const { return GetItemGroupMgr().experienceOf({1001, slot}); }
    int64_t strength() const { return GetArmyMgr().getUnit(ArmyType_Normal)->fightStrenth; }

    int64_t last = 0;
};

}  // namespace

TEST(PieceWorth, CountsEachStatByItsWeight) {
    EXPECT_EQ(pieceWorth({.MaxHP = 3000, .Attack = 500}), 2);
    EXPECT_LT(pieceWorth({.MaxHP = 2999, .Attack = 500}), 2);
    EXPECT_EQ(pieceWorth({.Attack = 500, .AttackPct = 10000, .Defence = 750, .CriticalRdm = 25, .MagicDefence = 750}),
              8);
}

TEST_F(EquipmentTest, OneTapEquipsAllAndTheStrengthRises) {
    const int64_t sword = givePiece(BRONZE_SWORD, 90), helmet = givePiece(BRONZE_HELMET, 900);
    const int64_t armour = givePiece(BRONZE_ARMOUR, 12), before = strength();
    EXPECT_TRUE(GetIsShowRedPoint_Item());
    tap("一键装备");
    pass(3);
    EXPECT_EQ(GetItemGroupMgr().column(1001).ItemID, (std::array<int64_t, 4>{sword, helmet, armour}));
    EXPECT_GT(strength(), before);
    EXPECT_FALSE(GetIsShowRedPoint_Item());
    tap("一键装备");
    EXPECT_TRUE(sees("已经是最佳配置"));
}

TEST_F(EquipmentTest, AReplacedPieceMovesToAnotherHeroIfItIsBetterThere) {
    const int64_t pushed = wear(BRONZE_SWORD, {1001, 1}, 50);
    wear(BRONZE_SWORD, {1002, 1}, 45);
    wear(BRONZE_SWORD, {1003, 1}, 45);
    const int64_t best = givePiece(BRONZE_SWORD, 80);
    givePiece(BRONZE_SWORD, 40);
    EXPECT_EQ(buildAutoEquipPlan(), (std::vector<Outfitting>{{best, {1001, 1}}, {pushed, {1002, 1}}}));
}

TEST_F(EquipmentTest, FightValuesAreComparedBeforeTheyAreRounded) {
    // A fight value of 1 stands for 500 attack, or for 5 of a rate such as that of critical hits.
    const int64_t white = wear(HALBERD, FIRST_SLOT, 600);  // this piece has 1500 attack and a rate of 5
    const int64_t green = givePiece(BRONZE_SWORD, 50);     // this piece has 1580 attack and a rate of 8
    EXPECT_EQ(fightText(white, 0), "战力 4");
    EXPECT_EQ(fightText(green, 0), "战力 4");
    EXPECT_EQ(fightText(green, 2), "战力 5");
    EXPECT_EQ(buildAutoEquipPlan().at(0), (Outfitting{green, FIRST_SLOT}));
}

// A refined old piece of equipment is worth more than a better new one only while their slot has a low level.
TEST_F(EquipmentTest, PiecesAreComparedAtTheLevelOfTheirSlot) {
    for (int64_t column : {1002, 1003}) wear(10013101, {column, 1});
    const int64_t old = wear(HALBERD, FIRST_SLOT, 1200), better = givePiece(BRONZE_SWORD);
    EXPECT_TRUE(buildAutoEquipPlan().empty());
    EXPECT_FALSE(GetIsShowRedPoint_Item());
    EXPECT_EQ(betterPiece(FIRST_SLOT, freePieces()), 0);
    give("mItemGroupMgr", "Exp1", 1000, 1001);
    EXPECT_EQ(betterPiece(FIRST_SLOT, freePieces()), better);
    EXPECT_TRUE(GetIsShowRedPoint_Item());
    open("showEquipeList");
    tap("tapPiece", 3);
    EXPECT_TRUE(sees(fightText(better, shownLevel(FIRST_SLOT)))) << "in its tip";
    tap("close");
    tap("一键装备");
    pass(3);
    EXPECT_EQ(GetItemGroupMgr().pieceIn(FIRST_SLOT), better);
    EXPECT_FALSE(GetIsShowRedPoint_Item()) << old << " isn't offered again";
}

TEST_F(EquipmentTest, ColumnsOpenAtTheirStagesAndCanSwapHeroes) {
    give("mBasicInfo", "HistoryMaxMap", 100149);
    EXPECT_TRUE(sees("通关征战第150关可开启装备栏位"));
    give("mBasicInfo", "HistoryMaxMap", 100150);
    EXPECT_FALSE(sees("可开启装备栏位"));
    tap("changeHero");
    EXPECT_FALSE(sees("位置1") || sees("位置4"));
    tap("位置3");
    pass(0.5);
    EXPECT_EQ(GetItemGroupMgr().column(1003).CardID, 1001);
    EXPECT_FALSE(sees("位置3"));
}

TEST_F(EquipmentTest, TheListOfPiecesStaysTheSameWhenOthersDrop) {
    wear(HALBERD);
    const int64_t wanted = givePiece(BRONZE_SWORD);
    open("showEquipeList");
    givePiece(10015206);
    tap("换上");
    pass(0.5);
    EXPECT_EQ(GetItemGroupMgr().pieceIn(FIRST_SLOT), wanted);
}

TEST_F(EquipmentTest, LockedRowsAreKeptAndPaidFor) {
    const int64_t sword = wear(10012103);  // this sword has two refined stats; refining it takes 3 stones and 120 coins
    give("mItemMgr", "Refine1", "53/250", sword);
    give("mItemMgr", "Refine2", "13/1", sword);
    giveGoods(520001, 6);
    give("mBasicInfo", "Money", 239);
    open("showAttributeLayer");
    EXPECT_TRUE(sees("2.5%"));
    tap("lock1");
    tap("lock2");
    EXPECT_TRUE(sees("需要有一条属性处于非锁定状态"));
    pass(2);
    tap("洗练");
    EXPECT_TRUE(sees("金币或洗练石不足"));
    give("mBasicInfo", "Money", 240);
    tap("洗练");
    pass(1);
    EXPECT_EQ(GetItemMgr().getUnit(sword)->Refine[0], "53/250");
    EXPECT_NE(GetItemMgr().getUnit(sword)->Refine[1], "13/1");
    EXPECT_EQ(basic().Money + heldGoods(520001), 0);
    EXPECT_TRUE(sees("0/3")) << "the locks are open again";

    // The next refining asks before it changes the kept row, also if the window was closed meanwhile.
    giveGoods(520001, 27);
    give("mBasicInfo", "Money", 1080);
    const auto refineDownTo = [&](int64_t stones) {
        tap("洗练");
        pass(1.5);
        EXPECT_EQ(heldGoods(520001), stones);
    };
    tap("close");
    open("showAttributeLayer");
    refineDownTo(27);
    tap("确定");
    pass(1.5);
    refineDownTo(21);  // the last refining has kept nothing, so nothing asks

    // Cancel locks the row again. From then on the locks stay, so that further refinings don't ask.
    tap("lock1");
    refineDownTo(15);
    const std::string kept = GetItemMgr().getUnit(sword)->Refine[0];
    refineDownTo(15);
    tap("取消");
    refineDownTo(9);
    refineDownTo(3);
    EXPECT_EQ(GetItemMgr().getUnit(sword)->Refine[0], kept);
    tap("lock1");
    refineDownTo(0);  // the player has opened this lock, so nothing asks
}

TEST_F(EquipmentTest, FourPiecesOfASuitReplaceTheBonusOfTwo) {
    const int64_t weapon = wear(10014101);
    for (auto [slot, health] : {std::pair{2, 36000}, {3, 36000}, {4, 108000}}) {
        wear(10004101 + slot * 10000, {1001, slot});
        EXPECT_EQ(GetItemMgr().getItemSuitStats(weapon).MaxHP, health);
    }
    open("showAttributeLayer");
    EXPECT_TRUE(sees("虎贲套装 4/4") && sees("虎贲战靴"));
    EXPECT_TRUE(sees("108000"));
}

TEST_F(EquipmentTest, TappedStonesAreSentOnceWhenTheSlotIsLeft) {
    wear(BRONZE_SWORD);
    wear(BRONZE_HELMET, {1001, 2});
    giveGoods(SMALL_STONE, 100);
    open("showSlotStrengthenLayer");
    for (int n = 0; n < 3; ++n) tap("stone1");
    EXPECT_TRUE(sees("强化等级:0+1"));
    EXPECT_EQ(experience(), 0);
    tap("slot2");
    until("青铜盔");
    EXPECT_EQ(experience(), 60);

    driver.hold("stone1", 2);
    const int64_t held = queuedExperience({1001, 2});
    EXPECT_NEAR(double(held) / 20, 30, 4);
    tap("close");
    pass(0.5);
    EXPECT_EQ(experience(2), held);
    EXPECT_EQ(heldGoods(SMALL_STONE), 97 - held / 20);
}

TEST_F(EquipmentTest, StrengtheningHasItsGateAndItsLimit) {
    wear(BRONZE_SWORD);
    giveGoods(520017, 1);
    give("mBasicInfo", "HistoryMaxMap", 100150);
    open("showAttributeLayer");
    tap("强化");
    EXPECT_TRUE(sees("需通关第150关后方可进入，主公加油！"));
    give("mBasicInfo", "HistoryMaxMap", 100151);
    pass(2);
    tap("强化");
    tap("stone4");
    EXPECT_TRUE(sees("通关征战300关后，强化上限提高至40"));
    EXPECT_EQ(queuedExperience(FIRST_SLOT), 0);

    // The player only has stones left that would raise the equipment slot far beyond the target level.
    give("mPackageMgr", "Count", 0, 520017);
    giveGoods(520018, 3);
    pass(2);
    tap("一键升级");
    tap("raiseTarget");
    EXPECT_TRUE(sees("通关征战1200关后，强化上限提高至90"));
    tap("confirm");
    pass(1);
    EXPECT_EQ(experience(), 0);
}

TEST_F(EquipmentTest, ASlotAtItsLastLevelTakesNoStones) {
    constexpr int64_t LAST_LEVEL = 740000;  // experience that is enough for level 200, but not for the next
    give("mBasicInfo", "HistoryMaxMap", STAGE_KEY + LAST_STAGE);
    give("mItemGroupMgr", "Exp1", LAST_LEVEL, 1001);
    wear(BRONZE_SWORD);
    giveGoods(SMALL_STONE, 1);
    open("showSlotStrengthenLayer");
    EXPECT_TRUE(sees("强化等级:200") && sees("已满级")) << screen();
    tap("stone1");
    EXPECT_EQ(queuedExperience(FIRST_SLOT), 0);
}

TEST_F(EquipmentTest, ARefusalGivesTheStonesBackAndLeavesTheWindowWorking) {
    wear(BRONZE_SWORD);
    giveGoods(SECOND_STONE, 3);
    open("showSlotStrengthenLayer");
    for (int n = 0; n < 3; ++n) tap("stone2");
    giveGoods(SECOND_STONE, 2);
    tap("一键升级");
    until("强化石不足");
    EXPECT_TRUE(sees("经验:0/60"));
    EXPECT_FALSE(sees("目标等级"));

    tap("一键升级");
    // The second strengthening stone already raises the slot to level 3.
    for (int n = 0; n < 3; ++n) tap("raiseTarget");
    EXPECT_TRUE(sees("所需经验道具不足"));
    tap("确定");
    pass(0.5);
    tap("confirm");
    until("强化等级:0+3");
    EXPECT_EQ(experience(), 200);
}

TEST_F(EquipmentTest, OnlyChosenPiecesAreTakenApart) {
    const int64_t white = givePiece(HALBERD), green = givePiece(BRONZE_SWORD), twoStars = givePiece(10012102);
    EXPECT_EQ(selectDecomposeByFilter({}), std::set<int64_t>{});
    EXPECT_EQ(selectDecomposeByFilter({.star = {1}}), (std::set{white, green}));
    EXPECT_EQ(selectDecomposeByFilter({{2}, {2}}), std::set{twoStars});

    open("showDecomposeLayer");
    tap("分解");
    EXPECT_TRUE(sees("请至少选中一件要分解的装备"));
    tap("确定");
    tap("白色");
    tap("togglePiece", 3);
    tap("绿色");
    EXPECT_TRUE(sees("已选 2 件")) << "without the white piece, which the player has taken out: " << screen();
    tap("1星");
    const int64_t dropped = givePiece(BRONZE_SWORD, 100);
    tap("分解");
    tap("确定");
    pass(0.5);
    EXPECT_EQ(GetItemMgr().getCanEquipeItems(), (std::vector{twoStars, dropped, white}));
    EXPECT_EQ(heldGoods(SECOND_STONE), 1);
}

TEST_F(EquipmentTest, AFullBagLeadsToTakingApartUnlessEquipmentIsOpen) {
    giveGoods(530024, 1);
    GetPackageMgr().sendUse(530024, 1);
    pass(0.5);
    EXPECT_FALSE(sees("是否前往分解"));
    tap("武将");
    GetPackageMgr().sendUse(530024, 1);
    until("装备数量达到上限，无法继续获得装备，是否前往分解？");
    tap("确定");
    EXPECT_TRUE(equipmentIsOpen() && sees("已选 0 件"));
    EXPECT_EQ(heldGoods(530024), 1);
}

TEST_F(EquipmentTest, AFullBagLeadsFromAWindowToTakingApartAndBack) {
    tap("武将");
    open("MailLayer_init");
    giveGoods(530024, 1);
    GetPackageMgr().sendUse(530024, 1);
    until("是否前往分解");
    tap("确定");
    for (const char* closes : {"已选 0 件", "暂时没有邮件"}) {
        EXPECT_TRUE(sees(closes)) << screen();
        driver.back();
        pass(.5);
        EXPECT_FALSE(sees(closes)) << screen();
    }
}

// A finished sweep needs room for its pieces before the player can return to the city. The first return comes before
// the step of the guide that opens the equipment tab.
TEST_F(EquipmentTest, AFullBagCanBeEmptiedBeforeTheFirstReturnToTheCity) {
    tap("武将");
    give("mBasicInfo", "RookieStep", STEP_CITY_RETURN);
    giveGoods(530024, 1);
    GetPackageMgr().sendUse(530024, 1);
    until("是否前往分解");
    tap("确定");
    EXPECT_TRUE(sees("已选 0 件")) << screen();
}

TEST_F(EquipmentTest, PlacesAreSoldUntilThereAreAHundred) {
    EXPECT_LE(MANY_PLACES.price * FEW_PLACES.places, FEW_PLACES.price * MANY_PLACES.places) << "the lot is no dearer";
    give("mBasicInfo", "ItemPackageNum", 96);
    give("mBasicInfo", "Gold", 199);
    tap("SMGui08_02");
    tap("buyPlaces");
    EXPECT_TRUE(sees("钻石数量不足"));
    give("mBasicInfo", "Gold", 200);
    tap("buyPlaces");
    tap("取消");
    EXPECT_EQ(basic().Gold, 200);
    tap("buyPlaces");
    tap("确定");
    until("全部0/108");
    EXPECT_EQ(basic().Gold, 0);
    EXPECT_FALSE(driver.tap("buyPlaces"));
}
