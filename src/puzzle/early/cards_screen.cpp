// The screen of the seven travellers, who accompany the player. It shows them in a carousel, where the player can buy,
// try, strengthen and choose them.
#include "engine/action.h"
#include "engine/audio.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "net/connection.h"
#include "puzzle/early/early_screens.h"
#include "puzzle/early/early_views.h"
#include "puzzle/level_requests.h"
#include "puzzle/level_run.h"
#include "puzzle/map/popups.h"
#include "puzzle/progress.h"
#include "puzzle/windows/windows.h"
#include "runtime/result_codes.h"
#include "runtime/text.h"
#include "runtime/user_default.h"
#include "ui/scene.h"

namespace puzzle {
namespace {

constexpr double CELL_WIDTH = 123, STEP_SECONDS = .5, SIDE_SCALE = .65, MIDDLE_SCALE = 1.4;
constexpr int64_t FIRST_TRY_CARD = 4400101;

Declared<int> lastCentredSlot;

std::string tryTimeKey(int slot) { return "tryPlayTime" + std::to_string(slot); }

void SetTryTimes(int slot) {
    LuaUserDefault.setIntegerForKey(tryTimeKey(slot), gameTime());
    LuaUserDefault.flush();
}

// Seconds until the player can try a traveller again. A last try in the future doesn't count: it was noted before the
// clock was set back.
int64_t tryPlayTime(int slot) {
    const int64_t since = gameTime() - LuaUserDefault.getIntegerForKey(tryTimeKey(slot));
    return since >= 0 && since < TRY_PLAY_TIME ? TRY_PLAY_TIME - since : 0;
}

void showTraveller(Node& node, const CardRow& card) {
    node.child<Sprite>("figure")->show(card.Picture);
    node.child<Sprite>("quality")->show("Early.card" + std::to_string(std::clamp(card.Quality + 1, 1, 5)));
    node.child<Label>("name")->set(card.Name);
}

class StrengthenQuestion : public PayQuestion {
public:
    StrengthenQuestion(const CardRecord& card, Strength which)
        : PayQuestion("PuzzleStrengthen", "pnlLvUpConfirm"), card(card), which(which) {
        on("payMoney", [this] { pay(PAY_MONEY); });
        on("payGold", [this] { pay(PAY_GOLD); });
        on("XCmenuhomepageSelector08_16", &View::close);
        const std::string name =
            which == STUNT ? Repository.Skill[Repository.Card[card.DataID]->ActiveSkillId]->Name : "生命力";
        child<Label>("question")->set("您确定要强化" + name + "吗？");
        child("payMoney")->child<Label>("price")->set(priceText(strengtheningPrice(card, which, PAY_MONEY)));
        child("payGold")->child<Label>("price")->set(priceText(strengtheningPrice(card, which, PAY_GOLD)));
    }

private:
    void pay(PayType type) {
        if (!affords(strengtheningPrice(card, which, type)) || !maySend()) return;
        if (which == STUNT) sendCardStuntLevelUpRequest(card.UUID, type);
        else sendCardHPMaxLevelUpRequest(card.UUID, type);
    }

    const CardRecord card;
    const Strength which;
};

// Shows a new traveller. It takes no touches until its animation has ended; then a tap closes it.
class NewTravellerView : public View {
public:
    explicit NewTravellerView(const CardRow& card) : View("Gui09.2") {
        showTraveller(*this, card);
        child<Label>("note")->set(card.CardNote);
    }

private:
    void opened() override {
        playEffect("star_up");
        play("Timeline1", [this] {
            onTouch({.began = [](const Touch&) { return true; },
                     .ended = [this](const Touch&) { close(); },
                     .everywhere = true});
            priority = MENU_PRIORITY;
        });
    }
};

class CardsScreen : public EarlyScene {
public:
    explicit CardsScreen(int slot) : EarlyScene("Gui09", "cardsScene") {
        on("XCmenuhomepageSelector09_02", [this] { step(-1); });
        on("XCmenuhomepageSelector09_03", [this] { step(1); });
        on("XCmenuhomepageSelector09_04", [this] { openView<StrengthenQuestion>(*owned(), STUNT); });
        on("XCmenuhomepageSelector09_05", [this] { openView<StrengthenQuestion>(*owned(), HP_MAX); });
        on("XCmenuhomepageSelector09_06", [this] {
            if (CheckNetConnected(true)) sendSetArmyRequest(owned()->UUID);
        });
        on("XCmenuhomepageSelector09_07", [this] { showStrengthening(true); });
        on("XCmenuhomepageSelector09_08", [] { startPuzzleLevel(MIN_MAPID); });
        on("XCmenuhomepageSelector09_09", [this] {
            if (affords(cardPrice(centredSlot())) && CheckNetConnected(true)) sendCardGetRequest(centredSlot());
        });
        fill(stuntLevelUpCardCallback, [this] { strengthened("stunt"); });
        fill(HPMaxLevelUpCardCallback, [this] { strengthened("hpMax"); });
        fill(getCardCallback, [this] {
            refresh();
            openView<NewTravellerView>(centred());
        });
        fill(setArmyCallback, [] {
            returnToMap();
            if (!getIsGetFirstChargeGift(1)) win08_init(1);
        });
        fill(levelStartCallback, &CardsScreen::tryPlay);
        watch(GetCardMgr());

        for (int id : CardIDs)
            if (const auto card = Repository.Card[id]) cards.push_back(&*card);
        if (slot == 0) slot = slotOfCard(myBelongings().value(ArmyCard));
        if (slot == 0) slot = *lastCentredSlot;
        for (size_t i = 0; i < cards.size(); ++i) {
            cells.push_back(child("lvCards")->add(loadLayout("Gui09", "cell")));
            showTraveller(*cells[i], *cards[i]);
            if (slotOfCard(cards[i]->ID) == slot) currCardIndex = i;
        }
        placeCells(double(currCardIndex));
        repeatEvery(1, &CardsScreen::showTryTime);
    }

    void refresh() override {
        showBalances();
        const Belongings his = myBelongings();
        for (size_t i = 0; i < cards.size(); ++i) {
            cells[i]->child("notOwned")->visible = !his.card(cards[i]->ID);
            cells[i]->child("inArmy")->visible = his.value(ArmyCard) == cards[i]->ID;
        }
        showDetail();
    }

private:
    const CardRow& centred() const { return *cards[currCardIndex]; }
    int centredSlot() const { return slotOfCard(centred().ID); }
    const CardRecord* owned() const { return myBelongings().card(centred().ID); }

    // Places the travellers' cards in the carousel. `middle` is the position of the card in the middle, from 0. While
    // the carousel turns, it lies between two cards.
    void placeCells(double middle) {
        for (size_t i = 0; i < cells.size(); ++i) {
            const double away = double(i) - middle, near = std::max(0., 1 - std::abs(away));
            const double side = SIDE_SCALE + (MIDDLE_SCALE - SIDE_SCALE) * near;
            cells[i]->visible = std::abs(away) < 2;
            cells[i]->position.x = away * CELL_WIDTH;
            cells[i]->scale = {side, side};
            cells[i]->child("shade")->opacity = 1 - near;
        }
        const auto nearest = size_t(middle + .5);
        if (std::exchange(currCardIndex, nearest) != nearest) showDetail();
    }

    void step(int by) {
        const size_t from = currCardIndex, to = from + size_t(by);
        if (to >= cards.size()) return;
        if (!myBelongings().card(cards[to]->ID)) showStrengthening(false);
        const NodePtr cover = add(make<Node>());
        cover->blockTouches();
        cover->run(
            sequence({during(STEP_SECONDS, [=, this](Node&, double part) { placeCells(double(from) + by * part); }),
                      removeSelf()}));
    }

    void showStrengthening(bool shown) {
        if (std::exchange(strengthening, shown) != shown) play(shown ? "TimelineQH1" : "TimelineQH2");
    }

    void showDetail() {
        const CardRow& card = centred();
        const CardRecord* held = owned();
        *lastCentredSlot = centredSlot();
        for (size_t i = 0; i < cards.size(); ++i) {
            child("dot" + std::to_string(i + 1))->visible = i == currCardIndex;
            cells[i]->child("glow")->visible = i == currCardIndex;
            cells[i]->play(i == currCardIndex ? "player" : "staticPlayer");
        }
        child<Button>("btnLeft")->enabled = currCardIndex > 0;
        child<Button>("btnRight")->enabled = currCardIndex + 1 < cards.size();
        for (const char* arrow : {"btnLeft", "btnRight"})
            child(arrow)->opacity = child<Button>(arrow)->enabled ? 1 : .3;

        child("pnlCardBuff")->visible = card.PassiveSkillId != 0;
        if (card.PassiveSkillId != 0) {
            child<Sprite>("buffIcon")->show(Repository.Skill[card.PassiveSkillId]->Icon);
            child<Label>("buffText")->set(passiveStats(card)->Explain);
        }
        const auto stunt = Repository.Skill[card.ActiveSkillId];
        child<Sprite>("stuntIcon")->show(stunt->Icon);
        child<Label>("stuntName")->set(stunt->Name);
        child<Label>("stuntNote")->set(stunt->Note);
        showStrength(*child("stunt"), STUNT);
        showStrength(*child("hpMax"), HP_MAX);

        child("mnuGoLevelUp")->visible = held != nullptr;
        child("pnlHaveNoCard")->visible = child("notYet")->visible = !held;
        child("pnlHaveCardStart")->visible = held && held->UUID == myBelongings().value(ArmyCard);
        child("pnlHaveCardGo")->visible = held && !child("pnlHaveCardStart")->visible;
        child("buy")->child<Label>("price")->set(priceText(cardPrice(centredSlot())));
        showTryTime();
    }

    void showStrength(Node& row, Strength which) {
        const CardRecord* held = owned();
        const int64_t level = held ? held->SkillLv[which] : 1;
        const bool highest = level >= TRAVELLER_LEVEL_MAX;
        const std::string now = statsAtLevel(centred(), which, level)->Explain;
        row.child<Label>("level")->set(levelText(held ? level : 0));
        row.child<Label>("change")->set(
            highest ? now : now + " → " + getNumPart(statsAtLevel(centred(), which, level + 1)->Explain));
        row.child<Progress>("bar")->part = double(level) / TRAVELLER_LEVEL_MAX;
        row.child<Button>("raise")->enabled = held && !highest;
        row.child<Button>("raise")->setText(highest ? "MAX" : "强化");
    }

    void showTryTime() {
        const int64_t left = tryPlayTime(centredSlot());
        child("imgTryTime")->visible = left > 0;
        child<Label>("lblTryTime")->set(left > 0 ? getTimeFromSeconed(left).clock : "");
        child<Button>("tryPlay")->enabled = left == 0;
    }

    void strengthened(const std::string& row) {
        refresh();
        closeView<StrengthenQuestion>();
        showLevelUp(*this, *child(row)->child<Progress>("bar"));
    }

    // Starts the first level like any other, with the traveller as the companion beside the board.
    void tryPlay(int64_t error) {
        if (startRefused(error)) return;
        SetTryTimes(centredSlot());
        const std::string picture = Repository.Card[FIRST_TRY_CARD + centredSlot() - 1]->Picture;
        gui17_Init(MIN_MAPID);
        const auto companion = SceneTable["fightScene"]->child("player")->child<Sprite>("body");
        companion->fit(companion->size);
        companion->show(picture);
    }

    std::vector<const CardRow*> cards;  // the rows of the seven travellers in the card table
    std::vector<std::shared_ptr<Layout>> cells;
    size_t currCardIndex = 0;
    bool strengthening = false;
};

}  // namespace

void win09_init(int slot) { showScene("cardsScene", make<CardsScreen>(slot)); }

}  // namespace puzzle
