#include "modes/arena/arena_screen.h"

#include "battle/rules/world.h"
#include "battle/view/challenge_host.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "modes/arena/arena_lists.h"
#include "modes/arena/arena_requests.h"
#include "modes/challenges/attempts.h"
#include "modes/challenges/list_parts.h"
#include "modes/mode_rewards.h"
#include "profile/cooldown.h"
#include "profile/cooldown_record.h"
#include "profile/player_base.h"
#include "quests/guide/guide_state.h"
#include "runtime/game_clock.h"
#include "runtime/text.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

// ---- The player and the opponent, as the screen shows them

struct Duellist {
    struct Hero {
        int64_t dataId, level, advanced;
    };
    int64_t id = 0, face = 0;
    std::string name;
    ArenaStanding standing;
    int64_t score = 0, cups = 0, wins = 0, losses = 0, strength = 0;
    std::vector<Hero> heroes;  // the marching heroes
};

Duellist ownDuellist() {
    const BasicRecord& player = GetBasicInfo().unit;
    Duellist own{.id = GetPlayerBase().GetPlayerId(),
                 .face = GetPlayerBase().GetFaceImage(),
                 .name = GetPlayerBase().GetPlayerName(),
                 .standing = *ownArenaRank,
                 .score = player.ArenaScore,
                 .cups = player.TotalCup,
                 .wins = player.ArenaWins,
                 .losses = player.ArenaLoses,
                 .strength = GetAllCardsFightStrenthDirect(ArmyType_Normal)};
    for (auto& [uuid, hero] : GetCardMgr().units)
        if (CheckIsCard(hero.DataID) && hero.marches()) own.heroes.push_back({hero.DataID, hero.Level, hero.Advanced});
    std::ranges::stable_sort(own.heroes, std::greater(), [](const Duellist::Hero& hero) {
        return std::tuple(Repository.Card[hero.dataId]->Star, hero.level, hero.advanced);
    });
    return own;
}

Duellist duellistOf(const Value& opponent) {
    const Value &base = at(opponent, 5), &basic = at(opponent, 6);
    Duellist other{.id = integer(at(opponent, 1)),
                   .face = integer(field(base, "faceImage")),
                   .name = text(field(base, "playerName")),
                   .standing = {integer(at(opponent, 2)), integer(at(opponent, 3))},
                   .score = integer(field(basic, "ArenaScore")),
                   .cups = integer(field(basic, "TotalCup")),
                   .wins = integer(field(basic, "ArenaWins")),
                   .losses = integer(field(basic, "ArenaLoses")),
                   .strength = integer(at(opponent, 9))};
    for (const Value& hero : at(opponent, 4))
        if (const int64_t kind = integer(field(hero, "DataID")); CheckIsCard(kind) && !integer(field(hero, "isWork")))
            other.heroes.push_back({kind, integer(field(hero, "Level")), integer(field(hero, "Advanced"))});
    return other;
}

std::string standingText(const Duellist& side) {
    const auto [rank, count] = side.standing;
    if (side.score == 0) return "当前排名: 100%";
    char percent[32] = "";
    if (count > 0) std::snprintf(percent, sizeof percent, "(%.1f%%)", 100. * double(rank) / double(count));
    return "当前排名: " + std::to_string(rank) + percent;
}

int64_t opponentChangePrice() { return ArenaRefreshCost[valueOfEvent(COOL_ARENA_REFRESH) + 1]; }

// ---- The help pages of the guide. Each page darkens everything except the part that it explains

class ArenaHelp : public View {
public:
    static constexpr int PAGES = 5;

    ArenaHelp() : View("SMGui05.help") {
        blockTouches();
        // A button of the help may replace its own function while it runs, so a copy of the function is called.
        on("nextHelp", [this] { std::function{next}(); });
        on("quitHelp", [this] { std::function{quit}(); });
        shade->inverted = true;
        shade->add(at(make<Fill>(Colour{0, 0, 0, 150}), {160, 240}));
        turnTo(1);
    }

    void turnTo(int chosen) {
        page = chosen;
        if (page > PAGES) return remove();
        for (int one = 1; one <= PAGES; ++one) child("page" + std::to_string(one))->visible = one == page;
        const auto shown = child("page" + std::to_string(page)), focus = shown->child("focus");
        shade->stencil = at(make<Fill>(WHITE, focus->size), focus->position);
    }

    std::function<void()> next = [this] { JJCRookieCallback ? JJCRookieCallback() : turnTo(page + 1); };
    std::function<void()> quit = [this] { JJCRookieQuitCallback ? JJCRookieQuitCallback() : turnTo(PAGES + 1); };

private:
    const std::shared_ptr<Mask> shade = child("shade")->add(make<Mask>());
    int page = 1;
};

class ArenaView : public View {
public:
    explicit ArenaView(const Value& opponent) : View("SMGui05.02"), opponent(opponent) {
        on("SMGui0502_01", &ArenaView::changeOpponent);
        on("SMGui0502_02", &ArenaView::challenge);
        on("SMGui0502_03", &View::close);
        on("SMGui0502_04", getArenaWorldRank);
        on("SMGui0502_05", GetPVPRecord);
        on("SMGui0502_06", [] { showJJCRuleLayer(ARENA_RULES); });
        on("SMGui0511_01", [] {});  // a tap on a hero does nothing; holding it shows a tooltip
        on("SMGui0502_07", SMGui0502_07);
        child("other")->child("face")->scale.x = -1;  // turns the opponent's portrait, so that the two face each other
        fill(GetOpponentCallback, &ArenaView::opponentChanged);
        fill(ArenaReadyGoCallback, &ArenaView::beginFight);
        fill(GetArenaWorldRankCallback, [](const Value& rows) { showRewardLayer(ARENA_WORLD_RANKING, rows); });
        fill(GetPVPRecordCallBack, showJJCRecord);
        watch(GetBasicInfo());
        repeatEvery(1, [this] { refreshArenaEnterCount(*child<Label>("tries"), *child<Label>("clock")); });
        if (!NoRookie && GetBasicInfo().unit.RookieStep == STEP_ARENA) add(make<ArenaHelp>());
    }

    void refresh() override {
        const Duellist own = ownDuellist(), other = duellistOf(opponent);
        standing = std::max(own.heroes.size(), other.heroes.size()) <= PLACES;
        child<Sprite>("grade")->show(arenaGradeSeal(GetBasicInfo().unit.ArenaStage));
        showSide("own", own);
        showSide("other", other);
        child("other")->visible = other.id != 0;
        child<Button>("change")->enabled = child<Button>("fight")->enabled = other.id != 0;
        child("change")->child<Label>("price")->set("[pic:SMCommon03_01.png] " + std::to_string(opponentChangePrice()));
    }

    void challenge() {
        if (const int64_t id = duellistOf(opponent).id) arenaReadyGo(id);
    }

private:
    void showSide(const std::string& which, const Duellist& side) {
        constexpr size_t MOST_SHOWN = 12;
        auto block = child(which);
        SetAvatar(*block->child<Sprite>("face"), side.id, side.face);
        block->child<Label>("name")->set(side.name);
        block->child<Label>("rank")->set(standingText(side));
        block->child<Label>("score")->set("积分:" + std::to_string(side.score) + "分");
        block->child<Label>("cups")->set("[pic:SMCommon03_02.png] " + shortCount(side.cups));
        block->child<Label>("fights")->set("[jade]" + std::to_string(side.wins) + "胜[/]  [red]" +
                                           std::to_string(side.losses) + "负[/]");
        block->child<Label>("strength")->set("战力 " + getCommaNumberString(side.strength));
        for (size_t n = 0; n < PLACES; ++n) {
            auto place = child(which + std::to_string(n + 1));
            place->visible = standing && n < side.heroes.size();
            if (place->visible) showHero(*place, side.heroes[n]);
        }
        showRows(which + "Heroes", standing ? 0 : std::min(side.heroes.size(), MOST_SHOWN),
                 [heroes = side.heroes](Node& cell, int n) { showHero(cell, heroes[size_t(n - 1)]); });
    }

    static void showHero(Node& cell, const Duellist::Hero& hero) {
        fillHeroCell(cell, {hero.dataId, hero.advanced});
        cell.child<Label>("name")->set(Repository.Card[hero.dataId]->Name);
        cell.child<Label>("level")->set("+" + std::to_string(hero.level));
    }

    void changeOpponent() {
        if (GetBasicInfo().hasGold(opponentChangePrice())) getOpponent(true);
        else showTip("钻石不足");
    }

    void opponentChanged(const Value& answer) {
        showTip("更换成功！");
        opponent = answer;
        refresh();
        play("Changed");
    }

    void beginFight(const Value& answer) {
        const Duellist own = ownDuellist(), other = duellistOf(opponent);
        BattleInfoLayer_init(0, MissionType_PVP,
                             {.rankInfo = opponent,
                              .EnemyID = other.id,
                              .EnemyTotalCup = other.cups,
                              .EnemyScore = other.score,
                              .EnemyAvatar = other.face,
                              .EnemyStrenth = other.strength,
                              .EnemyName = other.name,
                              .FriendID = own.id,
                              .FriendAvatar = own.face,
                              .FriendStrenth = own.strength,
                              .FriendName = own.name,
                              .seqData = number(field(answer, "currTime")),
                              .isInCombatBuff = flag(field(answer, "isInCombatBuff"))},
                             CombatTypeArena);
    }

    static constexpr size_t PLACES = 3;  // places for heroes on each side of the arena
    Value opponent;
    bool standing = false;  // true if each side has few enough heroes for these places; otherwise a list shows them
};

}  // namespace

void showJJCView(const Value& opponent) { openView<ArenaView>(opponent); }

std::string arenaGradeSeal(int64_t grade) {
    return "SMGUI05_" + std::to_string(14 + std::clamp<int64_t>(grade, 1, 4)) + ".png";
}

void refreshArenaEnterCount(Label& tries, Label& clock) {
    const auto [left, seconds] = arenaAttempts();
    tries.set("(" + std::to_string(left) + "/5)");
    clock.set(seconds ? minutesText(seconds) : "MAX");
}

std::shared_ptr<Button> getArenaFightMenuPoint() { return findButton(findView<ArenaView>(), "fight"); }

void showJJCViewRookie(int page, std::function<void()> next, std::function<void()> quit) {
    auto help = findView<ArenaHelp>();
    if (!help) return;
    if (next) help->next = std::move(next);
    if (quit) help->quit = std::move(quit);
    help->turnTo(page);
}
