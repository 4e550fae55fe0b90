// The layer that lists the player's rewards, or suggestions after a lost battle.
#include "dialogs/currencies.h"
#include "dialogs/hero_reveal.h"
#include "dialogs/reward.h"
#include "dialogs/tooltip.h"
#include "engine/action.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "heroes/card_mgr.h"
#include "heroes/hero_layer.h"
#include "home/main_scene.h"
#include "runtime/coin.h"
#include "runtime/repository.h"
#include "ui/display.h"
#include "ui/view.h"

namespace {
constexpr int PER_ROW = 5, ROWS_IN_SIGHT = 2, COUNTDOWN = 6, SECONDS_A_ROW = 3;
constexpr double SHORTEST_SHOW = 1.5, CHEST_OPENS = 28. / 15, LID_LIFTS = 1.3;
constexpr double LARGEST = 1.5;

// ---- The rewards. They are listed by kind, in this order

constexpr std::array SHOWN{GOODS,      EQUIP,   MONEY, GOLD,       CARD, UNION_POINT, EXP,          PVP_COIN,
                           MARCH_COIN, STAMINA, CUP,   HONOR_COIN, COIN, EQUIPMENT,   INSTANCE_COIN};

struct Gain {
    ThingLook look;
    std::string count;
    Reward what;
    bool isCopy = false;  // true if the player already has this hero
};

// Formats an amount. The server sends idle gold as text and other amounts as numbers.
std::string countOf(const Value& count) {
    return count.is_string() ? coin::create(count.get<std::string>()).getcoinstring() : shortCount(integer(count, 1));
}

Gain gainOf(RewardKind kind, const Value& entry) {
    const std::string count = countOf(entry.is_array() ? at(entry, kind == CARD ? 3 : 2) : entry);
    if (!isThing(kind)) return {{RewardTypeName(kind), "", RewardTypePic(kind)}, count, kind};
    int64_t id = integer(at(entry, 1));
    // If the player already had a hero, the reward is fragments.
    if (kind == CARD && Repository.Goods[integer(at(entry, 2))]) id = integer(at(entry, 2));
    return {lookOf(id).value_or(ThingLook{"data nil", "", "head_001.jpg", 1, 1}), count, {id, 0}};
}

// Marks heroes of whom the player has another copy with at least as many stars. The new heroes are already among the
// player's heroes, so the first copy of each doesn't count.
void markCopies(std::vector<Gain>& gains) {
    std::map<int64_t, int64_t> held;
    for (Gain& gain : gains | std::views::reverse)
        if (const int64_t id = gain.what.id; Repository.Card[id])
            gain.isCopy = held.try_emplace(id, GetCardMgr().countAsGood(id)).first->second-- > 1;
}

std::vector<Gain> gainsOf(const Value& rewards) {
    std::vector<Gain> gains;
    for (const RewardKind kind : SHOWN) {
        const Value& entries = field(rewards, wordOf(kind));
        if (entries.is_array())
            for (auto& entry : entries) gains.push_back(gainOf(kind, entry));
        else if (!entries.is_null()) gains.push_back(gainOf(kind, entries));
    }
    markCopies(gains);
    return gains;
}

// ---- The rows in the list of rewards

// Fills a row of the list. A short row is centred, and a few rewards alone are drawn larger.
void fillRewardRow(Node& row, const std::vector<Gain>& gains, int number, int style) {
    const int first = (number - 1) * PER_ROW, here = std::min(PER_ROW, int(gains.size()) - first);
    const double zoom = std::clamp(double(PER_ROW) / double(gains.size()), 1., LARGEST);
    for (int i = 0; i < PER_ROW; ++i) {
        auto cell = row.child<Button>("cell" + std::to_string(i + 1));
        cell->visible = i < here;
        if (i >= here) continue;
        const Gain& gain = gains[size_t(first + i)];
        cell->position.x = row.size.w / 2 + (i - (here - 1) / 2.) * zoom * row.size.w / PER_ROW;
        cell->scale = {zoom, zoom};
        auto plate = cell->child<Plate>("icon");
        plate->show(GetSF(gain.look.picture), gain.look.quality);
        plate->setStars(style != REWARD_PLAIN ? gain.look.star : 0);
        // Stars are drawn at the plate's lower edge, so the count moves to its top.
        const bool starred = style != REWARD_PLAIN && gain.look.star > 0;
        plate->setCount(starred ? "" : "x" + gain.count);
        plate->setLevel(starred ? "x" + gain.count : "");
        cell->child<Label>("caption")->set((gain.isCopy ? "重复 " : "") + gain.look.name);
        addTip(cell, gain.what);
    }
}

// Lets the contents of a chest fly out of it, one card after another.
void dealOut(TableView& list) {
    constexpr double FLIGHT = .25, NEXT_CARD = .08;
    for (int n = 0; n < PER_ROW * ROWS_IN_SIGHT; ++n) {
        const NodePtr row = list.shown(n / PER_ROW + 1);
        if (!row) return;
        auto cell = row->child("cell" + std::to_string(n % PER_ROW + 1));
        const Vec2 home = std::exchange(cell->position, {row->size.w / 2, row->size.h * (n / PER_ROW + 1)});
        const double zoom = std::exchange(cell->scale, {.01, .01}).x;
        cell->run(
            sequence({delay(n * NEXT_CARD), ease(Ease::Out, together({moveTo(FLIGHT, home), scaleTo(FLIGHT, zoom)}))}));
    }
}

// ---- Suggestions after a lost battle, such as stronger heroes

struct Suggestion {
    const char *picture, *name;
    void (*follow)();
};
constexpr Suggestion SUGGESTIONS[] = {
    {"SMGUI21_13.png", "龙魂强化", [] { openDragonSoul(); }},
    {"SMGUI21_14.png", "武将强化", [] { openMainTab(TAB_HEROES); }},
    {"SMGUI21_15.png", "宝物强化", [] { openMainTab(TAB_ITEMS); }},
};

void showSuggestions(Layout& layer, const Value& ids) {
    const int count = std::min<int>(int(ids.size()), 3);
    for (int place = 1; place <= 3; ++place) {
        auto button = layer.child<Button>("way" + std::to_string(place));
        button->tag = int(integer(at(ids, place)));
        button->visible = button->tag >= 1 && button->tag <= 3;
        if (!button->visible) continue;
        auto& way = SUGGESTIONS[button->tag - 1];
        button->position.x = Director::DESIGN.w / 2 + (place - (count + 1) / 2.) * 92;
        button->child<Sprite>("picture")->show(way.picture);
        button->child<Label>("name")->set(way.name);
    }
    layer.play("Timeline2");
}

// ---- The layer with the list of rewards

// The layer with the list of rewards. It can't be closed before the player has seen them.
class RewardListView : public View {
public:
    RewardListView(std::optional<bool> won, const Value& rewards, std::function<void()> done, int style,
                   const std::vector<int64_t>& newHeroes)
        : View(won == false            ? "SMGui21.lost"
               : style != REWARD_PLAIN ? "TXGUI12"
                                       : "SMGui21",
               "SMGui21", false),
          done(std::move(done)) {
        on("SMGui2103_01", [this](int suggestion) {
            close();
            SUGGESTIONS[std::clamp(suggestion, 1, 3) - 1].follow();
        });
        const bool lost = won == false, chest = style != REWARD_PLAIN && !lost;
        touch->ended = whileOpen(&RewardListView::tapped);
        auto showAll = [=, this] {
            if (lost) showSuggestions(*this, rewards);
            else showGains(gainsOf(rewards), style);
            countDown();
            after(SHORTEST_SHOW, [this] {
                seen = child("hint")->visible = true;
                mGuiMgr.setIsCanClose("SMGui21");
            });
        };
        // New heroes are celebrated before the list is shown.
        auto begin = [=, this] { celebrateInTurn(newHeroes, whileOpen(showAll)); };
        if (chest) {
            child("title1")->visible = style == REWARD_HERO_CHEST;
            child("title2")->visible = style == REWARD_EQUIP_CHEST;
            const std::string picture = style == REWARD_HERO_CHEST ? "chest.red" : "chest.purple";
            child<Sprite>("shut")->show(picture);
            child<Sprite>("open")->show(picture + ".open");
            after(LID_LIFTS, [] { playEffect("star_up"); });
            after(CHEST_OPENS, begin);
        } else {
            child<Label>("title")->set(lost ? "战斗失败" : won ? "战斗胜利" : "恭喜获得");
            if (!lost && !won) playEffect("coin");
            if (newHeroes.empty()) showAll();
            else after(0, begin);
        }
    }

    void close() override {
        View::close();
        if (auto call = std::exchange(done, nullptr)) call();
    }

private:
    void showGains(const std::vector<Gain>& gains, int style) {
        list = child<TableView>("list").get();
        const size_t rows = (gains.size() + PER_ROW - 1) / PER_ROW;
        countdown = std::max(COUNTDOWN, SECONDS_A_ROW * int(rows));
        if (rows == 1) list->rowSize = [this](int) { return list->size; };  // a single row is centred
        showRows("list", rows, [=, this](Node& row, int number) {
            fillRewardRow(row, gains, number, style);
            for (int i = 1; i <= PER_ROW; ++i)
                row.child<Button>("cell" + std::to_string(i))->onTap = whileOpen(&RewardListView::tapped);
        });
        list->touch->swallow = false;
        pointToMore();
        list->onScroll = [this] {
            pointToMore();
            countdown = std::max(countdown, COUNTDOWN);  // the list doesn't close while the player scrolls in it
        };
        if (style != REWARD_PLAIN) dealOut(*list);
        child<Label>("copies")->set(std::ranges::any_of(gains, &Gain::isCopy) ? useOfCopies() : "");
        play("Timeline1");
    }

    void pointToMore() {
        child("above")->visible = list->offset().y > 1;
        child("below")->visible = list->offset().y + list->size.h < list->content()->size.h - 1;
    }

    // Scrolls on by a row every few seconds, so that all rows can be read while the countdown runs. If the player has
    // scrolled to another place, the list stays there.
    void scrollOn() {
        const int top = list->count() - countdown / SECONDS_A_ROW;  // the row that has been at the top until now
        const double there = (top - 1) * list->size.h / ROWS_IN_SIGHT;
        if (top > 0 && countdown % SECONDS_A_ROW == 0 && std::abs(list->offset().y - there) < 1)
            list->scrollToRow(top + 1, true);
    }

    void countDown() {
        every(1, [this] {
            if (!director().isTouched()) --countdown;  // a finger that rests on a reward shows its description
            child<Label>("countdown")->set("点击任意区域关闭(" + std::to_string(countdown) + ")");
            if (countdown <= 0) close();
            else if (list) scrollOn();
        });
    }

    void tapped() {
        if (seen) close();
    }

    std::function<void()> done;
    TableView* list = nullptr;  // the list of rewards; null if the layer shows suggestions
    bool seen = false;
    int countdown = COUNTDOWN;
};
}  // namespace

void showBattleRewardLayerHorizon(const NodePtr& parent, std::optional<bool> won, const Value& rewards,
                                  std::function<void()> done, int style, const std::vector<int64_t>& newHeroes) {
    auto shown = findView<RewardListView>();
    if (shown && shown->onScreen()) {
        auto again = [=, parent = Ref<Node>(parent)] {
            showBattleRewardLayerHorizon(parent->onScreen() ? parent.lock() : nullptr, won, rewards, done, style,
                                         newHeroes);
        };
        return shown->onExit.push_back([=] { director().after(0, again); });
    }
    if (shown) shown->remove();  // this is an earlier list of rewards, whose scene was never shown
    (parent ? parent : director().scene())
        ->add(make<RewardListView>(won, rewards, std::move(done), style, newHeroes), WINDOWS);
}
