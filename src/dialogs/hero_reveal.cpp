#include "dialogs/hero_reveal.h"

#include "engine/audio.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/hero_detail.h"
#include "heroes/hero_looks.h"
#include "heroes/older/strength_rise.h"
#include "host/log.h"
#include "items/item_looks.h"
#include "quests/older/local_progress.h"
#include "ui/display.h"
#include "ui/modal.h"
#include "ui/view.h"

namespace {
void fillHero(Layout& layer, const CardRow& hero) {
    showHeroCard(layer, hero.ID, hero.Star, true);
    layer.child<Sprite>("shade")->show(layer.child<Sprite>("body")->picture);
    layer.child<Sprite>("rays")->show("hero.rays." + std::to_string(std::clamp(int(hero.Star), 1, 6)));
    layer.child<Label>("level")->set("");
    writeInQuality(*layer.child<Label>("name"), hero.Name, hero.Star);
}

// Blocks the screen while the hero's appearance plays, then opens the hero's details.
void reveal(const NodePtr& parent, bool plays, const char* badge, int64_t uuid, int list, int index,
            std::function<void()> done) {
    const CardInfo hero = GetCardMgr().GetCardInfoByUUID(uuid);
    auto blocker = showModulLayer(parent);
    double wait = 0;
    if (plays) {
        auto layer = loadLayout("SMGui03.18");
        fillHero(*layer, *hero.heroInfo);
        layer->child("badge")->visible = *badge;
        if (*badge) layer->child<Sprite>("badge")->show(badge);
        layer->play("Timeline1");
        playEffect("new_hero");
        wait = layer->seconds("Timeline1");
        blocker->add(layer);
    }
    blocker->after(wait, [=, id = hero.DataID, star = hero.heroInfo->Star, blocker = blocker.get()] {
        blocker->remove();
        CardInfomationLayer_init({.uuid = uuid}, HeroTab(list), index, true);
        showCommonRewardTips({}, id, star);
        if (done) done();
    });
}

// ---- The celebration of a new hero

constexpr double CLOSABLE_AT = 50. / 30, SECOND_PHASE_AT = 4;

// Returns the fates that the hero has fulfilled, one per line. A fate is a bonus for owning certain heroes together.
std::string fatesText(const CardRow& hero) {
    std::string text;
    auto* unit = GetCardMgr().GetCardUnitByDataID(hero.ID);
    if (!unit) return text;
    for (int slot : GetCardMgr().GetfateSatisfiedCount(unit->UUID)) {
        auto fate = Repository.Fate[hero.FateID[size_t(slot - 1)]];
        text += (text.empty() ? "缘分激活  [#f9c712]" : "\n[#f9c712]") + fate->Name + "[/] " + fate->Note;
    }
    return text;
}

// Shows the destiny of this hero: an element and its value. They come from the player's own copy, which may have any
// number of stars.
void fillDestiny(Layout& layer, int64_t dataId) {
    auto owned = std::ranges::find_if(GetCardMgr().units, [=](auto& entry) {
        return CheckIsCard(entry.second.DataID) && entry.second.DataID % 100000 == dataId % 100000;
    });
    layer.child("destiny")->visible = owned != GetCardMgr().units.end();
    if (owned == GetCardMgr().units.end()) return;
    const int type = GetCardChart(owned->first);
    layer.child<Sprite>("chart")->show(GetCardChartFlag(type));
    layer.child<Label>("chartValue")->set(owned->second.ChartValue[size_t(std::clamp(type, 1, 6) - 1)]);
}

class NewHeroView : public View {
public:
    NewHeroView(Row<CardRow> hero, bool becameFragments, std::function<void()> done, std::function<void()> skip)
        : View("QVGui31.04", "QVGui31.04", false), done(std::move(done)) {
        fillHero(*this, *hero);
        fillDestiny(*this, hero->ID);
        child("stamp")->visible = becameFragments;
        // A hero who is celebrated in turn is new, even if several copies have come at once.
        const bool isNew = !becameFragments && (this->done || GetCardMgr().GetCardNumWithID(hero->ID) <= 1);
        const bool isCopy = !becameFragments && !isNew && GetCardMgr().countAsGood(hero->ID) > 1;
        if (!isNew) child("title")->child<Label>("text")->set(isCopy ? "获得重复武将" : "获得武将");
        child<Label>("copy")->set(isCopy ? useOfCopies() : "");
        child("common")->visible = hero->Star < 3;
        child("rare")->visible = hero->Star >= 3;
        after(SECOND_PHASE_AT, [this] { play("Timeline2"); });

        child<Label>("fates")->set(becameFragments ? "" : fatesText(*hero));
        auto skipButton = child<Button>("skip");
        skipButton->visible = !!skip;
        skipButton->onTap = whileOpen([this, skip] {
            this->done = skip;
            close();
        });
        // A tap closes the celebration, but not before the player has seen it.
        after(CLOSABLE_AT, [this] {
            mGuiMgr.setIsCanClose("QVGui31.04");
            touch->ended = whileOpen(&View::close);
        });
    }

    void close() override {
        View::close();
        if (auto call = std::exchange(done, nullptr)) call();
    }

private:
    void opened() override { playEffect("new_hero"); }

    std::function<void()> done;
};
}  // namespace

void showCardGetInRecruitShop(const NodePtr& parent, bool isNew, int64_t uuid, int list, int index,
                              std::function<void()> done) {
    reveal(parent, isNew, "", uuid, list, index, std::move(done));
}

void showCardGetInHonorShop(const NodePtr& parent, bool isNew, int64_t uuid, int list, int index,
                            std::function<void()> done) {
    reveal(parent, true, isNew ? "TXGUI10_02.png" : "TXGUI10_01.png", uuid, list, index, std::move(done));
}

void ShowGettingNewCard(int64_t dataId, int64_t fragments, std::function<void()> closed, std::function<void()> skip) {
    const int64_t strength = GetAllCardsFightStrenthDirect(ArmyType_TopStrength);
    gui28Data->oldNum = std::max(gui28Data->oldNum.value_or(strength), strength);
    if (!Repository.Card[dataId]) {
        dlog("no cardData!!");
        dataId = 50300001;
    }
    showView(make<NewHeroView>(Repository.Card[dataId], fragments != 0, std::move(closed), std::move(skip)));
}

std::string useOfCopies() { return CheckIsNewRookie() ? "重复武将可驻守地城" : "重复武将可作进阶材料"; }

void celebrateInTurn(std::vector<int64_t> heroes, const std::function<void()>& then) {
    if (heroes.empty()) return then();
    const int64_t hero = heroes.back();
    heroes.pop_back();
    ShowGettingNewCard(
        hero, 0, [=] { celebrateInTurn(heroes, then); }, heroes.empty() ? nullptr : then);
}
