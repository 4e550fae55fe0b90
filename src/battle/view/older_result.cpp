#include "battle/view/older_result.h"

#include "battle/result_upload.h"
#include "battle/sides.h"
#include "battle/view/damage_statistics.h"
#include "battle/view/defeat_advice.h"
#include "battle/view/fight_result.h"
#include "battle/view/way_home.h"
#include "dialogs/hero_reveal.h"
#include "dialogs/level_up.h"
#include "dialogs/share.h"
#include "engine/action.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/hero_looks.h"
#include "home/town/town.h"
#include "modes/arena/rank_arena_screen.h"
#include "modes/campaign/campaign_rules.h"
#include "modes/campaign/chapter_map.h"
#include "modes/campaign/map_mgr.h"
#include "modes/campaign/stage_detail.h"
#include "modes/challenges/instance_record.h"
#include "modes/challenges/older/activity_trials.h"
#include "modes/challenges/older/endless_tower.h"
#include "modes/challenges/older/expedition.h"
#include "profile/basic_info.h"
#include "quests/older/lesson_marks.h"
#include "quests/older/local_progress.h"
#include "runtime/user_default.h"
#include "social/friends_screen.h"
#include "social/older/friends_list.h"
#include "ui/modal.h"
#include "ui/scene.h"
#include "ui/toast.h"

namespace {

// Returns the hero that a stage gives. Three early stages give one, the last two only with the first victory.
int64_t giftHeroOf(int64_t mission) {
    auto firstVictory = [](int64_t key) {
        const MapRecord* record = GetMapMgr().getUnit(key);
        return record && record->playCountPve == 1;
    };
    // Players who take the town's tutorial already have the hero of the first stage.
    if (mission == 100101) return CheckIsNewRookie() ? 0 : 50200024;
    if (mission == 100106 && firstVictory(1006)) return 50200020;
    if (mission == 100203 && firstVictory(1009)) return 50100011;
    return 0;
}

class OlderResultView : public FightResult {
public:
    OlderResultView(bool won, MissionType mode, FightOutcome given)
        : FightResult("QVGui03.01", STACK_NAME, false), won(won), mode(mode), outcome(std::move(given)) {
        on("QVMenu0301_01", &View::close);
        on("QVMenu0301_02", [this] { shareWeiXin(child<Button>("share")); });
        on("QVMenu0301_03", [] { gui26Init(*gWorldData); });
        on("QVMenu0301_04", [this] { showStrengthenLayer(this->mode, outcome); });
        child("share")->visible = won;
        child("strengthen")->visible = child("lost")->visible = !won;
        if (mode == MissionType_PVP) showRank();
        if (won) showVictory();
        present(won);
    }
    void close() override { returnToMode(mode, outcome); }

private:
    static constexpr auto STACK_NAME = "pveCheckViewTable.gameLayer";

    void opened() override {
        if (won) followVictory();
        switch (checkShowStrengthenRookie(won, mode, outcome.mission)) {
            case AfterDefeat::Finger:
                return void(after(1, [this] { pointAtAdvice(); }));
            case AfterDefeat::Advice:
                return showStrengthenLayer(mode, outcome);
            case AfterDefeat::Nothing:
                return;
        }
    }

    // ---- Victory

    void showVictory() {
        const auto mission = Repository.Mission[outcome.mission];
        const bool bossStage = mission->EliteMonster == 1;
        const size_t heroes = showHeroes(mission->CardExp);
        rewardsAt = 0.3 + ((bossStage ? 55 : 35) + (double(heroes) - 1) * 4) / 30;
        showStars();
        child("sweep")->visible = bossStage && outcome.stars >= starsForSweep(GetBasicInfo().unit);
        if (const std::string why = whySweepIsShut(); !why.empty()) child("sweep")->child<Label>("words")->set(why);
        child("gains")->visible = bool(mission);
        const std::string experience =
            growsInTown(GetBasicInfo().unit) ? "主公经验 [sun]+" + std::to_string(mission->Exp) + "[/]　　　" : "";
        child<Label>("gained")->set(experience + "[pic:SMCommon03_03.png]金币 [sun]+" + std::to_string(mission->Money) +
                                    "[/]");
        if (mode == MissionType_Instance) showScores();
        showRewards();
    }

    void showStars() {
        constexpr double FIRST = 0.6, INTERVAL = 0.35, FALL = 0.2;
        child("stars")->visible = outcome.stars > 0;
        for (int n = 1; n <= std::min(outcome.stars, 3); ++n) {
            auto star = child("star" + std::to_string(n));
            star->scale = {3, 3};
            star->run(sequence({delay(FIRST + INTERVAL * (n - 1)), show(), ease(Ease::In, scaleTo(FALL, 1)),
                                call([n] { playEffect("ZP_yeah" + std::to_string(n)); })}));
        }
    }

    // Shows the heroes who have fought. A replay shows none, because they may belong to another player.
    size_t showHeroes(int experience) {
        if (flag(field(outcome.extData, "review"))) return 0;
        const auto heroes = fightingHeroes(lineUpOf(*gWorldData));
        for (size_t n = 0; n < heroes.size(); ++n) {
            const CardRecord& hero = *heroes[n];
            const int64_t needed = Repository.Expend[hero.Level + 1]->CardExperience;
            auto cell = loadLayout("QVGui03.01", "hero");
            cell->child<Plate>("face")->show(GetCardAvatar(hero.DataID), GetCardShowQuality(int(hero.Quality)).tier);
            cell->child<Label>("level")->set("Lv." + std::to_string(hero.Level));
            cell->child<Progress>("experience")->part = needed > 0 ? double(hero.Exp) / double(needed) : 1;
            // A hero's bar fills up at the player's own level, so this isn't called the highest level.
            const bool full = experience > 0 && outcome.unchanged.contains(hero.UUID);
            const std::string gain = experience > 0 ? "Exp+" + std::to_string(experience) : "Exp+  0";
            cell->child<Label>("gain")->set(full ? "经验已满" : gain);
            addToRow(*child("heroes"), cell, n, heroes.size());
            if (outcome.levelled.contains(hero.UUID)) risen.push_back(cell);
        }
        return heroes.size();
    }

    void showRewards() {
        const bool doubled = dropsAreDoubled(GetBasicInfo().unit, mode);
        const auto rewards = mergedRewards(outcome.rewards);
        const auto cells = dealRewards(rewards, rewardsAt);
        for (size_t n = 0; outcome.mission && n < cells.size(); ++n) {
            const bool diamonds = rewards[n].kind == FightReward::GOLD;
            auto badge = cells[n]->child<Sprite>("badge");
            badge->visible = diamonds || doubled;
            badge->show(diamonds ? "QVUI24_62.png" : "QVUI24_63.png");
        }
        after(rewardsAt, [this] {
            for (auto& cell : risen) cell->play("Timeline1");
        });
    }

    void showScores() {
        const int64_t trial = integer(field(outcome.extData, "instanceID"));
        const bool byDamage = isDamageTrial(trial);
        child("scores")->visible = true;
        child<Label>("scoreKind")->set(byDamage ? "本次伤害" : "本次用时");
        for (const char* name : {"currScore", "bestScore"}) {
            const int64_t score = integer(field(outcome.extData, name));
            child<Label>(name)->set(score == 0 ? "无记录" : std::to_string(score) + (byDamage ? "" : "秒"));
        }
        // The mirror only gives fragments for recommended heroes who take part. A trial by damage is always won, but
        // pays nothing if the boss has lost too little health.
        child("unrewarded")->visible = outcome.rewards.empty() && (byDamage || isMirrorTrial(trial));
        child<Label>("whyUnrewarded")->set(byDamage ? "首领受伤太轻，没有奖励" : "没有推荐武将上阵，未得到碎片");
    }

    // Called when all rewards were shown. A new role level is celebrated then, and nothing can be tapped before.
    void followVictory() {
        const int64_t gift = giftHeroOf(outcome.mission);
        if (GetBasicInfo().unit.RoleEXP >= Repository.Mission[outcome.mission]->Exp) {
            mGuiMgr.setIsCanClose(STACK_NAME);
            if (gift) ShowGettingNewCard(gift);
            return;
        }
        coverFor(*this, rewardsAt + 1, [gift] {
            mGuiMgr.setIsCanClose(STACK_NAME);
            showPlayerLvUp(gift);
        });
    }

    // ---- The result of an arena fight

    void showRank() {
        constexpr int64_t CHALLENGER = 1;
        auto told = [this](const char* name) { return integer(field(outcome.extData, name)); };
        int64_t rank = GetBasicInfo().unit.rank;
        if (won && flag(field(outcome.extData, "review")))
            rank = told("flag") == CHALLENGER ? told("selfRank") : told("enemyRank") - told("rankChange");
        child("arena")->visible = true;
        child<Label>("rank")->set(rank > 0 ? std::to_string(rank) : "未上榜");
        child("rankRisen")->visible = won && told("rankChange") > 0;
        child<Label>("rankChange")->set(told("rankChange"));
        child<Label>("points")->set("+" + std::to_string(won ? 2 : GetPVPFaildAddScore(GetBasicInfo().unit)));
    }

    // ---- Defeat

    // Points a finger at the button for advice. The next touch removes the finger, and still reaches its target.
    void pointAtAdvice() {
        auto finger = add(loadLayout("SMGui14.04"));
        finger->position = toLocal(middleOf("strengthen"));
        finger->onTouch(
            {.began = [&node = *finger](const Touch&) { return node.remove(), false; }, .everywhere = true});
    }

    const bool won;
    const MissionType mode;
    const FightOutcome outcome;
    double rewardsAt = 0;                        // when the rewards appear, in seconds after the window has opened
    std::vector<std::shared_ptr<Layout>> risen;  // cells of the heroes who have reached a new level
};

}  // namespace

void pveCheckView(bool finished, MissionType mode, FightOutcome outcome) {
    openView<OlderResultView>(finished, mode, std::move(outcome));
}

void returnToMode(MissionType mode, const FightOutcome& outcome, std::function<void()> then) {
    goHome(MissionType_None, [=] {
        switch (mode) {
            case MissionType_Normal:
            case MissionType_Elite:  // the campaign's map is a scene of its own and calls `then` itself
                return gui21Init(outcome.mission, then, outcome.passed);
            case MissionType_PVP:
                gui42Init(field(outcome.extData, "nextRankInfo"));
                break;
            case MissionType_March:
                gui45Init();
                break;
            case MissionType_Instance:
                gui4104Init();
                break;
            case MissionType_Friend:
                gui01_Table->isHome ? gui40Init() : FriendLayer_init();
                break;
            case MissionType_Tower:
                gui46Init();
                break;
            default:  // the boss of a dungeon is part of the town's scene
                break;
        }
        if (then) then();
    });
}

// Shows the result of a replay or a friendly fight, which don't count. The record of a replay says which side's result
// it contains.
static void showUncountedResult(const GameScene& world, bool finish) {
    constexpr int64_t REVERSED = 2;
    const Value& record = world.combatData.extData_;
    if (world.combatType == CombatTypeView && integer(field(record, "flag")) == REVERSED) finish = !finish;
    pveCheckView(finish, world.combatType == CombatTypeView ? MissionType_PVP : MissionType_Friend,
                 {.extData = record});
}

// Plays the fanfare of a fight's end. Then the music goes on that was heard before, unless the player has left by then.
// While music is switched off, the fanfare is an effect.
static void playFanfare(bool won) {
    const double length = won ? 4.2 : 7.1;  // seconds until only the fanfare's echo is left
    const std::string fanfare = won ? "battle_win.mp3" : "battle_fail.mp3", before = currentMusic();
    if (!GetIsMusicOn()) return void(playEffect(fanfare));
    playMusic(g_CurrMusicFileName = fanfare, false);
    director().after(length, [=] {
        if (currentMusic() != fanfare) return;
        // Remembers the music even if the player has switched music off, because they may switch it on again.
        g_CurrMusicFileName = before;
        if (GetIsMusicOn()) playMusic(before);
    });
}

void loadOlderResult() {
    showUncounted = showUncountedResult;
    playEndOfFight = playFanfare;
}
