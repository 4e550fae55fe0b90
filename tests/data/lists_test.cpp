// Checks lists in the code that refer to rows of the data tables, such as shop offers and the handbook of heroes: the
// rows must exist.
#include <gtest/gtest.h>

#include "guild/war/offices.h"
#include "items/older/suit_steps.h"
#include "modes/challenges/mirror_trial.h"
#include "modes/challenges/trial_rules.h"
#include "runtime/texts.h"
#include "shop/carrier_products.h"
#include "shop/mall.h"
#include "shop/older/event_shops.h"
#include "shop/older/lucky_draw.h"

namespace {

class ListsTest : public testing::Test {
protected:
    void SetUp() override { loadRepository(); }
};

TEST_F(ListsTest, TheHandbookNamesHeroes) {
    constexpr int GUARD = 2;
    for (int list = 201; list <= 204; ++list) {
        auto& lines = textLines("handbook", list);
        EXPECT_GE(lines.size(), 6u) << list;
        for (size_t i = list == 201 ? 0 : 1; i < lines.size(); ++i) {
            const size_t bar = lines[i].find('|');
            std::istringstream ids(list == 201 ? lines[i].substr(bar + 1) : lines[i].substr(0, bar));
            int heroes = 0, guards = 0;
            for (int id; ids >> id; ++heroes) {
                ASSERT_TRUE(Repository.Card[id]) << lines[i];
                guards += Repository.Card[id]->CardType == GUARD;
            }
            EXPECT_TRUE(list == 201 ? heroes >= 4 && heroes <= 6 : heroes == 1) << lines[i];
            EXPECT_TRUE(list != 201 || guards > 0) << "this line-up loses nearly every fight: " << lines[i];
        }
    }
}

// The line-up marks the heroes who suit a trial: by their country, or the mages.
TEST_F(ListsTest, TheTownsTrialsRecommendHeroesWhomTheLineUpMarks) {
    enum { THREE_KINGDOMS = 2, SUI_AND_TANG = 3, MAGE = 3 };
    for (int hero : getFBrecommendHeroData(100001)) EXPECT_EQ(Repository.Card[hero]->Country, THREE_KINGDOMS) << hero;
    for (int hero : getFBrecommendHeroData(100011)) EXPECT_EQ(Repository.Card[hero]->Country, SUI_AND_TANG) << hero;
    for (int hero : getFBrecommendHeroData(100021)) EXPECT_EQ(Repository.Card[hero]->CardType, MAGE) << hero;
}

TEST_F(ListsTest, ShopsOfferWhatExists) {
    for (const DiscountOffer& offer : DiscountShopData) {
        EXPECT_TRUE(Repository.Goods[offer.propID]) << offer.index;
        for (size_t i = 0; i < offer.numCurrPrice.size(); ++i)
            EXPECT_EQ(offer.numCurrPrice[i], offer.numOriginalPrice[i] * offer.numDiscount[i] / 10) << offer.index;
    }
    EXPECT_EQ(forPurchase(discountOffer(20)->numCurrPrice, 7), 544);
    EXPECT_EQ(discountOffer(12), nullptr);
    for (const FestOffer& offer : FestShopData)
        EXPECT_EQ(bool(Repository.Goods[offer.sold.id]), offer.sold.kind == GOODS);
    for (int64_t chest = SILVER_CHEST; chest <= mysteryChest(MYSTERY_CHESTS); ++chest) {
        auto contents = LuckyDrawTab(chest);
        EXPECT_GE(contents.card.size() + contents.item.size(), 10u) << chest;
        EXPECT_GE(contents.card.size(), 1u) << chest;
    }
}

TEST_F(ListsTest, ProductsForMoneyStandInTheMall) {
    for (const MallPayRow& row : MallPayMap)
        EXPECT_EQ(MallConfig[size_t(row.MallID - 1)].ItemId, row.ItemId) << row.MallID;
    EXPECT_EQ(payCode(5, ROUTE_PLATFORM), "0");
    EXPECT_EQ(payCode(5, ROUTE_UNICOM).size(), 3u);
    EXPECT_EQ(payCode(7, ROUTE_MOBILE).size(), 14u);
    EXPECT_EQ(payCode(40, ROUTE_MM), "0");
}

TEST_F(ListsTest, OfficesJobsAndMirrorsHaveTheirRows) {
    for (int office = 1; office <= COUNTRY_OFFICES; ++office) {
        EXPECT_TRUE(Repository.Office[CountryWarOfficeList(office).num]) << office;
        EXPECT_TRUE(Repository.Stats[CountryWarOfficeList(office).stencilid]) << office;
    }
    for (int job = 1; job <= 4; ++job)
        for (int stats : CardIntensifyStatsID(job)) EXPECT_TRUE(Repository.Stats[stats]) << job;
    for (int64_t mirror : Repository.Mirror.ids()) {
        auto row = Repository.Mirror[mirror];
        const int fragment = MirrorChips(row->CardID[0]);
        auto& rewards = Repository.ItemPkg[Repository.Drop[row->Drop]->ItemPkgID]->rows;
        // The window about the mirror names the last two.
        for (int promised : {fragment, 500003, 520005})
            EXPECT_TRUE(std::ranges::count(rewards, promised, &ItemPkgRow::ItemID)) << mirror << " " << promised;
    }
    EXPECT_EQ(MirrorChips(55100101), 0);
}

}  // namespace
