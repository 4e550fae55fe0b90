// The forge's fourth tab, which raises a piece's suit level, and the two windows about a hero's suit.
#include "dialogs/stat_lists.h"
#include "engine/action.h"
#include "heroes/card_mgr.h"
#include "heroes/hero_looks.h"
#include "items/older/enhance_screen.h"
#include "items/older/forge.h"
#include "ui/toast.h"

namespace {

// Returns the stats that a suit step adds, such as "攻击+120 生命+600". A suit step is the bonus for wearing three or
// six pieces of the same suit level. Steps are counted from 1.
std::string suitBonusText(int job, int step) {
    std::string words;
    for (auto& stat : GetStatsValTab(CardIntensifyStatsID(job)[size_t(step - 1)]))
        words += (words.empty() ? "" : "  ") + stat.name + "+" + stat.val;
    return words;
}

// Returns the equipment that a suit step needs: three or six pieces of a suit level. Step 1 gives "三件百炼", step 2
// "六件百炼".
std::string suitDemandText(int step) { return (step % 2 ? "三件" : "六件") + getItemSuitLvStr((step + 1) / 2); }

class SuitStepsView : public View {
public:
    explicit SuitStepsView(const CardRecord& hero)
        : View("QVGui14.03", "gui1403Table.gamelayer"),
          job(Repository.Card[hero.DataID]->CardType),
          reached(getCardMaxSuitLv(suitLevelsOf(hero))) {
        on("QVMenu14_01", &View::close);
    }

    void refresh() override {
        showRows("steps", CardMaxSuitLv, [this](Node& row, int step) {
            row.child<Label>("number")->set(step);
            row.child<Label>("name")->set(CardIntensifyName[size_t(step - 1)]);
            row.child<Label>("bonus")->set(suitBonusText(job, step));
            row.child<Label>("state")->set(step <= reached ? "[jade]已达成[/]" : suitDemandText(step));
        });
        child<TableView>("steps")->scrollToRow(std::clamp(reached, 1, 9));
    }

private:
    int job, reached;
};

class NamingView : public ForgeView {
public:
    explicit NamingView(int slot) : ForgeView(FORGE_NAMING, "14", slot) {
        on("QVMenu14_06", &NamingView::raise);
        on("QVMenu14_07", [this] { gui1403Init(hero().UUID); });
    }

private:
    static constexpr int BONUS_ROWS = 3;

    bool serves() const override { return hero().Level >= Gui14_Open_Need; }
    bool hasPoint(int64_t worn) const override { return getItemIsCanSuitLvUp(worn, hero().Level, hero().UUID); }
    void closed() override { closeView<SuitStepsView>(); }

    int step() const { return getCardMaxSuitLv(suitLevelsOf(hero())); }
    // Returns the number of the bonus in the list's first row. The list has three rows, and the hero's current bonus is
    // in the middle one if there is a bonus before and after it.
    int firstBonus() const { return std::clamp(step() - 1, 1, CardMaxSuitLv - BONUS_ROWS + 1); }

    void showPanel() override {
        const int64_t level = piece().SuitLV;
        const bool atTop = level >= ItemMaxSuitLV;
        ItemRecord next = piece();
        ++next.SuitLV;
        showAttributes(atTop ? std::nullopt : std::optional(next));
        child<Label>("names")->set(getItemSuitLvStr(level) + " → " + getItemSuitLvStr(level + 1));
        child<Progress>("progress")->part = double(std::max<int64_t>(level - 1, 0)) / (ItemMaxSuitLV - 1);
        for (int n = 1; n <= ItemMaxSuitLV; ++n) child("seal" + std::to_string(n))->grey = n > level;
        for (int row = 0; row < BONUS_ROWS; ++row) {
            const int shown = firstBonus() + row;
            auto label = child<Label>("bonus" + std::to_string(row + 1));
            label->set(suitDemandText(shown) + "  " + suitBonusText(job(), shown));
            label->colour = colourOf(shown <= step() ? "jade" : "grey");
            child("locked" + std::to_string(row + 1))->visible = shown > step();
        }
        showPrice(atTop ? std::nullopt : std::optional(getItemSuitLvUpMaterrialAndMoney(piece(), job())), "giveName");
        child("nameReady")->visible = hasPoint(piece().UUID);
    }

    void raise() {
        if (!serves()) return showTip("武将35级开放装备赐名功能");
        if (!canPay(getItemSuitLvUpMaterrialAndMoney(piece(), job()))) return;
        await(handleSuitLvUp, "赐名成功", {{FORGE_TOP_SUIT, "赐名等级已经达到最高"}}, [this, before = step()] {
            if (piece().SuitLV > 0) throb("seal" + std::to_string(piece().SuitLV));
            if (step() > before) throb("bonus" + std::to_string(step() - firstBonus() + 1));
        });
        SuitLvUp(piece().UUID, hero().UUID, step());
    }

    void throb(const std::string& member) {
        child(member)->run(repeat(sequence({scaleTo(0.2, 1.25), scaleTo(0.2, 1)}), 2));
    }
};

class SuitListView : public HeroPage {
public:
    SuitListView(int64_t hero, int first)
        : HeroPage("QVGui11", "gui11Table.gamelayer", hero), slot(std::clamp(first, 1, OLDER_SLOTS)) {
        on("QVMenu11_01", &View::close);
        on("QVMenu11_02", [this] { gui09Init(slot, uuid), close(); });
        on("QVMenu11_03", [this] { slot = (slot + OLDER_SLOTS - 2) % OLDER_SLOTS + 1, refresh(); });
        on("QVMenu11_04", [this] { slot = slot % OLDER_SLOTS + 1, refresh(); });
    }

    void refresh() override {
        constexpr std::array KINDS{"武器", "头盔", "铠甲", "战靴", "项链", "戒指"};
        const ItemRecord& piece = pieceIn(slot);
        const int job = Repository.Card[hero().DataID]->CardType;
        showOlderPiece(*child<Plate>("piece"), piece);
        writePieceName(*child<Label>("name"), piece);
        child<Sprite>("job")->show(GetCardJobFlag(job));
        child<Label>("kind")->set(KINDS[size_t(slot - 1)]);
        child<Label>("strength")->set("装备评分 " + std::to_string(GetItemFightStrenth(piece, job)));
        const auto stats = GetStatsTabWithCardStats(baseStatsOf(piece, job));
        child<Label>("attribute")->set(stats.empty() ? "" : stats[0].name + " " + stats[0].val);
        showRows("suit", OLDER_SLOTS, [this](Node& row, int n) {
            row.child<Plate>("icon")->show(Repository.Item[firstOlderPiece(n)]->Icon);
            row.child<Label>("words")->set(Repository.Item[firstOlderPiece(n)]->Name + " · " +
                                           getItemSuitLvStr(pieceIn(n).SuitLV));
        });
    }

private:
    const ItemRecord& pieceIn(int n) const { return olderPiece(hero().ItemID[size_t(n - 1)]); }

    int slot;
};

}  // namespace

void gui14Init(int slot, int64_t hero) {
    if (enterForge(hero)) openView<NamingView>(slot);
}

void gui1403Init(int64_t hero) {
    if (const CardRecord* wearer = GetCardMgr().getUnit(hero)) openView<SuitStepsView>(*wearer);
}

void gui11Init(int64_t hero, int slot) {
    if (GetCardMgr().getUnit(hero)) openView<SuitListView>(hero, slot);
}
