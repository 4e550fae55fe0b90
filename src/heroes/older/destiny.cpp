#include "heroes/older/destiny.h"

#include "dialogs/purchases.h"
#include "dialogs/top_bar.h"
#include "engine/audio.h"
#include "heroes/card_mgr.h"
#include "heroes/hero_looks.h"
#include "heroes/older/hero_page.h"
#include "heroes/older/hero_strip.h"
#include "heroes/older/older_rules.h"
#include "heroes/older/raise_looks.h"
#include "profile/basic_info.h"
#include "profile/special_data.h"
#include "runtime/openers.h"
#include "ui/confirm.h"
#include "ui/modal.h"
#include "ui/toast.h"

namespace {

using DestinyValues = std::array<int64_t, 6>;

class DestinyView : public HeroPage {
public:
    explicit DestinyView(int64_t hero) : HeroPage("QVGui06.03", "gui0603Table.gamelayer", hero) {
        on("QVMenu06_31", &DestinyView::drawAnew);
        on("QVMenu06_32", &DestinyView::take);
        fill(handleRefine, &DestinyView::drawn);
        fill(handleSaveRefineResult, &DestinyView::taken);
        runTopBar(*this);
        // The top bar sells coins, and its menu leads to tasks that raise the player's level and with it the price.
        watch(GetBasicInfo(), &DestinyView::showPrice);
        // The menu also leads to screens that raise heroes or use them up.
        watch(GetCardMgr(), [this] { strip->refreshCardTableView(uuid); });
        for (int kind = 1; kind <= 6; ++kind)
            child<Sprite>("element" + std::to_string(kind))->show(GetCardChartFlag(kind));
    }

    void refresh() override {
        const DestinyValues now = hero().ChartValue;
        const auto next = replaced ? now : offer();
        child<Label>("name")->set(Repository.Card[hero().DataID]->Name);
        standHero(*child("figure"), hero().DataID, 1);
        fillColumn(*child("now"), now, now);
        child("next")->visible = next.has_value();
        child("none")->visible = !next;
        if (next) fillColumn(*child("next"), *next, now);
        child<Button>("take")->enabled = offer().has_value();
        showPrice();
        strip->refreshCardTableView(uuid);
    }

private:
    int64_t price() const { return refinePrice(hero().DataID, GetBasicInfo().unit.RoleLV); }
    void showPrice() { child("draw")->child<Label>("price")->set(moneyPriceText(price())); }

    // Returns the new values that the player hasn't accepted yet. The server stores them.
    std::optional<DestinyValues> offer() const {
        const SpecialDataRecord* kept = GetSpecialDataMgr().getUnit(refineRecord(uuid));
        if (!kept) return {};
        DestinyValues values;
        std::copy_n(kept->Data.begin(), values.size(), values.begin());
        return values;
    }

    static void fillColumn(Node& column, const DestinyValues& values, const DestinyValues& before) {
        const int kind = std::max(getCardChartByTab(values), 1);
        column.child<Sprite>("chart")->show(GetCardChartFlag(kind));
        column.child<Sprite>("chartName")->show(GetCardChartNameFlag(kind));
        for (size_t i = 0; i < values.size(); ++i) {
            const std::string n = std::to_string(i + 1);
            column.child<Progress>("value" + n)->part = std::clamp(double(values[i]) / 100, 0., 1.);
            column.child("value" + n)->child<Label>("text")->set(std::to_string(values[i]));
            auto arrow = column.child<Sprite>("arrow" + n);
            arrow->visible = values[i] != before[i];
            if (arrow->visible) arrow->show(getCardRefineArrowSpriteFrame(values[i] > before[i] ? 2 : 1));
        }
    }

    void chooseHero(int64_t other) {
        select(other);
        replaced = hasAgreed = false;
        refresh();
    }

    void drawAnew() {
        if (!checkMoney(price())) return;
        auto draw = whileOpen([this] { hasAgreed = true, GetCardMgr().Refine(uuid); });
        // A player of the town needs days to earn the coins. Players who draw several times in a row are only asked
        // once.
        if (hasAgreed) draw();
        else ShowMoeyCostTip("是否花费金币洗练天命？", price(), {}, draw);
    }
    void drawn(int64_t error) {
        if (refused(error)) return;
        replaced = false;
        playEffect("refine");
        refresh();
        // The button is grey for a second, so that quick taps draw only once and the player sees each result.
        child<Button>("draw")->enabled = false;
        after(1, [this] { child<Button>("draw")->enabled = true; });
    }

    void take() {
        if (!offer()) return showTip("请先点击洗练");
        GetCardMgr().SaveRefineResult(uuid);
    }
    void taken(int64_t error) {
        if (refused(error)) return;
        playEffect("level_up");
        play("Timeline2");
        // Blocks the screen meanwhile, or values that are drawn now would seem to replace the present ones.
        coverFor(*this, seconds("Timeline2"), [this] {
            replaced = true;
            refresh();
            StrengthenRefreshCallback();
        });
    }

    bool hasAgreed = false;  // true after the player has agreed to this hero's price
    bool replaced = false;   // true after the new values were accepted; both columns then show them
    const std::shared_ptr<CardTableView> strip =
        Card_createtableView(*this, STRIP_ITEM, whileOpen(&DestinyView::chooseHero));
};

}  // namespace

void gui0603Init(int64_t hero) {
    const auto heroes = olderHeroOrder();
    if (!GetCardMgr().getUnit(hero)) hero = heroes.empty() ? 0 : heroes.front();
    if (hero == 0) return;
    gui30Data->cardUUID = hero;
    openView<DestinyView>(hero);
}

void loadDestiny() {
    bindOpener("gui0603Init", [](const Words& values) { gui0603Init(wordNumber(values, 1)); });
}
