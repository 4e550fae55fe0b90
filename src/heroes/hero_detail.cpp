#include "heroes/hero_detail.h"

#include "dialogs/rules.h"
#include "engine/action.h"
#include "engine/audio.h"
#include "engine/effects.h"
#include "heroes/card_record.h"
#include "heroes/hero_detail_parts.h"
#include "heroes/hero_looks.h"
#include "heroes/readiness.h"
#include "heroes/rest_rules.h"
#include "heroes/stat_sum.h"
#include "home/town/town_screen.h"
#include "items/package_mgr.h"
#include "profile/special_data.h"
#include "runtime/coin.h"
#include "runtime/openers.h"
#include "runtime/text.h"
#include "ui/display.h"
#include "ui/layout_effects.h"
#include "ui/two_button_tip.h"

namespace {

constexpr int HERO_RULES = 10;

// The question before a hero rests. It tells what the player loses and what is paid back.
class RestQuestion : public View {
public:
    explicit RestQuestion(const CardRecord& hero) : View("QVTips04", "QVTips04") {
        const Refund refund = refundOf(hero, GetSpecialDataMgr().getUnit(unpaidRecord(hero.UUID)));
        child<Label>("medals")->set(refund.medals);
        child<Label>("books")->set(refund.books);
        child("inTown")->visible = knowsTown();
        on("QVTips0401", &View::close);
        on("QVTips0402", [this, uuid = hero.UUID] {
            close();
            GetCardMgr().setCardisWork(uuid, 1);
        });
    }
};

std::string strengthWords(int64_t strength) { return "战力 " + getCommaNumberString(strength); }

}  // namespace

HeroDetailView::HeroDetailView(const HeroEntry& hero, HeroTab list, int index, DetailTab tab)
    : View("SMGui03.03", "CardInfoLayer"), hero(hero), list(list), index(index), tab(tab) {
    for (DetailTab each : {DETAIL_TALENTS, DETAIL_SKILLS, DETAIL_ADVANCEMENT, DETAIL_PAGE})
        on("SMGui0303_0" + std::to_string(each), [this, each] { switchTab(each); });
    on("SMGui0303_05", [] { ShowRuleTip(HERO_RULES); });
    on("SMGui0303_06", &View::close);
    on("SMGui0303_07", &HeroDetailView::strengthenOnce);
    on("SMGui0303_08", [this] { strengthen(10); });
    on("SMGui0303_09", [this] { strengthen(100); });
    on("SMGui0303_10", &HeroDetailView::rest);
    on("SMGui0303_11", &HeroDetailView::openStarUp);
    on("SMGui0303_12", &HeroDetailView::advanceWithStones);
    on("SMGui0303_13", &HeroDetailView::advanceWithDiamonds);
    on("SMGui0305_01", &HeroDetailView::raiseSkill);
    on("showOff", [this] {
        if (figure) showOff(*figure, *this->hero.data());
    });
    fill(HandleSkillLevelupCallback, &HeroDetailView::skillRaised);
    // The new star is also announced if the popup was closed before the answer.
    fill(HandleStarUpCallback, [this] { showRaised("星级提升", "star_up"); });
    watch(GetPackageMgr(), [this] {
        if (this->tab == DETAIL_SKILLS) fillSkills();
        if (this->tab == DETAIL_ADVANCEMENT) fillAdvancement();
        refreshPoints();
    });
    onFrame = [this](double seconds) { watchMedalButton(seconds); };
}

void showOff(Figure& figure, const CardRow& hero) {
    auto action = [&](int skill) { return Repository.Skill[hero.SkillID[size_t(skill)]]->SkillAction1; };
    const std::array ways{std::string("Celebrate"), action(0), action(1)};
    figure.play(ways[size_t(figure.tag++) % ways.size()]);
    figure.queue("Standby", true);
}

void HeroDetailView::closed() {
    SMGui0313_01();
    closeView<RestQuestion>();
}

void HeroDetailView::refresh() {
    refreshHeader();
    refreshLayerView();
    refreshPoints();
}

// True if the hero marches and has enough stars for the first step of advancement.
bool HeroDetailView::canAdvance() const { return marches() && starAllowsAdvance(hero.data()->ID, 0); }

void HeroDetailView::refreshHeader() {
    auto data = hero.data();
    const CardRecord* record = hero.unit();
    const size_t country = data->Country >= 1 && data->Country <= 3 ? size_t(data->Country - 1) : 0;
    if (std::exchange(figureOf, data->ID) != data->ID) {
        child("figure")->removeChildren();
        if ((figure = GetCardSprite(data->ID, 1.1))) child("figure")->add(figure);
    }
    child<Landscape>("land")->landscape = std::array{"mountains", "river", "wall"}[country];
    auto stars = child<Stars>("stars");
    stars->count = stars->of = data->Star;
    stars->size.w = stars->side * data->Star;
    child<Label>("name")->set(data->Name);
    child<Sprite>("job")->show(getCardTypeFrame(data->CardType >= 1 && data->CardType <= 4 ? data->CardType : 1));
    child<Sprite>("country")->show(std::array{"SMCommon03_08.png", "SMCommon03_10.png", "SMCommon03_12.png"}[country]);

    const StatValues sum = GetCardMgr().GetCardStatus(hero.uuid, data->ID);
    shownStats = {int64_t(withPct(sum.Attack, sum.AttackPct)), int64_t(withPct(sum.Defence, sum.DefencePct)),
                  int64_t(withPct(sum.MagicDefence, sum.MagicDefencePct)), int64_t(withPct(sum.MaxHP, sum.MaxHPPct)),
                  GetCardMgr().GetCardFightStrenth(hero.uuid, data->ID)};
    for (size_t i = 0; i < 4; ++i)
        child<Label>("total" + std::to_string(i + 1))->set(coin::create(shownStats[i]).getcoinstring());
    child("strength")->stopActions();
    child<Label>("strength")->set(strengthWords(shownStats.back()));

    child<Label>("medalLevel")->set(marches() ? "+" + std::to_string(record->Level) : "");
    child<Label>("tempLevel")->set(marches() ? "Lv." + std::to_string(record->TempLevel) : "");
    child("advanced")->visible = record && record->Advanced > 0;
    if (record) child("advanced")->child<Label>("text")->set("+" + std::to_string(record->Advanced));
    child("rest")->visible = marches();
    child("tab3")->visible = canAdvance();
    child("tab4")->position.x = child("tab3")->position.x + (canAdvance() ? child("tab3")->size.w + 2 : 0);
}

void HeroDetailView::switchTab(DetailTab chosen) {
    if (std::exchange(tab, chosen) == chosen) return;
    clearRows("rows");
    refreshLayerView();
}

void HeroDetailView::refreshLayerView() {
    selectTab("tab", tab);
    child("rows")->visible = tab == DETAIL_TALENTS || tab == DETAIL_SKILLS;
    child("heading")->visible = tab == DETAIL_TALENTS;
    child("advancement")->visible = tab == DETAIL_ADVANCEMENT;
    child("page")->visible = tab == DETAIL_PAGE;
    child("medals")->visible = marches() && tab != DETAIL_ADVANCEMENT;
    child("advancing")->visible = false;
    child<Label>("onlyShown")->set(marches() ? "" : hero.uuid ? "上阵后即可强化、升星和进阶" : "招募并上阵后即可培养");
    if (tab == DETAIL_TALENTS) fillTalents();
    if (tab == DETAIL_SKILLS) fillSkills();
    if (tab == DETAIL_ADVANCEMENT) fillAdvancement();
    if (marches()) fillMedalPanel();
}

void HeroDetailView::refreshPoints() {
    const bool advances = canAdvance() && UpAdvanceSatisfied(hero.uuid);
    child("skillPoint")->visible = marches() && UpSkillSatisfied(hero.uuid);
    child("medalPoint")->visible = marches() && UpLevelSatisfied(hero.uuid);
    child("advancePoint")->visible = child("stonesPoint")->visible = advances;
    child("advanceButtonPoint")->visible = advances && !lacksForDiamonds(*stepRow(stepsTaken() + 1));
}

void HeroDetailView::showRaised(const std::string& words, const char* sound) {
    const auto before = shownStats;
    refresh();
    refreshCardCellAtIndex(index);

    for (size_t i = 0; i < shownStats.size(); ++i) {
        const int64_t gain = shownStats[i] - before[i];
        child<Label>("gain" + std::to_string(i + 1))->set(gain > 0 ? "+" + coin::create(gain).getcoinstring() : "");
    }
    child("strength")->run(during(.6, [from = before.back(), to = shownStats.back()](Node& label, double part) {
        static_cast<Label&>(label).set(strengthWords(from + std::llround(double(to - from) * part)));
    }));
    if (figure) figure->play("Celebrate"), figure->queue("Standby", true);
    child("effect")->removeChildren();
    addEffectANode(child("effect"), "TXGUI04", {}, "Timeline2")->child<Label>("words")->set(words);
    play("Raised");
    playEffect(sound);
}

void HeroDetailView::rest() {
    if (!marches()) return;
    if (marchingHeroes() <= 1) return showTip02("无法下阵,行军中至少要有一名武将上阵", {}, shared_from_this());
    fill(HandleSetisWorkCallBack, [this] {
        close();
        CardLayerRefreshView();
    });
    openView<RestQuestion>(*hero.unit());
}

void HeroDetailView::openStarUp() {
    if (marches()) ::openStarUp(hero);
}

void CardInfomationLayer_init(const HeroEntry& hero, HeroTab list, int index, bool onSkills) {
    if (hero.data()) openView<HeroDetailView>(hero, list, index, onSkills ? DETAIL_SKILLS : DETAIL_TALENTS);
}

void closeHeroDetail() { closeView<HeroDetailView>(); }

// ---- Functions for the guide and the tasks

void SMGui0303_01() {
    if (auto detail = findView<HeroDetailView>()) detail->switchTab(DETAIL_TALENTS);
}
void SMGui0303_02(const std::function<void()>& done) {
    if (auto detail = findView<HeroDetailView>()) detail->switchTab(DETAIL_SKILLS);
    if (done) done();
}
void SMGui0303_11() {
    if (auto detail = findView<HeroDetailView>()) detail->openStarUp();
}

static std::shared_ptr<Button> detailButton(const char* member) {
    auto detail = findView<HeroDetailView>();
    return detail ? detail->child<Button>(member) : nullptr;
}
std::shared_ptr<Button> getCardDetailLayerClosePoint() { return detailButton("close"); }
std::shared_ptr<Button> getCupLevelupMenuPoint() { return detailButton("strengthen"); }
std::shared_ptr<Button> getStarUpMenuPoint() { return detailButton("starUp"); }
std::shared_ptr<Button> getSkillUpMenuPoint() {
    auto detail = findView<HeroDetailView>();
    return detail ? detail->skillButton() : nullptr;
}

void loadHeroDetail() {
    // Opens a hero's page. The first argument is the id of one of the player's heroes, or the data id of a hero on
    // sale.
    bindOpener("CardInfomationLayer_init", [](const Words& values) {
        constexpr int64_t FIRST_DATA_ID = 50000000;
        const int64_t id = wordNumber(values, 1, 1001);
        const HeroEntry hero = id < FIRST_DATA_ID ? HeroEntry{.uuid = id} : HeroEntry{.dataId = id};
        CardInfomationLayer_init(hero, HeroTab(wordNumber(values, 2, 1)), int(wordNumber(values, 3, 0)),
                                 wordNumber(values, 4, 0) == 1);
    });
}
