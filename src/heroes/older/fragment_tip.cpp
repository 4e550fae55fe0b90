#include "heroes/older/fragment_tip.h"

#include "dialogs/get_way.h"
#include "dialogs/tooltip.h"
#include "heroes/card_mgr.h"
#include "heroes/hero_looks.h"
#include "heroes/readiness.h"
#include "items/package_mgr.h"
#include "runtime/openers.h"
#include "ui/view.h"
#include "ui/window_fit.h"

namespace {

struct Need {
    std::string count, text;
};
Need needOf(const CardRow& hero, const StarUpReady& fragments, bool known, bool owned) {
    if (!known) return owned ? Need{"--", "提示：主公," + hero.Name + "已满星"} : Need{"--", "提示：该武将没有碎片～"};
    const std::string count = std::to_string(fragments.held) + "/" + std::to_string(fragments.needed);
    if (fragments.ready) return {count, owned ? "提示：主公,碎片已足够,可以升星咯～" : "提示：主公,您可以拥有他咯～"};
    return {count, "提示：主公,您再获得" + std::to_string(fragments.needed - fragments.held) + "个" + hero.Name +
                       (owned ? "碎片,即可为他升星咯～" : "碎片,即可拥有他咯～")};
}

// Shows all six skills of a hero with the most stars.
void showSkills(Layout& tip, const CardRow& hero) {
    auto best = Repository.Card[hero.ID + (6 - hero.Star) * 100000];
    for (size_t slot = 0; slot < best->SkillID.size(); ++slot) {
        auto button = tip.child<Button>("skill" + std::to_string(slot + 1));
        auto skill = Repository.Skill[best->SkillID[slot]];
        button->visible = bool(skill);
        if (!skill) continue;
        button->child<Plate>("icon")->show(skill->Icon);
        checkMenuItemSelectedTableAddMenuItem(button, {"Skill", skill->ID});
    }
}

class FragmentTipView : public View {
public:
    FragmentTipView(int64_t dataId, bool owned)
        : View("QVGui07.02", "gui07Table.gamelayer2"), hero(Repository.Card[dataId]), owned(owned) {
        on("QVMenu0702_01", &View::close);
        watch(GetPackageMgr());
        child<Plate>("face")->show(GetCardAvatar(dataId), hero->Star);
        checkMenuItemSelectedTableAddMenuItem(child<Button>("portrait"), {"Card", dataId});
        child<Label>("name")->set(hero->Name);
        child<Label>("place")->set(GetCardPosType(hero->PosType));
        child<Label>("aptitude")->set("资质:" + hero->Color);
        showSkills(*this, *hero);
        const int64_t material = UpStarSatisfied(wanted()).material;
        const bool nowhere = !material || CreateTableViewGetWay(material, child("body"), {268, 160}, {12, 14});
        child("nowhere")->visible = nowhere;
        if (!nowhere) fitWindowToRows(*child("body"), *child<TableView>("ways"));
    }

    void refresh() override {
        const Need need = needOf(*hero, UpStarSatisfied(wanted()), bool(Repository.Star[wanted()]), owned);
        child<Label>("count")->set(need.count);
        child<Label>("tip")->set(need.text);
    }

private:
    int64_t wanted() const { return hero->ID + (owned ? 100000 : 0); }

    const Row<CardRow> hero;
    const bool owned;
};

}  // namespace

void showCardChipsTip(int64_t dataId, bool owned) {
    if (Repository.Card[dataId] && !findView<FragmentTipView>()) openView<FragmentTipView>(dataId, owned);
}

void loadFragmentTip() {
    bindOpener("showCardChipsTip", [](const Words& values) {
        showCardChipsTip(wordNumber(values, 1, 50300005), wordNumber(values, 2) == 1);
    });
}
