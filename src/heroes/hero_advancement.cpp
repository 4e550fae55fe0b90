// Advancement in twelve steps. A step costs soul stones, or diamonds and resting copies of heroes.
#include "dialogs/get_way.h"
#include "engine/action.h"
#include "heroes/card_record.h"
#include "heroes/hero_detail_parts.h"
#include "heroes/hero_looks.h"
#include "heroes/readiness.h"
#include "heroes/spare_copies.h"
#include "home/town/dungeon_mgr.h"
#include "items/equipment/item_mgr.h"
#include "items/package_mgr.h"
#include "profile/army_mgr.h"
#include "profile/basic_info.h"
#include "runtime/coin.h"
#include "ui/toast.h"
#include "ui/two_button_tip.h"

namespace {

enum AdvanceWay { WITH_STONES = 1, WITH_DIAMONDS };

int64_t advanceDiamonds(const AdvancedRow& row) { return row.Expend > 0 ? row.Expend : 100; }

HeroPlaces placesOfHeroes() { return {GetArmyMgr().units, GetDungeon().units}; }

// Returns in words how much a copy of a hero was raised, such as "3星、12级、进阶+1", and whether it is in use. The
// text is empty for a free copy that equals the unraised hero `plain`. The player sees it before the copy is used up.
std::string raisedWords(const CardRecord& copy, int64_t plain) {
    std::string words;
    auto add = [&](const std::string& part) { words += (words.empty() ? "" : "、") + part; };
    if (getCardStar(copy.DataID) > getCardStar(plain)) add(std::to_string(getCardStar(copy.DataID)) + "星");
    if (copy.Level > 1) add(std::to_string(copy.Level) + "级");
    if (copy.Advanced > 0) add("进阶+" + std::to_string(copy.Advanced));
    if (stepsInTown(copy, GetItemMgr().units) > 0) add("在城镇中培养过");
    if (placesOfHeroes().hold(copy.UUID)) add("在别处效力");
    return words;
}

}  // namespace

Row<AdvancedRow> HeroDetailView::stepRow(int64_t step) const {
    return Repository.Advanced[1000000 + heroNumber(hero.data()->ID) * 1000 + step];
}

int64_t HeroDetailView::stepsTaken() const { return hero.unit() ? hero.unit()->Advanced : 0; }

std::vector<const CardRecord*> HeroDetailView::restingCopies(int64_t dataId) const {
    return spareCopies(GetCardMgr().units, GetItemMgr().units, placesOfHeroes(), hero.uuid, dataId);
}

// Returns the first thing that is missing for an advancement with diamonds; null if nothing is. The player must have
// the soul stones, but they aren't used up.
const char* HeroDetailView::lacksForDiamonds(const AdvancedRow& row) const {
    if (GetBasicInfo().unit.Gold < advanceDiamonds(row)) return "钻石不足";
    if (heldGoods(row.GoodsID) < row.Number6) return "武魂石不足";
    for (size_t i = 0; i < row.CopyID.size(); ++i)
        if (row.CopyID[i] != 0 && std::ssize(restingCopies(row.CopyID[i])) < row.CopyNumber[i]) return "进阶材料不足";
    return nullptr;
}

// ---- The hero's advancement, as the page shows it

void HeroDetailView::fillAdvancement() {
    const int64_t taken = stepsTaken();
    const bool more = taken < CardMaxAdvanced;
    for (int64_t step = 1; step <= CardMaxAdvanced; ++step)
        child("step" + std::to_string(step))->visible = step <= taken;
    fillCopies(*stepRow(taken + 1));
    fillAdvancePrices(*stepRow(taken + 1));
    fillBonus(*child("bonus1"), "当前属性加成（进阶+", taken);
    fillBonus(*child("bonus2"), "下阶属性加成（进阶+", taken + 1);
    child("bonus1")->position.x = more ? 85 : 160;
    child("bonus2")->visible = more;
    child("advancing")->visible = marches() && more;
}

void HeroDetailView::fillBonus(Node& block, const char* title, int64_t step) {
    const StatsRow& gain = *Repository.Stats[stepRow(step)->StatsID];
    block.child<Label>("caption")->set(title + std::to_string(step) + "）");
    int line = 0;
    for (double value : {gain.Attack, gain.Defence, gain.MagicDefence, gain.MaxHP})
        block.child<Label>("value" + std::to_string(++line))->set(coin::create(int64_t(value)).getcoinstring());
}

void HeroDetailView::fillCopies(const AdvancedRow& row) {
    constexpr double APART = 52;
    const auto kinds = std::ranges::count_if(row.CopyID, [](int id) { return id != 0; });
    double x = 160 - APART * double(kinds - 1) / 2;
    for (size_t i = 0; i < row.CopyID.size(); ++i) {
        auto copy = child<Button>("copy" + std::to_string(i + 1));
        const int64_t id = row.CopyID[i], needed = row.CopyNumber[i];
        copy->visible = id != 0;
        if (id == 0) continue;
        const int64_t held = std::ssize(restingCopies(id));
        copy->position.x = std::exchange(x, x + APART);
        copy->child<Plate>("portrait")->show(GetCardAvatar(id), Repository.Card[id]->Star);
        copy->child<Label>("copies")->set(std::to_string(held) + "/" + std::to_string(needed));
        copy->child<Label>("copies")->colour = colourOf(held < needed ? "red" : "jade");
        // The window about ways to get the hero isn't told how many copies are needed, because it also counts marching
        // heroes.
        copy->onTap = [=] { ShowGetWay(id); };
    }
    child("copiesNeeded")->visible = kinds > 0;
    const char* why = stepsTaken() < CardMaxAdvanced ? "本阶无需消耗武将" : "已达最高进阶";
    child<Label>("noCopies")->set(kinds > 0 ? "" : why);
}

void HeroDetailView::fillAdvancePrices(const AdvancedRow& row) {
    const int64_t held = row.GoodsID ? heldGoods(row.GoodsID) : 0;
    const std::string stone = row.GoodsID ? "[pic:" + Repository.Goods[row.GoodsID]->Icon + "] " : "";
    child("withStones")->child<Label>("price")->set(stone + std::to_string(held) + "/" + std::to_string(row.Number6));
    child("withDiamonds")
        ->child<Label>("price")
        ->set("[pic:SMCommon03_01.png] " + std::to_string(advanceDiamonds(row)));

    // The button that leads to more soul stones pulses if the player has none.
    auto more = child<Button>("moreStones");
    more->onTap = [id = row.GoodsID, needed = row.Number6] { ShowGetWay(id, needed); };
    more->stopActions();
    more->scale = {1, 1};
    if (held == 0) more->run(forever(sequence({scaleTo(.5, 1.25), scaleTo(.5, 1)})));
}

// ---- Advancing the hero

// Returns the next step of advancement. Returns nothing, and shows the reason as a toast, if the hero can't advance.
// The first steps need a certain number of stars.
Row<AdvancedRow> HeroDetailView::nextStep() const {
    if (!marches()) return {};
    if (!starAllowsAdvance(hero.data()->ID, stepsTaken())) {
        showTip("请先升级武将星级");
        return {};
    }
    auto row = stepRow(stepsTaken() + 1);
    if (row && row->GoodsID != 0 && row->Number6 != 0) return row;
    showTip("data错误");
    return {};
}

void HeroDetailView::advanceWithStones() {
    auto row = nextStep();
    if (!row) return;
    if (heldGoods(row->GoodsID) < row->Number6) return showTip("武魂石不足");
    fill(HandleAdvanceCallback, &HeroDetailView::advanced);
    GetCardMgr().HandleAdvance(hero.uuid, WITH_STONES);
}

void HeroDetailView::advanceWithDiamonds() {
    auto row = nextStep();
    if (!row) return;
    if (const char* lack = lacksForDiamonds(*row)) return showTip(lack);
    std::vector<size_t> slots;
    std::string given, raised;
    for (size_t i = 0; i < row->CopyID.size(); ++i) {
        if (row->CopyID[i] == 0) continue;
        slots.push_back(i);
        const std::string& name = Repository.Card[row->CopyID[i]]->Name;
        given += (given.empty() ? "" : ",") + std::to_string(row->CopyNumber[i]) + "张" + name;
        auto copies = restingCopies(row->CopyID[i]);
        copies.resize(size_t(row->CopyNumber[i]));
        for (const CardRecord* copy : copies)
            if (const std::string words = raisedWords(*copy, row->CopyID[i]); !words.empty())
                raised += "\n其中有" + words + "的" + name;
    }
    auto send = whileOpen([this, slots] {
        fill(HandleAdvanceCallback, [this, slots] { flyCopies(slots); });
        GetCardMgr().HandleAdvance(hero.uuid, WITH_DIAMONDS);
    });
    if (slots.empty()) send();
    else
        showTip02("你确定要消耗" + std::to_string(advanceDiamonds(*row)) + "钻石和" + given + "进阶吗？" + raised,
                  send);
}

// Lets the copies fly from their places to the hero. The result is shown when they arrive.
void HeroDetailView::flyCopies(const std::vector<size_t>& slots) {
    constexpr double START = 1. / 6;
    if (slots.empty()) return advanced();
    refreshPoints();
    child<Button>("withDiamonds")->enabled = false;
    const Vec2 goal = toLocal(middleOf("effect")) + Vec2{0, 25};
    double flight = 0;
    for (size_t slot : slots) {
        auto light = add(loadLayout("TXGUI07"));
        const Vec2 start = light->position = toLocal(middleOf("copy" + std::to_string(slot + 1)));
        light->play("Timeline1");
        flight = light->seconds("Timeline1");
        light->run(sequence(
            {delay(START), bezierTo(flight - START, start + Vec2{60, 30}, goal + Vec2{90, 50}, goal), removeSelf()}));
    }
    after(flight, [this] { advanced(); });
}

void HeroDetailView::advanced() {
    child<Button>("withDiamonds")->enabled = true;
    showRaised("进阶＋" + std::to_string(stepsTaken()), "star_up");
    child("step" + std::to_string(std::clamp<int64_t>(stepsTaken(), 1, CardMaxAdvanced)))
        ->run(sequence({scaleTo(0, 3), ease(Ease::BackOut, scaleTo(.5, 1))}));
}
