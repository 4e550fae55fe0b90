#include "home/mine/mine_screen.h"

#include "engine/action.h"
#include "engine/audio.h"
#include "engine/figure.h"
#include "heroes/card_mgr.h"
#include "home/main_scene.h"
#include "home/mine/mine_dialogs.h"
#include "home/mine/mine_requests.h"
#include "home/mine/treasure_hunt.h"
#include "host/analytics.h"
#include "items/package_mgr.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "quests/guide/guide_state.h"
#include "runtime/game_clock.h"
#include "runtime/openers.h"
#include "runtime/texts.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/two_button_tip.h"
#include "ui/view.h"

namespace {

constexpr int MINERS = 7;

int64_t storedGold() {
    const CooldownRecord* store = GetCooldownMgr().GetCoolDownInfoByID(COOL_MINE_STORAGE);
    return store ? store->Flag[MINE_HELD] : 0;
}

class MineHelpView : public View {
public:
    explicit MineHelpView(MineHelpPage page) : View("SMGui22.05", "SMGui22.05") {
        on("SMGui2205_01", &View::close);
        child("mine")->visible = page == MINE_HELP;
        child("hunt")->visible = page == HUNT_HELP;
    }
};

class MineView : public View {
public:
    MineView() : View("SMGui22") {
        stackAs("MineLayer");
        on("SMGui22_01", SMGui22_01);
        on("SMGui22_02", SMGui22_02);
        on("SMGui22_03", SMGui22_03);
        on("SMGui22_04", [] { showMineHelp(MINE_HELP); });
        on("SMGui22_05", &MineView::claim);
        on("SMGui22_06", &MineView::close);
        on("SMGui22_07", &MineView::understood);
        fill(autoGetMineCallback, &MineView::showOutput);
        fill(getMoneyFromMineCallback, &MineView::claimed);
        watch(GetBasicInfo());
        repeatEvery(1, &MineView::refresh);
        // While the gold mine is open, the currencies and the menu can still be touched, but the fight's buttons and
        // the player's portrait can't.
        for (const char* cover : {"ground", "overHead"})
            child(cover)->onTouch({.began = [](const Touch&) { return true; }});
        child("hint")->visible = !NoRookie && GetBasicInfo().unit.RookieStep <= STEP_MINE;
    }

    void refresh() override {
        showMiners();
        showStore();
        refreshGameLayerHuntTreasure();
        child<Label>("output")->set("产量:" + std::to_string(mineRow(MINE_OUTPUT, mineLevel(MINE_OUTPUT))->Value));
        child<Label>("next")->set(clockText(getAutoMineTime()));
    }

    void close() override { openMainTab(TAB_MARCH); }

private:
    // Collects the output at once, because the main screen's regular check may have missed the second in which it was
    // due.
    void opened() override {
        stored = storedGold();
        autoGetMine();
    }

    // Shows the miners. They start one after another, so that they don't swing their picks at the same time.
    void showMiners() {
        const size_t overseers = mineOverseers(GetCardMgr().units, mineLevel(MINE_OVERSEERS)).size();
        const int miners = overseers > 0 ? int(overseers) / 2 + 1 : 0;
        for (int n = 1; n <= MINERS; ++n) {
            auto miner = child<Figure>("miner" + std::to_string(n));
            if (!std::exchange(miner->visible, n <= miners) && miner->visible)
                miner->after(n * 4. / 30, [miner = miner.get()] { miner->play("Skill201", true); });
        }
    }

    void showStore() {
        const int64_t gold = storedGold(), most = mineRow(MINE_STORE, mineLevel(MINE_STORE))->Value;
        const double part = std::min(double(gold) / double(most), 1.);
        child<Label>("capacity")->set("矿产最高储存量：" + std::to_string(most));
        child<Label>("stored")->set("当前储存：" + std::to_string(gold));
        child<Label>("claimable")
            ->set("可领取 " + std::to_string(gold < MINE_KEY_TAKES ? gold : gold - gold % MINE_KEY_TAKES));
        child<Label>("keys")->set(std::to_string(heldCount(MINE_KEY)) + "/1");
        child<Label>("keys")->colour = heldCount(MINE_KEY) > 0 ? colourOf("paper") : colourOf("rose");
        child<Progress>("filling")->part = part;
        child("heap")->visible = gold > 0;
        child("heap")->scale = Vec2{1, 1} * (.35 + .65 * part);
        child("claimPoint")->visible = gold >= MINE_KEY_TAKES && heldCount(MINE_KEY) > 0;
    }

    // Shows the treasure hunt. The digger's position in the tunnel shows how much of the time has passed.
    void refreshGameLayerHuntTreasure() {
        const Hunt hunt = currentHunt();
        child<Label>("huntLine")
            ->set(hunt.state == Hunt::IDLE ? "寻宝:" + std::to_string(hunt.left) + "/" + std::to_string(HUNTS_A_DAY)
                  : hunt.state == Hunt::DIGGING ? clockText(hunt.seconds)
                                                : "可领取");
        child("huntPoint")->visible = hunt.state == Hunt::FINISHED;
        child<Sprite>("treasure")->show(treasurePicture(hunt.level));
        const double part =
            hunt.state == Hunt::IDLE ? 0 : 1 - double(hunt.seconds) / treasureRow(hunt.level)->DemandTime;
        auto rock = child("rock");
        rock->scale.x = 1 - std::clamp(part, 0., 1.);
        auto digger = child<Figure>("digger");
        digger->position.x = rock->position.x - rock->size.w * rock->scale.x - 20;
        const char* work = hunt.state == Hunt::DIGGING ? "Skill201" : "Standby";
        if (digger->playing() != work) digger->play(work, true);
    }

    // Shows new output as six coins that fly from the tunnels into the store.
    void showOutput() {
        if (std::exchange(stored, storedGold()) < storedGold()) flyCoins("miner1", "heap");
        refresh();
    }

    void flyCoins(const char* from, const char* to) {
        playEffect("coin");
        const Vec2 start = toLocal(middleOf(from)) + Vec2{0, 20};
        const Vec2 end = toLocal(SMGui01_Table->gameLayer->child(to)->boundsInScene().centre());
        for (int n = 0; n < 6; ++n) {
            auto piece = add(at(make<Sprite>("SMCommon03_03.png"), start));
            piece->fit({16, 16});
            piece->run(sequence({delay(n / 15.), jumpBy(19. / 30, end - start, 30), removeSelf()}));
        }
    }

    void claim() {
        const int64_t gold = storedGold();
        if (heldCount(MINE_KEY) <= 0) return showTip("钥匙不足!");
        if (gold <= 0) return showTip("没有可领取的金币");
        if (gold >= MINE_KEY_TAKES) return getMoneyFromMine();
        showTip02("当前只可领取" + std::to_string(gold) + "金币，1把钥匙最多能领取" + std::to_string(MINE_KEY_TAKES) +
                      "金币，是否确认领取？",
                  getMoneyFromMine);
    }

    void claimed() {
        showTip("领取金币成功");
        flyCoins("heap", "coins");
        stored = storedGold();
        refresh();
        analyticsEvent("金矿", {{"金矿钥匙兑换次数", "成功兑换一次"}});
    }

    void understood() {
        child("hint")->visible = false;
        GetBasicInfo().setRookie(STEP_CLAIM_MINE);
    }

    int64_t stored = 0;  // stored gold after the last output or claim
};

}  // namespace

NodePtr MineLayer_init(const NodePtr& parent) { return parent->add(make<MineView>()); }

void showMineHelp(MineHelpPage page) { openView<MineHelpView>(page); }

std::shared_ptr<Button> getIknowMenuPoint() {
    auto mine = findView<MineView>();
    return mine ? mine->child<Button>("understood") : nullptr;
}

void loadMineScreen() {
    bindOpener("MineLayer_init", [](const Words&) { openMainTab(TAB_MINE); });
}
