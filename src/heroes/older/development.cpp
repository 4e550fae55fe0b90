#include "heroes/older/development.h"

#include "dialogs/top_bar.h"
#include "engine/action.h"
#include "engine/audio.h"
#include "engine/effects.h"
#include "heroes/hero_looks.h"
#include "heroes/older/hero_strip.h"
#include "heroes/older/older_rules.h"
#include "heroes/older/raise_looks.h"
#include "heroes/stat_sum.h"
#include "home/town/buildings.h"
#include "items/item_looks.h"
#include "items/older/enhance_screen.h"
#include "items/older/forge.h"
#include "items/package_mgr.h"
#include "modes/campaign/campaign_keys.h"
#include "profile/basic_info.h"
#include "quests/guide/gates.h"
#include "quests/older/lessons.h"
#include "runtime/openers.h"
#include "runtime/text.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/modal.h"

namespace {

// ---- The popup that compares a hero before and after a raise

class ComparisonView : public View {
public:
    ComparisonView(const CardRecord& hero, const HeroSnapshot& before, const HeroSnapshot& now)
        : View("QVGui31.03", "gui30Table.updateLayer") {
        on("QVMenu31_31", &View::close);
        fillSide(*child("before"), before);
        fillSide(*child("after"), now);
        auto stat = [&](int number, double StatValues::*value, double StatValues::*pct) {
            fillRow(number, int64_t(withPct(before.stats.*value, before.stats.*pct)),
                    int64_t(withPct(now.stats.*value, now.stats.*pct)));
        };
        fillRow(1, before.strength, now.strength);
        stat(2, &StatValues::Attack, &StatValues::AttackPct);
        stat(3, &StatValues::Defence, &StatValues::DefencePct);
        stat(4, &StatValues::MaxHP, &StatValues::MaxHPPct);
        child("gains")->visible = hasGrown;
        child("ladder")->visible = !hasGrown;
        showQualityLadder(*child("ladder"), now.quality);
        showUnlockedSkill(hero, before.dataId != now.dataId);
        play("Timeline1");
    }

    void close() override {
        remove();
        tellLesson(LessonEvent::ComparisonClosed);
    }

private:
    // The popup that compares a hero before and after a raise can only be closed after a moment.
    void opened() override {
        coverFor(*this, 1.8, [this] {
            child("continue")->visible = true;
            child("body")->touch->ended = whileOpen(&View::close);
        });
    }

    // Shows the skill that a new star unlocks.
    void showUnlockedSkill(const CardRecord& hero, bool newStar) {
        auto data = Repository.Card[hero.DataID];
        const size_t slot = size_t(std::clamp(data->Star, 1, 6) - 1);
        auto skill = Repository.Skill[data->SkillID[slot] + std::max<int64_t>(hero.SkillLv[slot], 1) - 1];
        auto unlocked = child("unlocked");
        unlocked->visible = newStar && data->SkillID[slot] && skill;
        if (!unlocked->visible) return stretchWindow(*child("body"), 30, -unlocked->size.h);
        child<Plate>("skillIcon")->show(skill->Icon);
        child<Label>("skillName")->set("解锁技能 " + skill->Name);
        child<Label>("skillNote")->set(skill->Note);
    }

    static void fillSide(Node& side, const HeroSnapshot& hero) {
        const int tier = GetCardShowQuality(int(hero.quality)).tier;
        side.child<Plate>("face")->show(GetCardAvatar(hero.dataId), tier);
        writeInQuality(*side.child<Label>("name"), nameWithQuality(hero.dataId, hero.quality), tier);
        side.child<Stars>("stars")->count = Repository.Card[hero.dataId]->Star;
        showQualityPips(*side.child("pips"), hero.quality);
    }

    void fillRow(int number, int64_t from, int64_t to) {
        const std::string n = std::to_string(number);
        child<Label>("from" + n)->set(from);
        child<Label>("gain" + n)->set("+" + std::to_string(to - from));
        child<Label>("to" + n)->set(to);
        hasGrown |= to != from;
    }

    bool hasGrown = false;  // false if only the quality has changed, which raises no attribute
};

// ---- The tabs

struct Tab {
    int64_t opensAt;  // key of the campaign stage that opens the tab
    const char* refusal;
    std::shared_ptr<View> (*makePanel)(DevelopmentView& screen);
};
const std::array<Tab, 5> TABS{{
    {},
    {1004, "通关征战1-3开启武将升品", makeQualityPanel},
    {1012, "通关征战第二章第五关后开启武将升级", makeLevelPanel},
    {1011, "通关征战2-4开启武将升星", makeStarPanel},
    {1014, "通关征战2-7开启武将技能", makeSkillPanel},
}};

}  // namespace

std::string whyDevelopmentIsShut(DevelopmentTab tab) {
    return normalFrontier() < TABS[size_t(tab)].opensAt ? TABS[size_t(tab)].refusal : "";
}

HeroSnapshot snapshotOf(const CardRecord& hero) {
    return {hero.DataID, hero.Quality, GetCardMgr().GetCardFightStrenth(hero.UUID),
            GetCardMgr().GetCardStatus(hero.UUID)};
}

DevelopmentView::DevelopmentView(DevelopmentTab first, int64_t hero)
    : HeroPage("QVGui30.01", "gui30Table.gamelayer", hero), tab(first) {
    for (int n = DEVELOP_QUALITY; n <= DEVELOP_SKILLS; ++n)
        on("QVMenu30_0" + std::to_string(n), [this, n] { chooseTab(DevelopmentTab(n)); });
    on("QVMenu30_99", [this] {
        RunRookieAtferMn();
        close();
        gui09Init(0, uuid);
    });
    runTopBar(*this);
    watch(GetCardMgr());
    watch(GetPackageMgr());
    watch(GetBasicInfo());
    strip = Card_createtableView(*this, STRIP_CARD, whileOpen(&DevelopmentView::chooseHero));
    buildPanel();
}

void DevelopmentView::refresh() {
    if (celebrating) return;
    selectTab("tab", tab);
    child("equipment")->visible = whyBuildingIsShut(Building_ZBQG).empty();
    showHead(hero());
    strip->refreshCardTableView(uuid);
    panel->refresh();
}

void DevelopmentView::close() {
    remove();
    RunRookieAtferMn();
}

void DevelopmentView::showHead(const CardRecord& hero) {
    auto data = Repository.Card[hero.DataID];
    writeInQuality(*child<Label>("heroName"), nameWithQuality(hero.DataID, hero.Quality),
                   GetCardShowQuality(int(hero.Quality)).tier);
    child<Stars>("stars")->count = data->Star;
    child<Sprite>("country")->show(GetCardCountryWithFlag(data->Country));
    child<Sprite>("job")->show(GetCardJobFlag(data->CardType));
    child<Label>("level")->set("Lv." + std::to_string(hero.Level));
    const StatValues equipment = GetCardMgr().GetEquipStats(hero.UUID);
    const StatValues sum = heroStats(hero, GetCardMgr().GetFlag(), equipment);
    child<Label>("attack")->set(int64_t(withPct(sum.Attack, sum.AttackPct)));
    child<Label>("defence")->set(int64_t(withPct(sum.Defence, sum.DefencePct)));
    child<Label>("hp")->set(int64_t(withPct(sum.MaxHP, sum.MaxHPPct)));
    child<Label>("strength")->set(fightStrength(hero, GetCardMgr().GetFlag(), equipment));
    standHero(*child("figure"), hero.DataID, 1.05);
}

void DevelopmentView::showLevelAhead(int64_t level) {
    CardRecord ahead = hero();
    ahead.Level = level;
    showHead(ahead);
    strip->showLevelAhead(ahead.UUID, level);
}

void DevelopmentView::cheer() {
    playEffect("level_up");
    cheerHero(*child("figure"));
}

void DevelopmentView::buildPanel() {
    auto place = child("panel");
    place->removeChildren();
    panel = place->add(TABS[size_t(tab)].makePanel(*this));
}

void DevelopmentView::chooseTab(DevelopmentTab wanted) {
    if (refused(whyDevelopmentIsShut(wanted))) return;
    if (wanted == DEVELOP_QUALITY || wanted == DEVELOP_SKILLS) RunRookieAtferMn();
    if (wanted == tab) return;
    tab = wanted;
    skillSlot = 1;
    buildPanel();
    refresh();
}

void DevelopmentView::chooseHero(int64_t hero) {
    select(hero);
    buildPanel();
    refresh();
}

void DevelopmentView::flyMaterials() {
    const Vec2 goal = child("effect")->position;
    for (int n = 1; auto cell = panel->find("material" + std::to_string(n)); ++n) {
        if (!cell->visible) continue;
        auto icon = cell->child<Plate>("icon");
        auto flying = add(make<Plate>(icon->picture, icon->quality, icon->size));
        flying->position = toLocal(icon->boundsInScene().centre());
        flying->run(sequence(
            {delay(1. / 30), ease(Ease::In, together({moveTo(7. / 15, goal), scaleTo(7. / 15, .3)})), removeSelf()}));
    }
}

void DevelopmentView::celebrateRaise(const HeroSnapshot& before) {
    constexpr double CELEBRATES_AT = 2. / 3;
    const double resultAt = tab == DEVELOP_STARS ? 1.8 : 2;
    celebrating = true;
    flyMaterials();
    after(CELEBRATES_AT, [this, newStar = hero().DataID != before.dataId ? getCardStar(hero().DataID) : 0] {
        child("effect")->visible = true;
        child<Particles>("effect")->restart();
        cheer();
        if (!newStar) return;
        child<Stars>("stars")->count = newStar;
        dropStar(*child<Stars>("stars"), newStar);
    });
    coverFor(*this, resultAt, [=, this, now = snapshotOf(hero())] {
        child("effect")->visible = celebrating = false;
        refresh();
        StrengthenRefreshCallback();
        showView(make<ComparisonView>(hero(), before, now));
    });
}

void openDevelopment(DevelopmentTab tab, int64_t hero, const std::function<void()>& leave) {
    if (refused(whyDevelopmentIsShut(tab))) return;
    const auto heroes = olderHeroOrder();
    if (!GetCardMgr().getUnit(hero)) hero = heroes.empty() ? 0 : heroes.front();
    if (hero == 0) return;
    if (leave) leave();
    gui30Data->cardUUID = hero;
    openView<DevelopmentView>(tab, hero);
}

void loadDevelopment() {
    for (int tab = DEVELOP_QUALITY; tab <= DEVELOP_SKILLS; ++tab)
        bindOpener("gui3" + std::to_string(tab - 1) + "Init",
                   [tab](const Words& values) { openDevelopment(DevelopmentTab(tab), wordNumber(values, 1)); });
}
