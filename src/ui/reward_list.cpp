// The layer that lists what the player has received, or how he could win next time.
#include "engine/director.h"
#include "engine/widgets.h"
#include "runtime/coin.h"
#include "ui/currencies.h"
#include "ui/display.h"
#include "ui/features.h"
#include "ui/reward.h"
#include "ui/tooltip.h"
#include "ui/window_stack.h"

namespace {
// COUNTDOWN is in seconds, as are the times on the next line.
constexpr int PER_ROW = 5, ROWS_IN_SIGHT = 2, COUNTDOWN = 6;
constexpr double SHORTEST_SHOW = 1.5, CHEST_OPENS = 28. / 15, NEXT_ROW = .7;
constexpr double LIST_BOTTOM = 170, LIST_TOP = 300;  // a tap there never closes the layer

// ---- What there is to show, kind by kind in this order

struct Kind {
    // `name` is the key in the server's rewards, `tip` the kind of tooltip that opens for it.
    const char *name, *tip;
};
// The order here is the order on the screen. A reward whose key is missing from this table isn't
// shown.
constexpr Kind KINDS[] = {
    {"goods", "Goods"},        {"equip", "Equipment"},   {"money", "Money"},         {"gold", "Gold"},   {"card", "Card"},
    {"unionPoint", "UnionPoint"}, {"exp", "Exp"},        {"pvpCoin", "PVPCoin"},     {"marchCoin", "MarchCoin"},
    {"stamina", "Stamina"},    {"cup", "cup"},           {"honorCoin", "honorCoin"}, {"coin", "coin"},
    {"equipment", "Equipment"}, {"instanceCoin", "instanceCoin"},
};

struct Gain {
    ThingLook look;
    std::string count;
    TipData tip;
};

// Three digits and a unit: it stands in the corner of a plate.
std::string shortCount(const Value& count) {
    if (count.is_string()) return coin::create(count.get<std::string>()).getcoinstring();
    const int64_t number = integer(count, 1);
    if (number < 100000) return std::to_string(number);
    const bool large = number >= 100000000;
    char text[32];
    std::snprintf(text, sizeof text, "%.3g%s", double(number) / (large ? 1e8 : 1e4), large ? "亿" : "万");
    return text;
}

Gain gainOf(const Kind& kind, const Value& entry) {
    const std::string_view name = kind.name;
    const bool thing = name == "goods" || name == "equip" || name == "equipment" || name == "card";
    // In an array the id comes first and the count last: [1001, 5] is five of thing 1001. A bare
    // value is itself the count.
    const Value& count = entry.is_array() ? at(entry, int64_t(entry.size())) : entry;
    // Money and the like have no id. Name and picture come from the kind, with quality 1, no stars
    // and 0 as the tooltip's id.
    if (!thing) return {{RewardTypeName(name), "", RewardTypePic(name), 1, 0}, shortCount(count), {kind.tip, 0}};
    int64_t id = integer(at(entry, 1));
    std::string tip = kind.tip;
    // A hero whom the player had already became fragments.
    if (int64_t fragments = name == "card" ? integer(at(entry, 2)) : 0; fragments != 0) id = fragments, tip = "Goods";
    // An unknown id still gets a cell with a substitute look, so that the reward doesn't vanish
    // from the list.
    return {lookOf(id).value_or(ThingLook{"data nil", "", "head_001.jpg", 1, 1}), shortCount(count), {tip, id}};
}

std::vector<Gain> gainsOf(const Value& rewards) {
    std::vector<Gain> gains;
    for (auto& kind : KINDS) {
        const Value& entries = field(rewards, kind.name);
        // A kind may hold several entries or a single value: an array gives one cell per element,
        // a plain number one cell, and a missing kind none.
        if (entries.is_array())
            for (auto& entry : entries) gains.push_back(gainOf(kind, entry));
        else if (!entries.is_null()) gains.push_back(gainOf(kind, entries));
    }
    return gains;
}

// ---- The rows

// A short row stands in the middle.
void fillRow(Node& row, const std::vector<Gain>& gains, int number, int style) {
    // Rows count from 1. With 7 gains, row 2 starts at index 5 and holds 2 cells.
    const int first = (number - 1) * PER_ROW, here = std::min(PER_ROW, int(gains.size()) - first);
    for (int i = 0; i < PER_ROW; ++i) {
        auto cell = row.child<Button>("cell" + std::to_string(i + 1));
        cell->visible = i < here;
        if (i >= here) continue;
        const Gain& gain = gains[size_t(first + i)];
        // Cells are a fifth of the row apart and centred around its middle. In a row 300 wide, two
        // cells stand at 120 and 180, and five at 30, 90, 150, 210 and 270.
        cell->position.x = row.size.w / 2 + (i - (here - 1) / 2.) * row.size.w / PER_ROW;
        auto plate = cell->child<Plate>("icon");
        plate->show(GetSF(gain.look.picture), gain.look.quality);
        plate->setCount(gain.count);
        // Stars are shown only for chests, and names only for the hero chest; other styles get 0
        // and an empty text.
        plate->setStars(style != REWARD_PLAIN ? gain.look.star : 0);
        cell->child<Label>("name")->set(style == REWARD_HERO_CHEST ? gain.look.name : "");
        checkMenuItemSelectedTableAddMenuItem(cell, gain.tip);
    }
}

// More rows than fit come into sight one after the other; then the finger may scroll.
void reveal(TableView& list, int row) {
    // Scrolling by finger stays off until `row` has passed the last one. With four rows the calls
    // for 3 and 4 scroll, and the call for 5 hands the list over.
    list.enabled = row > list.count();
    if (list.enabled) return;
    list.scrollToRow(row, true);
    list.after(NEXT_ROW, [&list, row] { reveal(list, row + 1); });
}

void showGains(Layout& layer, const Value& rewards, int style) {
    auto gains = std::make_shared<std::vector<Gain>>(gainsOf(rewards));
    auto list = layer.child<TableView>("list");
    // Rounded up, so that a started row counts: 7 gains make (7 + 4) / 5 = 2 rows.
    list->count = [=] { return (int(gains->size()) + PER_ROW - 1) / PER_ROW; };
    list->fill = [=](Node& row, int number) { fillRow(row, *gains, number, style); };
    if (list->count() == 1) list->position.y -= list->size.h / 4;  // a single row stands in the middle
    list->reload();
    // Two rows or fewer are in sight already and need no reveal.
    if (list->count() > ROWS_IN_SIGHT) list->after(.5, [=] { reveal(*list, ROWS_IN_SIGHT + 1); });
    layer.play("Timeline1");
}

// ---- How to grow stronger

struct Suggestion {
    const char *picture, *name, *screen;
};
// The ids from the server, 1 to 3, pick an entry by its place, so the order must not change.
constexpr Suggestion SUGGESTIONS[] = {
    {"SMGUI21_13.png", "龙魂强化", "SMGui0314_01"},
    {"SMGUI21_14.png", "武将强化", "SMGui0107_02"},
    {"SMGUI21_15.png", "宝物强化", "SMGui0107_04"},
};

// Here the rewards of a lost battle are a list of ids, not gains. At most three are used, and an
// id outside 1 to 3 hides its button.
void showSuggestions(Layout& layer, const Value& ids, const std::function<void()>& close) {
    const int count = std::min<int>(int(ids.size()), 3);
    for (int place = 1; place <= 3; ++place) {
        auto button = layer.child<Button>("way" + std::to_string(place));
        const int64_t id = integer(at(ids, place));
        button->visible = place <= count && id >= 1 && id <= 3;
        if (!button->visible) continue;
        auto& way = SUGGESTIONS[id - 1];
        // Buttons stand 92 apart around the middle of the screen: two of them at 46 to the left
        // and right, three at -92, 0 and 92.
        button->position.x = Director::DESIGN.w / 2 + (place - (count + 1) / 2.) * 92;
        button->child<Sprite>("picture")->show(way.picture);
        button->child<Label>("name")->set(way.name);
        button->onTap = [=] {
            // Closing comes first, so the layer is gone and the caller's `done` has run before the
            // new screen opens.
            close();
            goTo(way.screen);
        };
    }
    layer.play("Timeline2");
}

void countDown(Layout& layer, const std::function<void()>& close) {
    // Shared with the scroll handler, which sets it back to 6. That happens only while the finger
    // may scroll, so the automatic reveal doesn't prolong the countdown.
    auto left = std::make_shared<int>(COUNTDOWN);
    auto words = layer.child<Label>("countdown");
    // Whoever still looks through the list isn't interrupted.
    if (auto list = std::dynamic_pointer_cast<TableView>(layer.find("list")))
        list->onScroll = [=, list = list.get()] { if (list->enabled) *left = COUNTDOWN; };
    layer.every(1, [=] {
        // Counts down before it writes: the first text, after one second, says 5, and the layer
        // closes as it reaches 0.
        words->set("点击任意区域关闭(" + std::to_string(--*left) + ")");
        if (*left <= 0) close();
    });
}
}  // namespace

void showBattleRewardLayerHorizon(const NodePtr& parent, std::optional<bool> won, const Value& rewards,
                                  std::function<void()> done, int style) {
    // `won` has three states: true, false, and empty for rewards without a battle. Only false
    // counts as lost.
    const bool chest = style != REWARD_PLAIN, lost = won == false;
    auto layer = loadLayout(chest ? "TXGUI12" : lost ? "SMGui21.lost" : "SMGui21");
    // A tap, the countdown and a suggestion can each close the layer. The check makes later calls
    // do nothing, so `done` runs once at most.
    auto close = [layer = Ref<Layout>(layer), done] {
        if (!layer) return;
        layer->remove();
        if (done) done();
    };
    stackWindow(*layer, "SMGui21");

    // Seconds that the layer has been on the screen, added up frame by frame for the tap handler
    // below.
    auto shown = std::make_shared<double>(0);
    layer->onFrame = [=](double seconds) { *shown += seconds; };
    // A tap counts after 1.5 seconds; with a chest, after about 3.4, since the opening takes 28 /
    // 15 seconds.
    const double shortest = SHORTEST_SHOW + (chest ? CHEST_OPENS : 0);
    layer->blockTouches();
    layer->touch->ended = [=, layer = layer.get()](const Touch& touch) {
        // Measured in the layer's own coordinates, like the bounds of the list.
        const double y = layer->toLocal(touch.at).y;
        if (*shown >= shortest && (y < LIST_BOTTOM || y > LIST_TOP)) close();
    };

    auto fill = [=, layer = layer.get()] {
        if (lost) showSuggestions(*layer, rewards, close);
        else showGains(*layer, rewards, style);
        // Starts together with the contents, so for a chest the six seconds begin only after it
        // has opened.
        countDown(*layer, close);
    };
    if (chest) {
        layer->child("title1")->visible = style == REWARD_HERO_CHEST;
        layer->child("title2")->visible = style == REWARD_EQUIP_CHEST;
        // The rewards stay hidden until the chest's opening is over.
        layer->after(CHEST_OPENS, fill);
    } else {
        // `won` only asks here whether there is a value: false was caught by `lost`, so a value
        // means victory.
        layer->child<Label>("title")->set(lost ? "战斗失败" : won ? "战斗胜利" : "恭喜获得");
        fill();
    }
    (parent ? parent : director().scene())->add(layer, WINDOWS);
}
