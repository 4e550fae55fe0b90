// The screen of the strength race in a player's first week. It only shows information; the prizes arrive by mail.
#include "dialogs/top_bar.h"
#include "heroes/card_mgr.h"
#include "heroes/older/older_detail.h"
#include "profile/basic_info.h"
#include "profile/player_base.h"
#include "profile/vip_tables.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"
#include "shop/activities/activity_screens.h"
#include "shop/activities/activity_view.h"
#include "shop/first_recharge.h"
#include "shop/gift_rules.h"
#include "shop/recharge_table.h"
#include "shop/vip_screen.h"
#include "ui/display.h"

namespace {

constexpr std::array<int64_t, 3> RACE_HEROES{50200014, 50300017, 50300061};
constexpr std::array RACE_TITLES{"崭露头角", "百战名将", "群雄榜首"};

std::string raceCountdown() {
    const Duration left =
        getTimeFromSeconed(std::max<int64_t>(GetTimeTran(FIRST_WEEK_OVER, GetRegistTime()) - gameTime(), 0));
    return "距结束 " + (left.days > 0 ? std::to_string(left.days) + "天" : "") + left.clock;
}

class RaceTier : public View {
public:
    explicit RaceTier(int n) : View("QVGui76.01", "QVGui76.01") {
        const RewardTier& tier = StrenthRewardTab[n];
        auto against = [](int64_t have, int64_t need) {
            return (have >= need ? "([jade]" : "([red]") + std::to_string(std::min(have, need)) + "[/]/" +
                   std::to_string(need) + ")";
        };
        child<Label>("title")->set(RACE_TITLES.at(size_t(n - 1)));
        child<Label>("level")->set("1.玩家等级达到" + against(GetRoleLV(), tier.need.at(0)));
        child<Label>("strength")->set("2.最高六人战力达到" + against(GetAllCardsFightStrenthDirect(), tier.need.at(1)));
        showActivityRewards(*this, "prize", tier.rewards);
        showActivityHero(*child("figure"), RACE_HEROES.at(size_t(n - 1)), .5);
        repeatEvery(1, [this] { child<Label>("wait")->set(raceCountdown()); });
    }
};

class WaysToGrow : public View {
public:
    WaysToGrow() : View("QVGui76.03", "QVGui76.03") {
        constexpr size_t ROWS = 5;
        constexpr double ROW = 48, FOOT = 12;
        if (isCanGetFirstRecharge().untaken)
            ways.push_back({"首充获得[jade]" + heroesIn(FirstRechargeGift) + "[/]", "chest.red", [] { gui70Init(); }});
        offerHub(HUB_SHOP, "特惠商城（可购买[jade]龙魂碎片、装备升星、赐名材料[/]）", "pack.5");
        ways.push_back(
            {"获得[jade]" + heroesIn(VipGift) + "[/]碎片", "chest.purple", [] { gui51Init(2, 1, nextVipGift()); }});
        offerHub(HUB_CHARGE, "累积充值获得[jade]" + heroesIn(ChargeCumulationRewardTab) + "[/]", "pack.7");
        offerHub(HUB_COST, "累积消费获得大量[jade]装备升星、龙魂强化[/]等稀缺材料", "pack.4");
        for (size_t n = 0; n < ROWS; ++n) {
            auto row = child("way" + std::to_string(n + 1));
            row->visible = n < ways.size();
            if (!row->visible) continue;
            row->child<Label>("words")->set(ways[n].words);
            row->child<Sprite>("icon")->show(ways[n].picture);
            row->child<Button>("go")->onTap = ways[n].go;
        }
        const double spare = ROW * double(ROWS - ways.size());
        stretchWindow(*child("body"), FOOT + spare, -spare);
    }

private:
    struct Way {
        std::string words, picture;
        std::function<void()> go;
    };

    void offerHub(HubTabCode tab, const std::string& words, const std::string& picture) {
        if (isActivityListed(tab)) ways.push_back({words, picture, [tab] { gui71Init(tab); }});
    }

    // Returns the names of the heroes in these gifts, whole or as fragments.
    static std::string heroesIn(const RewardTable& gifts) {
        std::set<int64_t> named;
        std::string names;
        for (const RewardTier& gift : gifts)
            for (const Reward& reward : gift.rewards)
                if (const int64_t hero = heroOfReward(reward); hero && named.insert(hero).second)
                    names += (names.empty() ? "" : "、") + Repository.Card[hero]->Name;
        return names;
    }

    static int nextVipGift() {
        for (int level = 2; level <= VipLevelMax; ++level)
            if (isCanBuyVipGift(level) != VIP_GIFT_BOUGHT) return level;
        return GetVipLevel(GetBasicInfo().unit);
    }

    std::vector<Way> ways;
};

class StrengthRace : public View {
public:
    StrengthRace() : View("QVGui76", "gui76Table.gamelayer") {
        on("leaveRace", &View::close);
        on("QVMenu77_01", [](int tier) { openView<RaceTier>(tier); });
        on("QVMenu77_02", [] { openView<WaysToGrow>(); });
        on("lookAtHero", [](int tier) { OpenPokedex(RACE_HEROES.at(size_t(tier - 1))); });
        for (int n = 1; n <= int(RACE_HEROES.size()); ++n) {
            auto place = child("tier" + std::to_string(n));
            const std::vector<int64_t>& need = StrenthRewardTab[n].need;
            place->child<Label>("rank")->set(RACE_TITLES[size_t(n - 1)]);
            place->child<Label>("needs")->set("等级 " + std::to_string(need.at(0)) + "\n战力 " +
                                              std::to_string(need.at(1)));
            place->child("prizes")->tag = place->child("hero")->tag = n;
            showActivityHero(*place->child("figure"), RACE_HEROES[size_t(n - 1)], .38);
        }
        runTopBar(*this, true);
        repeatEvery(1, [this] {
            child<Label>("wait")->set(raceCountdown());
            child<Label>("own")->set("我的等级 " + setOff(GetRoleLV()) + "    最高六人战力 " +
                                     setOff(GetAllCardsFightStrenthDirect()));
        });
    }
};

}  // namespace

void gui76Init() { openView<StrengthRace>(); }
