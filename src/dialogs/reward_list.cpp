// The layer that lists what the player has received, or how he could win next time.
#include "dialogs/currencies.h"
#include "dialogs/reward.h"
#include "dialogs/tooltip.h"
#include "engine/director.h"
#include "engine/handlers.h"
#include "engine/widgets.h"
#include "heroes/hero_layer.h"
#include "home/main_scene.h"
#include "runtime/coin.h"
#include "runtime/repository.h"
#include "ui/display.h"
#include "ui/window_stack.h"

namespace {
constexpr int PER_ROW = 5, ROWS_IN_SIGHT = 2, COUNTDOWN = 6;
constexpr double SHORTEST_SHOW = 1.5, CHEST_OPENS = 28. / 15, NEXT_ROW = .7;
constexpr double LIST_BOTTOM = 170, LIST_TOP = 300;  // a tap there never closes the layer

// ---- What there is to show, kind by kind in this order

struct Kind {
    const char *name, *tip;
};
// clang-format off
constexpr Kind KINDS[] = {
    {"goods", "Goods"},        {"equip", "Equipment"},   {"money", "Money"},         {"gold", "Gold"},   {"card", "Card"},
    {"unionPoint", "UnionPoint"}, {"exp", "Exp"},        {"pvpCoin", "PVPCoin"},     {"marchCoin", "MarchCoin"},
    {"stamina", "Stamina"},    {"cup", "cup"},           {"honorCoin", "honorCoin"}, {"coin", "coin"},
    {"equipment", "Equipment"}, {"instanceCoin", "instanceCoin"},
};
// clang-format on

struct Gain {
    ThingLook look;
    std::string count;
    TipData tip;
};

// Idle gold comes as a text.
std::string countOf(const Value& count) {
    return count.is_string() ? coin::create(count.get<std::string>()).getcoinstring() : shortCount(integer(count, 1));
}

Gain gainOf(const Kind& kind, const Value& entry) {
    const std::string_view name = kind.name;
    const bool hero = name == "card", thing = hero || name == "goods" || name == "equip" || name == "equipment";
    const std::string count = countOf(entry.is_array() ? at(entry, hero ? 3 : 2) : entry);
    if (!thing) return {{RewardTypeName(name), "", RewardTypePic(name)}, count, {kind.tip, 0}};
    TipData tip{kind.tip, integer(at(entry, 1))};
    // A hero whom the player had already became fragments.
    if (hero && Repository.Goods[integer(at(entry, 2))]) tip = {"Goods", integer(at(entry, 2))};
    return {lookOf(tip.ID).value_or(ThingLook{"data nil", "", "head_001.jpg", 1, 1}), count, tip};
}

std::vector<Gain> gainsOf(const Value& rewards) {
    std::vector<Gain> gains;
    for (auto& kind : KINDS) {
        const Value& entries = field(rewards, kind.name);
        if (entries.is_array())
            for (auto& entry : entries) gains.push_back(gainOf(kind, entry));
        else if (!entries.is_null()) gains.push_back(gainOf(kind, entries));
    }
    return gains;
}

// ---- The rows

// A short row stands in the middle.
void fillRewardRow(Node& row, const std::vector<Gain>& gains, int number, int style) {
    const int first = (number - 1) * PER_ROW, here = std::min(PER_ROW, int(gains.size()) - first);
    for (int i = 0; i < PER_ROW; ++i) {
        auto cell = row.child<Button>("cell" + std::to_string(i + 1));
        cell->visible = i < here;
        if (i >= here) continue;
        const Gain& gain = gains[size_t(first + i)];
        cell->position.x = row.size.w / 2 + (i - (here - 1) / 2.) * row.size.w / PER_ROW;
        auto plate = cell->child<Plate>("icon");
        plate->show(GetSF(gain.look.picture), gain.look.quality);
        plate->setStars(style != REWARD_PLAIN ? gain.look.star : 0);
        // The line under the plate holds the count, unless the name needs it.
        const bool named = style == REWARD_HERO_CHEST;
        plate->setCount(named && gain.look.star == 0 ? gain.count : "");
        cell->child<Label>("caption")->set(named ? gain.look.name : "x" + gain.count);
        checkMenuItemSelectedTableAddMenuItem(cell, gain.tip);
    }
}

// ---- The layer

struct {
    Ref<Layout> layer;
    std::function<void()> done;
    int countdown = 0;
} shown;

void closeList() {
    if (!shown.layer) return;
    std::exchange(shown.layer, {})->remove();
    if (auto done = std::exchange(shown.done, nullptr)) done();
}

// More rows than fit come into sight one after the other; then the finger may scroll.
void revealRows(TableView& list, int row) {
    list.enabled = row > list.count();
    if (list.enabled) return;
    list.scrollToRow(row - ROWS_IN_SIGHT + 1, true);
    list.after(NEXT_ROW, [&list, row] { revealRows(list, row + 1); });
}

void showGains(Layout& layer, const Value& rewards, int style) {
    auto gains = std::make_shared<std::vector<Gain>>(gainsOf(rewards));
    auto* list = layer.child<TableView>("list").get();
    list->count = [=] { return (int(gains->size()) + PER_ROW - 1) / PER_ROW; };
    list->fill = [=](Node& row, int number) { fillRewardRow(row, *gains, number, style); };
    if (list->count() == 1) list->position.y -= list->size.h / 4;  // a single row stands in the middle
    list->reload();
    auto pointToMore = [=, &layer] {
        layer.child("above")->visible = list->offset().y > 1;
        layer.child("below")->visible = list->offset().y + list->size.h < list->content()->size.h - 1;
    };
    pointToMore();
    list->onScroll = [=] {
        pointToMore();
        if (list->enabled) shown.countdown = COUNTDOWN;  // whoever still looks through the list isn't interrupted
    };
    if (list->count() > ROWS_IN_SIGHT) list->after(.5, [=] { revealRows(*list, ROWS_IN_SIGHT + 1); });
    layer.play("Timeline1");
}

// ---- How to grow stronger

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

void countDown(Layout& layer) {
    shown.countdown = COUNTDOWN;
    layer.child("hint")->visible = true;
    layer.every(1, [words = layer.child<Label>("countdown")] {
        words->set("点击任意区域关闭(" + std::to_string(--shown.countdown) + ")");
        if (shown.countdown <= 0) closeList();
    });
}
}  // namespace

void showBattleRewardLayerHorizon(const NodePtr& parent, std::optional<bool> won, const Value& rewards,
                                  std::function<void()> done, int style) {
    if (shown.layer && shown.layer->onScreen()) {
        auto again = [=, parent = Ref<Node>(parent)] {
            showBattleRewardLayerHorizon(parent->onScreen() ? parent.lock() : nullptr, won, rewards, done, style);
        };
        return shown.layer->onExit.push_back([=] { director().after(0, again); });
    }
    const bool lost = won == false, chest = style != REWARD_PLAIN && !lost;
    auto layer = loadLayout(chest ? "TXGUI12" : lost ? "SMGui21.lost" : "SMGui21");
    shown.layer->remove();  // one whose scene was never shown
    shown = {layer, std::move(done)};
    stackWindow(*layer, "SMGui21");

    layer->blockTouches();
    layer->after(SHORTEST_SHOW + (chest ? CHEST_OPENS : 0), [layer = layer.get()] {
        layer->touch->ended = [=](const Touch& touch) {
            const double y = layer->toLocal(touch.at).y;
            if (y < LIST_BOTTOM || y > LIST_TOP) closeList();
        };
    });

    auto fill = [=, layer = layer.get()] {
        if (lost) showSuggestions(*layer, rewards);
        else showGains(*layer, rewards, style);
        countDown(*layer);
    };
    if (chest) {
        layer->child("title1")->visible = style == REWARD_HERO_CHEST;
        layer->child("title2")->visible = style == REWARD_EQUIP_CHEST;
        layer->after(CHEST_OPENS, fill);
    } else {
        layer->child<Label>("title")->set(lost ? "战斗失败" : won ? "战斗胜利" : "恭喜获得");
        fill();
    }
    (parent ? parent : director().scene())->add(layer, WINDOWS);
}

void loadRewardList() {
    bindHandler("SMGui2103_01", [](Node& button) {
        closeList();
        SUGGESTIONS[std::clamp(button.tag, 1, 3) - 1].follow();
    });
}
