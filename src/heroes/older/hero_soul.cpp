#include "heroes/older/hero_soul.h"

#include "dialogs/get_way.h"
#include "dialogs/purchases.h"
#include "dialogs/top_bar.h"
#include "engine/audio.h"
#include "engine/effects.h"
#include "heroes/card_mgr.h"
#include "heroes/hero_looks.h"
#include "heroes/older/hero_page.h"
#include "heroes/older/hero_strip.h"
#include "heroes/older/older_rules.h"
#include "heroes/older/raise_looks.h"
#include "heroes/soul_stats.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "runtime/openers.h"
#include "ui/layout_effects.h"
#include "ui/modal.h"
#include "ui/toast.h"

namespace {

constexpr int STEPS = 9, GRADES = 5;

// The grade of a hero's soul and the number of lit lamps, as the soul screen shows them. A completed grade is shown as
// the next grade without lit lamps. The last grade stays.
struct Shown {
    int64_t grade, lit;
};
Shown shownOf(int64_t soul) {
    const int64_t grade = std::min<int64_t>(soul / STEPS + 1, GRADES);
    return {grade, soul - (grade - 1) * STEPS};
}

struct Price {
    int64_t goods, needed, held, coins;
    double chance;
};

void fillStats(Layout& layer, int64_t soul) {
    auto now = Repository.Stats[soul ? soulRow(soul)->StatsID : 0],
         next = soul < TOP_SOUL ? Repository.Stats[soulRow(soul + 1)->StatsID] : now;
    fillSoulStats(layer, *now, *next);
}

class HeroSoulView : public HeroPage {
public:
    explicit HeroSoulView(int64_t hero) : HeroPage("QVGui77", "QVGui77", hero) {
        on("QVMenu770101", [this] { addBatches(-1); });
        on("QVMenu770102", [this] { addBatches(1); });
        on("QVMenu770105", &HeroSoulView::raise);
        on("findMaterial", [this] { ShowGetWay(price().goods, price().needed); });
        watch(GetPackageMgr());
        watch(GetBasicInfo());
        fill(HandleStrenSoulCallBack, &HeroSoulView::answered);
        runTopBar(*this, true);
    }

    void refresh() override {
        if (showsResult) return;
        const int64_t soul = hero().Soul;
        const Shown shown = shownOf(soul);
        child<Label>("grade")->set(Repository.Card[hero().DataID]->Name + " · " + std::to_string(shown.grade) + "阶");
        showLamps(shown);
        fillStats(*this, soul);

        const Price cost = price();
        showMaterial(*child<Button>("material"), cost.goods, cost.needed);
        child<Label>("count")->set(std::to_string(cost.held) + "/" + std::to_string(cost.needed));
        child("find")->visible = cost.held < cost.needed;
        child<Label>("rate")->set("成功率:" + std::to_string(int64_t(cost.chance * 100 + 1e-9)) + "%");
        child("raise")->child<Label>("price")->set(moneyPriceText(cost.coins));
        child("full")->visible = soul >= TOP_SOUL;
        child("attempt")->visible = soul < TOP_SOUL;
        child<Button>("more")->enabled = cost.chance < 1;
        child<Button>("less")->enabled = batches > 0;

        standHero(*child("figure"), hero().DataID, 1);
        strip->refreshCardTableView(uuid);
    }

private:
    Price price() const {
        auto row = soulRow(std::min(hero().Soul + 1, TOP_SOUL));
        return {row->GoodsID, row->Number1 + batches * row->Number2, heldGoods(row->GoodsID), row->GoldConsume,
                double(row->Odds1 + batches * row->Odds2) / 10000};
    }

    void showLamps(Shown shown) {
        for (int lamp = 1; lamp <= STEPS; ++lamp)
            child<Sprite>("lamp" + std::to_string(lamp))
                ->show("QVUI78_" + std::to_string((lamp <= shown.lit ? 11 : 12) + 3 * shown.grade) + ".png");
    }

    void playAtLamp(int64_t lamp, const char* effect) {
        auto place = child("lamp" + std::to_string(lamp));
        auto played = place->parent()->add(loadLayout("QVGui77", effect));
        played->position = place->position;
        playAndRemove(*played);
    }

    void chooseHero(int64_t chosen) {
        select(chosen);
        batches = 0;
        refresh();
    }

    void raise() {
        const Price cost = price();
        if (!checkMoney(cost.coins)) return;
        if (cost.held < cost.needed) return showTip("材料不足");
        GetCardMgr().StrenSoul(uuid, batches);
    }

    void addBatches(int64_t more) {
        batches = std::max<int64_t>(batches + more, 0);
        refresh();
    }

    // Shows the result. A completed grade is shown with all lamps lit for a moment, before the next one appears.
    void answered(const Value& extra) {
        constexpr double EFFECT_SECONDS = 2. / 3, FULL_GRADE_SECONDS = 0.8;
        const bool risen = integer(field(extra, "succ")) == 1;
        const int64_t tried = hero().Soul + !risen, lamp = (tried - 1) % STEPS + 1;
        const bool fillsGrade = risen && lamp == STEPS;
        batches = 0;
        showsResult = true;
        child("effect")->visible = risen;
        child<Particles>("effect")->restart();
        child<Label>("result")->set(risen ? "强化成功" : "强化失败");
        play("Timeline1");
        playEffect(risen ? "star_up" : "refine");
        after(EFFECT_SECONDS, [=, this] {
            child("effect")->visible = false;
            if (fillsGrade) showLamps({tried / STEPS, STEPS});
            playAtLamp(lamp, risen ? "lit" : "failed");
        });
        coverFor(*this, EFFECT_SECONDS + (fillsGrade ? FULL_GRADE_SECONDS : 0), [this] {
            showsResult = false;
            refresh();
        });
    }

    int64_t batches = 0;       // number of extra materials, which improve the chance
    bool showsResult = false;  // true while the effect plays, before the rest of the screen is updated
    const std::shared_ptr<CardTableView> strip =
        Card_createtableView(*this, STRIP_SOUL, whileOpen(&HeroSoulView::chooseHero));
};

}  // namespace

void openHeroSoul(int64_t hero) {
    if (GetCardMgr().getUnit(hero)) openView<HeroSoulView>(hero);
}

void loadHeroSoul() {
    bindOpener("openHeroSoul", [](const Words& values) { openHeroSoul(wordNumber(values, 1, 1001)); });
}
