#include "ui/tooltip.h"

#include "engine/director.h"
#include "items/item_mgr.h"
#include "items/package_mgr.h"
#include "runtime/log.h"
#include "runtime/repository.h"
#include "ui/currencies.h"
#include "ui/display.h"
#include "ui/scene.h"

namespace {
constexpr double POLL = 1. / 30;
constexpr Size TIP{135, 120};

Ref<Layout> openTip;

// ---- What it says

struct TipText {
    std::string picture, name, note;
    int quality = 0, stars = 0;
    std::optional<int64_t> count;
};

int64_t pieces(int64_t id) {
    return std::ranges::count_if(GetItemMgr().units, [=](auto& entry) { return entry.second.DataID == id; });
}

std::optional<TipText> textOf(const TipData& data) {
    std::string mode = data.mode;
    mode[0] = char(std::tolower(mode[0]));
    if (mode == "buff" || mode == "special") return {};
    if (mode == "goods") {
        auto goods = Repository.Goods[data.ID];
        auto* held = GetPackageMgr().getUnit(data.ID);
        return TipText{goods->Icon, goods->Name, goods->Note, goods->Quality, 0, held ? held->Count : 0};
    }
    if (mode == "equipment") {
        auto item = Repository.Item[data.ID];
        return TipText{item->Icon, item->Name, item->Note, item->Quality, item->Star, pieces(data.ID)};
    }
    if (mode == "card") {
        auto hero = Repository.Card[data.ID];
        return TipText{hero->Picture, hero->Name, hero->Note, hero->Star, hero->Star, {}};
    }
    if (mode == "skill") {
        auto skill = Repository.Skill[data.ID];
        return TipText{skill->Icon, skill->Name, skill->Note, 0, 0, {}};
    }
    if (mode == "pVPCoin" || mode == "pvpCoin") mode = "pvpCoin";
    return TipText{RewardTypePic(mode), RewardTypeName(mode), RewardTypeNote(mode), 0, 0, {}};
}

void fill(Layout& tip, const TipData& data) {
    auto text = textOf(data);
    if (!text) return;
    tip.child<Plate>("icon")->show(GetSF(text->picture), text->quality);
    tip.child<Label>("name")->set(text->name);
    tip.child<Label>("note")->set(text->note);
    auto stars = tip.child<Stars>("stars");
    stars->visible = text->stars > 0;
    stars->count = stars->of = text->stars;
    auto count = tip.child<Label>("count");
    count->visible = text->count.has_value();
    count->set("拥有 " + std::to_string(text->count.value_or(0)));
}

// ---- Where it stands: beside the corner of the button that leaves it room

Vec2 placeUpright(const Rect& button, Size tip) {
    const double left = button.x, right = button.x + button.w, lower = button.y, upper = button.y + button.h;
    const bool fitsRight = right + tip.w < Director::DESIGN.w, fitsLeft = left - tip.w > 0;
    const bool fitsAbove = upper + tip.h < Director::DESIGN.h, fitsBelow = lower - tip.h > 0;
    if (fitsRight && fitsAbove) return {right, upper};
    if (fitsLeft && fitsAbove) return {left - tip.w, upper};
    if (fitsRight && fitsBelow) return {right, lower - tip.h};
    if (fitsLeft && fitsBelow) return {left - tip.w, lower - tip.h};
    return {std::clamp(button.centre().x - tip.w / 2, 0., Director::DESIGN.w - tip.w), std::min(upper, Director::DESIGN.h - tip.h)};
}

// The player holds the device on its side, with the scene's right edge below: his x is the scene's y, and his y runs from the
// scene's right to its left.
Vec2 placeRotated(const Rect& button, Size tip) {
    const Size sideways{Director::DESIGN.h, Director::DESIGN.w};
    const Rect seen{button.y, Director::DESIGN.w - button.x - button.w, button.h, button.w};
    const double x = seen.x + seen.w + tip.w < sideways.w ? seen.x + seen.w : std::max(seen.x - tip.w, 0.);
    const double y = seen.y + seen.h + tip.h < sideways.h ? seen.y + seen.h : std::max(seen.y - tip.h, 0.);
    return {Director::DESIGN.w - y, x};
}
}  // namespace

void Gui0109Close() {
    dlog("Gui0109Close");
    openTip->remove();
    openTip = {};
}

void gui0109Init(const std::shared_ptr<Button>& button, const TipData& data) {
    openTip->remove();
    auto scene = director().scene();
    auto tip = loadLayout("QVTips03");
    openTip = tip;
    fill(*tip, data);
    tip->blockTouches();
    const Rect place = button->boundsInScene();
    if (InRotationScene) {
        tip->rotation = -90;
        tip->position = scene->toLocal(placeRotated(place, TIP));
    } else {
        tip->position = scene->toLocal(placeUpright(place, {TIP.w * scene->scale.x, TIP.h * scene->scale.y}));
    }
    tip->every(POLL, [button = std::weak_ptr(button)] {
        auto held = button.lock();
        if (!held || !held->onScreen() || !held->held()) Gui0109Close();
    });
    scene->add(tip, 500);
}

void checkMenuItemSelectedTableAddMenuItem(const std::shared_ptr<Button>& button, TipData data) {
    button->onHold = [button = button.get(), data = std::move(data)] {
        auto self = std::static_pointer_cast<Button>(button->shared_from_this());
        if (data.mode != "special") return gui0109Init(self, data);
        if (!data.cb) return;
        data.cb();
        auto timer = std::make_shared<TimerId>();
        *timer = button->every(POLL, [=, call = data.cb] { button->held() ? call() : button->cancel(*timer); });
    };
}

void addTip(const std::shared_ptr<Button>& button, int64_t id) {
    const char* mode = Repository.Card[id] ? "Card" : Repository.Item[id] ? "Equipment" : "Goods";
    checkMenuItemSelectedTableAddMenuItem(button, {mode, id});
}
