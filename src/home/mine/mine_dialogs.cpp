#include "home/mine/mine_dialogs.h"

#include "dialogs/purchases.h"
#include "engine/audio.h"
#include "heroes/card_mgr.h"
#include "heroes/hero_looks.h"
#include "home/mine/mine_requests.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "runtime/game_clock.h"
#include "runtime/openers.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/view.h"
#include "ui/window_fit.h"

namespace {

// How the gold mine's dialog shows each of the three things that can be levelled up. The texts stand before and after
// the next level's gain, and before and after the current value.
struct TrackLook {
    const char *name, *picture;
    const char *beforeGain, *afterGain, *beforeValue, *afterValue;
    void (*raise)(int payment);
    Slot<Value>& raised;
};
// clang-format off
const std::array<TrackLook, 3> TRACK_LOOKS{{
    {"监工", "way.pick", "开启",              "个监工位", "(已开启",              "个监工位,安放监工可减少单次采矿时间)", levelUpMineWorker,  levelUpMineWorkerCallback},
    {"产量", "way.mine", "金矿产量＋",        "",         "(当前每次产矿产量 ",   ")",                                    levelUpMineGet,     levelUpMineGetCallback},
    {"储量", "way.cart", "矿产最高储存量＋",  "",         "(当前最高储存量 ",     ")",                                    levelUpMineStorage, levelUpMineStorageCallback},
}};
// clang-format on

bool isAtTop(MineTrack track) { return !mineRow(track, mineLevel(track) + 1); }
std::string trackLevelText(MineTrack track) {
    return isAtTop(track) ? "Lv.MAX" : "Lv." + std::to_string(mineLevel(track));
}

class MineTrackView : public View {
public:
    explicit MineTrackView(MineTrack track)
        : View("SMGui22.02", "SMGui22.02"), track(track), look(TRACK_LOOKS[size_t(track - 1)]) {
        on("SMGui2202_01", &View::close);
        on("SMGui2202_02", [this] { raise(MINE_PAY_MONEY); });
        on("SMGui2202_03", [this] { raise(MINE_PAY_DIAMONDS); });
        fill(look.raised, &MineTrackView::raised);
    }

    void refresh() override {
        auto row = mineRow(track, mineLevel(track));
        child<Label>("title")->set(std::string(look.name) + "强化");
        child<Plate>("plate")->show(look.picture, 4);
        child<Label>("level")->set(trackLevelText(track));
        const bool fastest = track == MINE_OVERSEERS && isMineFastest(GetCardMgr().units, mineLevel(track));
        child<Label>("value")->set(look.beforeValue + std::to_string(row->Value) +
                                   (fastest ? "个监工位,单次采矿时间已缩至最短)" : look.afterValue));
        if (isAtTop(track) || fastest) {
            if (std::exchange(child("offer")->visible, false)) stretchWindow(*child("body"), BUTTON_ROW, -BUTTON_ROW);
            return;
        }
        const int gain = mineRow(track, mineLevel(track) + 1)->Value - row->Value;
        child<Label>("gain")->set(look.beforeGain + std::to_string(gain) + look.afterGain);
        child("money")->child<Label>("price")->set("[pic:SMCommon03_03.png]" + std::to_string(row->Gold));
        child("diamonds")->child<Label>("price")->set("[pic:SMCommon03_01.png]" + std::to_string(row->Diamonds));
    }

private:
    void raise(MinePayment payment) {
        const BasicRecord& player = GetBasicInfo().unit;
        auto row = mineRow(track, mineLevel(track));
        if (!GetCooldownMgr().GetCoolDownInfoByID(mineEventOf(track))) return showTip("数据有误,无法升级");
        if (payment == MINE_PAY_MONEY && row->Gold > player.Money) return showTip("金币不足");
        if (payment == MINE_PAY_DIAMONDS && row->Diamonds > player.Gold) return showTip("钻石不足");
        const auto raise = [this, payment] { look.raise(payment); };
        if (payment == MINE_PAY_MONEY) return raise();
        payGold(row->Diamonds, "是否花费钻石强化" + std::string(look.name) + "？", whileOpen(raise));
    }

    void raised() {
        showTip("强化成功");
        playEffect("level_up");
        play("raised");
        refresh();
    }

    static constexpr double BUTTON_ROW = 42;  // height of the buttons, without which the window is lower
    const MineTrack track;
    const TrackLook& look;
};

class MineTracksView : public View {
public:
    MineTracksView() : View("SMGui22.01", "SMGui22.01") {
        on("SMGui2201_01", &View::close);
        on("SMGui2201_02", [] { openView<MineTrackView>(MINE_OUTPUT); });
        on("SMGui2201_03", [] { openView<MineTrackView>(MINE_STORE); });
        on("SMGui2201_04", [] { openView<MineTrackView>(MINE_OVERSEERS); });
        watch(GetCooldownMgr());
    }

    void refresh() override {
        for (MineTrack track : {MINE_OVERSEERS, MINE_OUTPUT, MINE_STORE}) {
            auto card = child("track" + std::to_string(track));
            card->child<Plate>("plate")->show(TRACK_LOOKS[size_t(track - 1)].picture, 4);
            card->child<Label>("name")->set(TRACK_LOOKS[size_t(track - 1)].name);
            card->child<Label>("level")->set(trackLevelText(track));
        }
    }
};

class OverseersView : public View {
public:
    OverseersView() : View("SMGui22.03", "SMGui22.03") { on("SMGui2203_01", &View::close); }

    void refresh() override {
        const int64_t level = mineLevel(MINE_OVERSEERS);
        const size_t places = size_t(mineRow(MINE_OVERSEERS, level)->Value);
        const auto heroes = mineOverseers(GetCardMgr().units, level);
        child<Label>("count")->set("监工：" + std::to_string(heroes.size()) + "/" + std::to_string(places));
        child<Label>("interval")
            ->set("当前：每隔" + clockText(mineOutputSeconds(GetCardMgr().units, level)) + "，金矿自动产出一次资源");
        // The list's last cell is an empty place for another overseer. It is either free or still for sale.
        const bool forSale = !isAtTop(MINE_OVERSEERS) && !isMineFastest(GetCardMgr().units, level);
        const bool more = heroes.size() < places || forSale;
        showRows("overseers", heroes.size() + more, [heroes, places](Node& cell, int row) {
            const size_t n = size_t(row);
            cell.child("card")->visible = n <= heroes.size();
            cell.child("free")->visible = n > heroes.size();
            cell.child("lock")->visible = n > places;
            cell.child("nobody")->visible = n <= places;
            if (n > heroes.size()) return;
            const CardRecord& hero = *heroes[n - 1];
            showHeroCard(*cell.child("card"), hero.DataID, Repository.Card[hero.DataID]->Star, true);
            cell.child("card")->child<Label>("level")->set(hero.Advanced > 0 ? "+" + std::to_string(hero.Advanced)
                                                                             : "");
        });
        fitWindowToRows(*child("body"), *child<TableView>("overseers"));
    }
};

}  // namespace

int64_t mineLevel(MineTrack track) {
    const CooldownRecord* event = GetCooldownMgr().GetCoolDownInfoByID(mineEventOf(track));
    return event ? event->Flag[MINE_LEVEL] : 1;
}

void SMGui22_01() { openView<MineTracksView>(); }
void SMGui22_03() { openView<OverseersView>(); }

void loadMineDialogs() {
    bindOpener("SMGui22_01", [](const Words&) { SMGui22_01(); });
    bindOpener("SMGui22_03", [](const Words&) { SMGui22_03(); });
}
