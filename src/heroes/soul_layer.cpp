#include "heroes/soul_layer.h"

#include "battle/rules/world.h"
#include "dialogs/get_way.h"
#include "dialogs/purchases.h"
#include "dialogs/top_bar.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "engine/effects.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/ensign_skill.h"
#include "heroes/hero_layer.h"
#include "heroes/hero_looks.h"
#include "heroes/raise_prices.h"
#include "heroes/readiness.h"
#include "heroes/soul_stats.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "quests/guide/guide_run.h"
#include "quests/guide/guide_state.h"
#include "quests/guide/guide_steps.h"
#include "quests/older/lessons.h"
#include "runtime/game_clock.h"
#include "runtime/openers.h"
#include "runtime/text.h"
#include "shop/older/buy_quantity.h"
#include "ui/confirm.h"
#include "ui/layout_effects.h"
#include "ui/modal.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

constexpr int64_t STATS_OF_LEVEL = 408000000;

const CardRecord& ensign() {
    static const CardRecord NONE;
    const CardRecord* record = GetCardMgr().GetFlag();
    return record ? *record : NONE;
}
int64_t grade() { return ensign().DataID % 100; }

// ---- Prices of the dragon soul's next level and next grade

struct Cost {
    int64_t goods, count, money;
    bool hasGoods() const { return heldGoods(goods) >= count; }
    bool isHeld() const { return hasGoods() && GetBasicInfo().unit.Money >= money; }
};
Cost costAt(int64_t step, size_t column) {
    auto row = Repository.Expend[step];
    return {row->GoodsID[column], row->Number[column], row->Money[column]};
}
Cost priceOr(bool free, Cost price) { return free ? Cost{price.goods, 0, 0} : price; }
Cost levelCost() {
    const int64_t level = ensign().Level;
    return priceOr(soulLevelIsFree(GetBasicInfo().unit, level), costAt(std::max<int64_t>(level, 1), 0));
}
Cost gradeCost() { return priceOr(soulGradeIsFree(GetBasicInfo().unit), costAt(grade(), 1)); }

void fillCost(Node& node, const Cost& cost) {
    node.visible = cost.goods != 0;
    node.child<Plate>("icon")->show(Repository.Goods[cost.goods]->Icon);
    auto count = node.child<Label>("count");
    count->set(std::to_string(heldGoods(cost.goods)) + "/" + std::to_string(cost.count));
    count->colour = colourOf(cost.hasGoods() ? "ink" : "red");
    node.child("short")->visible = !cost.hasGoods();
    node.child<Label>("money")->set(cost.money ? std::to_string(cost.money) : "免费");
    node.child<Label>("money")->colour = colourOf(cost.money ? "ink" : "jade");
    node.child<Button>("more")->onTap = [=] { ShowGetWay(cost.goods, cost.count); };
}

// ---- Levels

void fillLevels(Layout& layer) {
    const int64_t level = ensign().Level;
    const bool top = level >= EnsignMaxLevel;
    auto now = Repository.Stats[STATS_OF_LEVEL + level], next = Repository.Stats[STATS_OF_LEVEL + level + 1];
    fillSoulStats(layer, *now, next ? *next : *now);
    layer.child<Label>("level")->set("Lv." + std::to_string(level));
    layer.child("level")->visible = layer.child("rise")->visible = !top;
    layer.child<Label>("nextLevel")->set("Lv." + std::to_string(level + 1));
    fillCost(*layer.child("levelCost"), levelCost());
}

// ---- Skills and grades

void fillSkill(Node& row, int slot) {
    auto skillAt = [slot](int64_t dataId) {
        return Repository.Skill[Repository.Card[dataId]->SkillID[size_t(slot - 1)]];
    };
    auto skill = skillAt(ensign().DataID), next = skillAt(ensign().DataID + (grade() < EnsignMaxGrade));
    const bool chosen = slot == chosenEnsignSkill();
    row.child<Plate>("icon")->show(skill->Icon);
    row.child<Label>("name")->set(skill->Name);
    row.child<Label>("level")->set("Lv." + std::to_string(grade()));
    row.child<Label>("note")->set(skill->Note);
    row.child<Label>("next")->set(next->Note != skill->Note ? "下阶：" + next->Note : "");
    row.child("choose")->visible = slot <= Ensign_Def_Skill && !chosen;
    row.child("chosen")->visible = chosen;
}

const CooldownRecord* blessing() { return GetCooldownMgr().GetHistoryCoolDownInfoByID(COOL_FLAG, gameTime()); }

void countDown(Layout& layer) {
    const CooldownRecord* record = blessing();
    const int64_t left = record ? record->EndTime - gameTime() : 0;
    layer.child<Label>("clears")->set(left > 0 ? "清空倒计时:" + getTimeFromSeconed(left).clock : "");
}

void fillBlessing(Progress& bar) {
    const int64_t cap = Repository.Flag[grade()]->UpperLimit,
                  held = std::min(blessing() ? blessing()->value() : 0, cap);
    bar.part = cap > 0 ? double(held) / double(cap) : 0;
    bar.child<Label>("text")->set(cap > 0 ? std::to_string(held) + "/" + std::to_string(cap) : "--");
    bar.child<Label>("text")->colour = colourOf(cap > 0 ? "paper" : "red");
}

void leadOnAt(int64_t step) {
    if (GetBasicInfo().unit.RookieStep == step) startRookieStep(step);
}

// ---- The layer

// The dragon soul's screen. `older` is the town's version, which fills the screen. There the dragon soul's level is
// limited by the player's, and the return key closes the screen.
class SoulView : public View {
public:
    SoulView(bool older, bool advancing)
        : View(older ? "QVGui50" : "SMGui16", older ? "gui50Table.gamelayer" : "SoulLayer", older),
          older(older),
          advancing(advancing) {
        on("SMGui16_01", &View::close);
        bind("tab1", "SMGui16_02", "QVMenu50_01", [this] { showTab(false); });
        bind("tab2", "SMGui16_03", "QVMenu50_02", [this] { showTab(true); });
        bind("levelUp", "SMGui16_04", "QVMenu50_03", [this] { levelUp(); });
        bind("gradeUp", "SMGui16_05", "QVMenu50_04", [this] { gradeUp(); });
        onRow(skillHandler(), &SoulView::choose);
        fill(UpFlagLevelCallBack, &SoulView::levelled);
        fill(UpFlagQualityCallBack, &SoulView::graded);
        fill(HandleFlagSkillCallBack, &SoulView::refresh);
        watch(GetPackageMgr());
        watch(GetBasicInfo());
        repeatEvery(1, [this] { countDown(*this); });
        if (older) fill(BuyItemCallBack, [] { QVMenu2003_02(); });
        if (older) runTopBar(*this);

        child("figure")->add(GetEnsignSprite(.85));
        auto skills = child<TableView>("skills");
        skills->rowSize = [](int) { return Size{304, 52}; };
        skills->row = [](int, const NodePtr& old) -> NodePtr { return old ? old : loadLayout("SMGui16.01"); };
    }

    void refresh() override {
        selectTab("tab", advancing ? 2 : 1);
        child("levels")->visible = !advancing;
        child("grades")->visible = advancing;
        const bool levelsUp = !older && ensign().Level < EnsignMaxLevel && levelCost().isHeld();
        child("levelPoint")->visible = child("buttonPoint")->visible = levelsUp;
        child("gradePoint")->visible = !older && grade() < EnsignMaxGrade && gradeCost().isHeld();
        child<Label>("grade")->set(std::to_string(grade()) + "阶");
        child<Label>("dragon")->set((older ? Repository.Card[ensign().DataID]->Name + "+" : "龙魂强化＋") +
                                    std::to_string(ensign().Level));
        child<Label>("strength")->set("战力 " + getCommaNumberString(GetCardMgr().GetCardFightStrenth(ensign().UUID)));
        child("full")->visible = advancing ? grade() >= EnsignMaxGrade : ensign().Level >= EnsignMaxLevel;
        child<Label>("full")->set(advancing ? "已满阶" : "已满级");
        if (advancing) fillGrades();
        else fillLevels(*this);
        child<Button>("levelUp")->enabled = !older || levelCost().hasGoods();
        child<Button>("gradeUp")->enabled = !older || gradeCost().hasGoods();
    }

    void showTab(bool grades) {
        advancing = grades;
        refresh();
    }

    void levelUp() {
        if (older) RunRookieAtferMn();
        if (ensign().Level >= EnsignMaxLevel) return showTip("已经满级！");
        if (older && !townRaisesSoul()) return showTip("龙魂技等级不能超过主公等级");
        if (affords(levelCost())) GetCardMgr().UpFlagLevel(ensign().UUID);
    }

    void gradeUp() {
        if (grade() >= EnsignMaxGrade) return showTip("已经满阶！");
        if (affords(gradeCost())) GetCardMgr().UpFlagQulity(ensign().UUID);
    }

    // Shows the dragon's first appearance. The first touch after that closes it.
    void awake(const std::function<void()>& seen) {
        auto dragon = add(loadLayout("SMGui16.09"));
        dragon->blockTouches();
        playEffect("new_hero");
        dragon->play("Timeline1", [dragon = dragon.get()] { dragon->play("Timeline2"); });
        dragon->touch->ended = [dragon = dragon.get(), seen](const Touch&) {
            dragon->remove();
            if (seen) seen();
        };
    }

private:
    // Registers a button's handler. The buttons of both versions have different names.
    void bind(const char* button, const char* liveName, const char* olderName, std::function<void()> call) {
        on(child<Button>(button)->handler = older ? olderName : liveName, std::move(call));
    }
    const char* skillHandler() const { return older ? "QVMenu5001_01" : "QVMenu1601_01"; }

    void fillGrades() {
        const auto& slots = Repository.Card[ensign().DataID]->SkillID;
        const auto skills = std::count_if(slots.begin(), older ? slots.begin() + 3 : slots.end(),
                                          [](int id) { return bool(Repository.Skill[id]); });
        showRows("skills", size_t(skills), [this](Node& row, int slot) {
            fillSkill(row, slot);
            row.child<Button>("choose")->handler = skillHandler();
        });
        child("advance")->visible = grade() < EnsignMaxGrade;
        if (!child("advance")->visible) return;
        fillBlessing(*child<Progress>("blessing"));
        fillCost(*child("gradeCost"), gradeCost());
        countDown(*this);
    }

    // Returns whether the player can pay. If not, says what is missing.
    bool affords(const Cost& cost) const {
        if (const int64_t missing = cost.money - GetBasicInfo().unit.Money; missing > 0)
            return older ? ShowNoMoneyTip(missing) : showTip("金币不足"), false;
        if (!cost.hasGoods()) return showTip("材料不够"), false;
        return true;
    }

    void choose(int slot) {
        if (slot != chosenEnsignSkill()) GetCardMgr().HandleFlagSkill(ensign().UUID, slot);
    }

    // Plays the dragon's animation. Touches are blocked meanwhile.
    void rearUp() {
        refresh();
        refreshFlagNode();
        coverFor(*this, seconds("Timeline2"));
        child("effect")->visible = true;
        child<Particles>("sparks")->restart();
        play("Timeline2", [this] { child("effect")->visible = false; });
    }

    void levelled() {
        rearUp();
        addEffectANode(child("effect")->parent()->shared_from_this(), "TXGUI04", child("effect")->position, "Timeline2")
            ->child<Label>("words")
            ->set("Lv." + std::to_string(ensign().Level));
        playEffect("level_up");
        leadOnAt(STEP_SOUL_ADVANCE);
        if (older && lessonIsAt(LESSON_SOUL_LEVEL)) awakeInLesson();
    }

    void awakeInLesson() {
        constexpr double EFFECT_SECONDS = 2;
        coverFor(*this, EFFECT_SECONDS, [this] { awake([] { tellLesson(LessonEvent::SoulSeen); }); });
    }

    // Shows whether the dragon soul's grade has risen. The effect is a child of the scene, so that it plays to its end
    // even if the layer closes.
    void graded(const Value& result) {
        const bool risen = flag(field(result, "flag"));
        rearUp();
        auto effect = director().scene()->add(loadLayout(risen ? "SMGui16.04" : "SMGui16.08"), Z_TOOLTIP);
        if (!risen) effect->child<Label>("words")->set("祝福值+" + std::to_string(integer(field(result, "val"))));
        effect->play(risen ? "Timeline1" : "Timeline3", [risen, effect = effect.get()] {
            effect->remove();
            if (risen) leadOnAt(STEP_SOUL_SKILL);
        });
        playEffect(risen ? "star_up" : "coin");
    }

    const bool older;
    bool advancing;  // true while the tab with the grades is open
};

std::shared_ptr<Button> soulButton(const char* member) {
    auto soul = findView<SoulView>();
    return soul ? soul->child<Button>(member) : nullptr;
}

}  // namespace

void SoulLayer_init(bool awakes, std::function<void()> seen) {
    if (findView<SoulView>() || !CheckHasFlag()) return;
    auto soul = openView<SoulView>(false, false);
    if (awakes) soul->awake(seen);
}

void gui50Init(int tab) {
    if (CheckHasFlag()) openView<SoulView>(true, tab == 2);
}

void closeSoulLayer() { closeView<SoulView>(); }

std::shared_ptr<Button> getSoulLevelUpMenuPoint() { return soulButton("levelUp"); }
std::shared_ptr<Button> getSoulAdvanceMenuPoint() { return soulButton("gradeUp"); }

void loadSoulLayer() {
    bindOpener("gui50Init", [](const Words& values) { gui50Init(int(wordNumber(values, 1, 1))); });
    bindOpener("SoulLayer_init", [](const Words& values) { SoulLayer_init(wordNumber(values, 1) == 1); });
}
