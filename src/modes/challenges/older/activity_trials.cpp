#include "modes/challenges/older/activity_trials.h"

#include "battle/fight_setups.h"
#include "battle/rules/world.h"
#include "battle/sides.h"
#include "battle/view/older_host.h"
#include "dialogs/reward_cells.h"
#include "heroes/card_record.h"
#include "heroes/hero_looks.h"
#include "heroes/older/formation_screen.h"
#include "modes/arena/older/arena_panels.h"
#include "modes/challenges/attempts.h"
#include "modes/challenges/instance_mgr.h"
#include "modes/challenges/mirror_trial.h"
#include "modes/challenges/trial_rules.h"
#include "modes/older/mode_screen.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "profile/feature_gates.h"
#include "profile/vip_privileges.h"
#include "runtime/game_clock.h"
#include "ui/toast.h"

namespace {

int64_t firstTrialOf(int64_t family) { return family * 10 + 1; }

int difficultiesOf(int64_t family) {
    int count = 0;
    while (count < 9 && Repository.Instance[firstTrialOf(family) + count]) ++count;
    return count;
}

std::string olderTrialName(int64_t id) {
    const std::string& name = Repository.Instance[trialBaseOf(id)]->Name;
    return name.substr(0, name.find("·"));
}

// Returns the name of a difficulty. The first family has more levels than there are names, because the main screen uses
// it, too.
std::string difficultyName(int difficulty) {
    const std::string name = getFBLvStr(difficulty);
    return name.empty() ? "第" + std::to_string(difficulty) + "重" : name;
}

std::string triesText(int64_t id) {
    return std::to_string(GetInstanceMgr().triesLeft(id)) + "/" + std::to_string(trialTriesADay(id));
}

std::vector<Reward> shownTrialDrops(int64_t id, bool withCoins) {
    if (!isMirrorTrial(id)) return getFBdropItemData(id, withCoins);
    std::vector<Reward> chips;
    for (const MirrorPrize& prize : getInstanceMirrorShowInfo()) chips.push_back({prize.chip, 0});
    return chips;
}

// Shows the picture of a family of trials, with its boss in front.
void paintTrial(Node& card, int64_t id, double figure) {
    const auto row = Repository.Instance[id];
    card.child<Sprite>("painting")->show(Repository.Instance[trialBaseOf(id)]->Picture[4] + ".jpg");
    standEnemy(*card.child("boss"), row->BossID ? row->BossID : InstanceConfig[0].enemy[0], figure);
}

// Returns the reason why a trial is closed; empty if it is open.
std::string whyTrialIsShut(int64_t id) {
    if (const int level = Repository.Instance[id]->UnlockLevel; GetRoleLV() < level)
        return std::to_string(level) + "级开启";
    if (id == trialId(1, 1) && !CheckOpenTrial(GetBasicInfo().unit, 1)) return "行军中开启";
    if (!GetInstanceMgr().isUnlocked(id)) return "未解锁";
    if (!getFBTodayIsOpen(gameTime(), trialOpenDays(id))) return "今日未开放";
    if (GetInstanceMgr().triesLeft(id) <= 0) return "次数已用完";
    const int64_t wait = GetInstanceMgr().getUnit(id)->Time + GetInstanceCooldown() - gameTime();
    return wait >= 0 ? getTimeFromSeconed(wait).clock : "";
}

class TrialCardsView : public ModeScreen {
public:
    TrialCardsView() : ModeScreen("QVGui41.04", "gui4104Table.gamelayer") {
        on("QVMenu4103_01", &TrialCardsView::choose);
        fill(handleGetFB4Index, [](int64_t error) {
            if (!refused(error)) gui41Init(firstTrialOf(FBStartID.back()));
        });
        repeatEvery(1, &View::refresh);  // other trials may open when a new day begins
    }

    void refresh() override {
        for (size_t slot = 0; slot < FBStartID.size(); ++slot) {
            const int64_t id = firstTrialOf(FBStartID[slot]);
            const std::string why = whyTrialIsShut(id);
            auto card = child("family" + std::to_string(slot + 1));
            paintTrial(*card, id, .8);
            card->child("double")->visible = GetInstanceOpenDouble(GetBasicInfo().unit);
            card->child("art")->grey = !why.empty();
            card->child<Label>("name")->set(olderTrialName(id));
            card->child<Label>("days")->set(getFBOpenDateInfo(trialOpenDays(id)) + "  " + triesText(id));
            card->child<Button>("enter")->enabled = why.empty();
            card->child<Button>("enter")->setText(why.empty() ? "进入" : why);
            card->child("enter")->tag = int(slot) + 1;
        }
    }

private:
    static void choose(int slot) {
        const int64_t family = FBStartID.at(size_t(slot - 1));
        if (difficultiesOf(family) > 1) return gui4106Init(family);
        if (isMirrorTrial(firstTrialOf(family)) && !GetCooldownMgr().GetCoolDownInfoByID(COOL_INSTANCE_4_INDEX))
            return GetInstanceMgr().GetFB4Index();
        gui41Init(firstTrialOf(family));
    }
};

class DifficultyView : public View {
public:
    explicit DifficultyView(int64_t family)
        : View("QVGui41.06", "gui4106Table.gamelayer"), first(firstTrialOf(family)) {
        on("QVMenu4106_01", &View::close);
        onRow("QVMenu4107_01", [this](int difficulty) {
            const int64_t id = first + difficulty - 1;
            GetInstanceMgr().isUnlocked(id) ? gui41Init(id) : showTip("未解锁");
        });
    }

    void refresh() override {
        child<Label>("title")->set(olderTrialName(first));
        child<Label>("tries")->set("今日剩余次数 " + triesText(first));
        showRows("levels", size_t(difficultiesOf(first / 10)), &DifficultyView::fillLevel);
    }

private:
    std::string whyLocked(int64_t id) const {
        const auto row = Repository.Instance[id];
        if (GetRoleLV() < row->UnlockLevel) return std::to_string(row->UnlockLevel) + "级开启";
        return id > first && !GetInstanceMgr().hasWon(id - 1) ? "通过上一难度后开启" : "未解锁";
    }

    void fillLevel(Node& row, int difficulty) {
        const int64_t id = first + difficulty - 1, advised = Repository.Instance[id]->Fighting;
        const bool open = GetInstanceMgr().isUnlocked(id);
        row.child<Label>("name")->set(difficultyName(difficulty));
        row.child<Label>("strength")->set(open ? "推荐战力:" + std::to_string(advised) : whyLocked(id));
        row.child<Label>("strength")->colour =
            colourOf(open && advised > GetAllCardsFightStrenthDirect() ? "red" : "grey");
        row.child("lock")->visible = !open;
        row.child("enter")->visible = open;
        showRewardCells(row, "gift", open ? shownTrialDrops(id, false) : std::vector<Reward>());
    }

    const int64_t first;
};

class TrialPageView : public ModeScreen {
public:
    explicit TrialPageView(int64_t id) : ModeScreen("QVGui41", "gui41Table.gamelayer"), id(id) {
        on("QVMenu41_10", &TrialPageView::lineUp);
        on("QVMenu41_11", [id] { gui44Init(PANEL_RANKING, id); });
        fill(FBRefreshAfterReadyGo, &TrialPageView::fight);
    }

    void refresh() override {
        const InstanceRecord* record = GetInstanceMgr().getUnit(id);
        const int64_t score = record ? record->Score : 0;
        paintTrial(*this, id, 1.3);
        child<Label>("heading")->set(olderTrialName(id) +
                                     (difficultiesOf(id / 10) > 1 ? "·" + difficultyName(int(id % 10)) : ""));
        child<Label>("note")->set(Repository.Instance[trialBaseOf(id)]->Note);
        child<Label>("tries")->set("剩余次数 " + triesText(id));
        child<Label>("best")->set((isDamageTrial(id) ? "最高伤害 " : "最快用时 ") +
                                  (score == 0 ? "无记录" : std::to_string(score) + (isDamageTrial(id) ? "" : "秒")));
        std::vector<Reward> drops = shownTrialDrops(id, true);
        for (Reward& drop : drops) drop.count = 0;
        showRewardCells(*this, "drop", drops);
        std::vector<HeroFace> heroes;
        if (isMirrorTrial(id))
            for (const MirrorPrize& prize : getInstanceMirrorShowInfo()) heroes.push_back({prize.hero});
        else
            for (int hero : getFBrecommendHeroData(id)) heroes.push_back({hero});
        showHeroFaces(*this, "hero", heroes);
    }

    void close() override {
        closeView<DifficultyView>();
        remove();
    }

private:
    static bool suitsTrial(int64_t id, const CardRow& hero) {
        constexpr int THREE_KINGDOMS = 2, SUI_AND_TANG = 3, DAMAGE_DEALER = 3;
        switch (GetInstanceTypeWithInstanceID(id)) {
            case TypeInstance1:
                return hero.Country == THREE_KINGDOMS;
            case TypeInstance2:
                return hero.Country == SUI_AND_TANG;
            case TypeInstance3:
                return hero.CardType == DAMAGE_DEALER;
            default:
                return std::ranges::any_of(getInstanceMirrorShowInfo(), [&](const MirrorPrize& prize) {
                    return matchesMirrorHero(hero.ID, prize.hero);
                });
        }
    }

    void lineUp() {
        gui23Init({.mode = MissionType_Instance,
                   .army = id,
                   .suits = [id = id](const CardRow& hero) { return suitsTrial(id, hero); },
                   .start = [id = id] { GetInstanceMgr().FBReadyGo(id); }});
    }

    // Adds the enemies of the mirror trial. Each of today's two line-ups is a wave. If the matching hero takes part,
    // the enemy flees and leaves a fragment.
    void setMirrorEnemies(CombatData& data) const {
        constexpr size_t WAVE = 10;
        const auto waves = mirrorWaves(flagOfEvent(COOL_INSTANCE_4_INDEX, MIRROR_FIRST_ROW),
                                       flagOfEvent(COOL_INSTANCE_4_INDEX, MIRROR_SECOND_ROW));
        std::array<int, 2 * WAVE> monsters{};
        for (size_t wave = 0; wave < waves.size(); ++wave) std::ranges::copy(waves[wave].enemy, &monsters[wave * WAVE]);
        setEnemies(data, monsters, 0, int(std::max<int64_t>(GetRoleLV() - 5, 1)));
        data.dropCardChips = Value::array();
        for (const CardRecord* hero : fightingHeroes(id))
            for (const MirrorCatch& caught : mirrorCatches(waves, hero->DataID)) {
                data.dropCardChips.push_back(caught.chip);
                data.runCardDataIDs.push_back(caught.enemy);
            }
    }

    void fight(int64_t error, const Value& answer) {
        if (trialRefused(error)) return;
        CombatData data = trialCombatData(int(id));
        data.dropTable = field(answer, "dropTable");
        data.isInCombatBuff = flag(field(answer, "isInCombatBuff"));
        if (isMirrorTrial(id)) setMirrorEnemies(data);
        gui03_init(0, MissionType_Instance, std::move(data), CombatTypeInstance);
    }

    const int64_t id;
};

}  // namespace

void gui4104Init() { openView<TrialCardsView>(); }
void gui4106Init(int64_t family) { openView<DifficultyView>(family); }
void gui41Init(int64_t id) { openView<TrialPageView>(id); }

bool GetIsShowRedPoint_SLT() {
    return std::ranges::any_of(FBStartID, [](int64_t family) { return whyTrialIsShut(firstTrialOf(family)).empty(); });
}
