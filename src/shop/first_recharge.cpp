#include "shop/first_recharge.h"

#include "dialogs/reward.h"
#include "dialogs/reward_cells.h"
#include "engine/action.h"
#include "heroes/hero_looks.h"
#include "heroes/older/older_detail.h"
#include "login/server_values.h"
#include "profile/player_names.h"
#include "profile/vip_privileges.h"
#include "runtime/repository.h"
#include "shop/activities/activity_requests.h"
#include "shop/gift_rules.h"
#include "shop/recharge_table.h"
#include "shop/vip_screen.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

// Shows messages about players who have claimed the gift. They move from right to left. A message that has left the
// strip returns at its end with another name.
void createScollLayer(Node& strip) {
    constexpr int NAMES = 6;
    constexpr double STEP = 175, SECONDS = 6;
    for (int n = 0; n < NAMES; ++n) {
        auto entry = strip.add(at(loadLayout("QVGui70", "taker"), {(n - .5) * STEP, strip.size.h / 2}));
        auto rename = [words = entry->child<Label>("words").get()] {
            words->set("[sun]" + randomRecordName() + "[/]领取了首充礼包");
        };
        auto comeBack = [rename, &x = entry->position.x] {
            if (x > -STEP) return;
            x += NAMES * STEP;
            rename();
        };
        rename();
        entry->run(forever(sequence({moveBy(SECONDS, {-STEP, 0}), call(comeBack)})));
    }
}

class FirstRechargeView : public View {
public:
    FirstRechargeView() : View("QVGui70", "gui70Table.gamelayer") {
        const std::vector<Reward>& rewards = FirstRechargeGift[1].rewards;
        auto hero = Repository.Card[rewards.at(0).id];
        on("QVMenu70_01", &View::close);
        on("QVMenu70_02", &FirstRechargeView::goRecharge);
        on("QVMenu70_03", &FirstRechargeView::claim);
        on("lookAtHero", [id = hero->ID] { OpenPokedex(id); });
        fill(handleGetFirstRechargeReward, &FirstRechargeView::claimed);
        watch(GetBasicInfo());

        if (auto figure = GetCardSprite(hero->ID)) {
            figure->scale = {.58, .58};
            child("figure")->add(figure);
        }
        child<Label>("heroName")->set(hero->Name);
        auto stars = child<Stars>("stars");
        stars->count = stars->of = hero->Star;
        stars->size.w = stars->side * hero->Star;
        showRewardCells(*this, "gift", rewards);
        createScollLayer(*child("takers"));
    }

    void refresh() override {
        const bool recharged = GetIsHaveRecharge(GetBasicInfo().unit);
        child<Label>("count")->set("已有[red]" + std::to_string(serverValues.G_GetFirstGiftPeopleNum) +
                                   "[/]位主公领取");
        child("recharge")->visible = !recharged;
        child("claim")->visible = recharged;
        const bool untaken = isCanGetFirstRecharge().untaken;
        auto claim = child<Button>("claim");
        claim->setText(untaken ? "领取" : "已领取");
        claim->style = untaken ? "button.jade" : "button.grey";
        claim->label()->colour = panelLettering(claim->style);
    }

private:
    void goRecharge() {
        close();
        popToCurrSceneTopLayer();
        if (!mGuiMgr.CheckGuiExist("gui51Table.gamelayer")) gui51Init(1, FROM_FIRST_RECHARGE);
    }

    void claim() {
        const auto [claimable, untaken] = isCanGetFirstRecharge();
        if (claimable) GetFirstRechargeReward();
        else showTip(untaken ? "首充后才能领取奖励" : "已领取");
    }

    void claimed(int64_t error, const Value& answer) {
        if (refused(error)) return;
        refresh();
        showRewardsAndNewHeroes(field(answer, "rewardTab"));
    }
};

}  // namespace

void gui70Init() { openView<FirstRechargeView>(); }
