#include "dialogs/tooltip.h"

#include "dialogs/currencies.h"
#include "engine/director.h"
#include "engine/pictures.h"
#include "engine/sideways.h"
#include "host/log.h"
#include "items/package_mgr.h"
#include "runtime/repository.h"
#include "runtime/screen_adapt.h"
#include "ui/display.h"
#include "ui/scene.h"
#include "ui/view.h"

namespace {
constexpr double POLL = 1. / 30;

// ---- The text of the tooltip

struct TipText {
    ThingLook look;
    std::optional<int64_t> count;
    bool skill = false;
};

// Returns the tooltip's text for a kind of thing. The name of the kind may begin with a small or a capital letter.
// Returns nothing if the layout already contains the text.
std::optional<TipText> textOf(const TipData& data) {
    std::string mode = data.mode.empty() ? "goods" : data.mode == "PVPCoin" ? "pvpCoin" : data.mode;
    mode[0] = char(std::tolower(mode[0]));
    if (mode == "buff" || mode == "special") return {};
    if (mode == "skill") {
        auto skill = Repository.Skill[data.ID];
        return TipText{{skill->Name, skill->Note, skill->Icon}, {}, true};
    }
    const RewardKind kind = kindOfWord(mode);
    if (!isThing(kind)) return TipText{{RewardTypeName(kind), RewardTypeNote(kind), RewardTypePic(kind)}};
    TipText text{lookOf(data.ID).value_or(ThingLook{})};
    if (kind != CARD) text.look.star = 0, text.count = heldCount(data.ID);
    return text;
}

void fillTip(Layout& tip, const TipData& data) {
    auto text = textOf(data);
    if (!text) return;
    auto& [look, count, skill] = *text;
    if (!pictureExists(look.picture)) dlog(" t = nil 图片 %s不存在", look.picture.c_str());
    else tip.child<Plate>("icon")->show(look.picture, look.quality);
    tip.child<Label>("name")->set(look.name);
    SetQuaColor(*tip.child<Label>("name"), look.quality);
    tip.child<Label>("note")->set(look.note);
    auto stars = tip.child<Stars>("stars");
    stars->visible = look.star > 0;
    stars->count = stars->of = look.star;
    stars->size.w = stars->side * look.star;
    tip.child("skill")->visible = skill;
    if (count) tip.child<Label>("count")->set("拥有 " + std::to_string(*count));
}

// Makes the tooltip lower if its text is short.
void fitToNote(Layout& tip) {
    const auto note = tip.child<Label>("note");
    const double spare = note->box.h - note->measure().h;
    const auto frame = tip.child("frame");
    frame->size.h -= spare;
    tip.size.h -= spare;
    for (auto& member : tip.children()) member->position.y -= member == frame ? spare / 2 : spare;
}

// ---- Where the tooltip is placed: beside the corner of the button that has enough room

// Returns the visible part of the scene in its own coordinates. In a wide window there is a landscape at the scene's
// sides, which isn't used.
Rect roomOf(const Node& scene) {
    const Size whole = Director::DESIGN, room = InRotationScene ? SIDEWAYS : Size{whole.w, whole.h / scene.scale.y};
    return {(whole.w - room.w) / 2, (whole.h - room.h) / 2, room.w, room.h};
}

Vec2 placeBeside(const Rect& button, Size tip, const Rect& room) {
    const double left = button.x - tip.w, right = button.x + button.w, farRight = room.x + room.w - tip.w;
    const double below = button.y - tip.h, above = button.y + button.h, highest = room.y + room.h - tip.h;
    const bool fitsRight = farRight > right, fitsLeft = left > room.x, fitsAbove = highest > above;
    const double y = fitsAbove || below <= room.y ? std::min(above, highest) : below;
    if (fitsRight || fitsLeft) return {fitsRight ? right : left, y};
    // The tooltip is placed above or below the button's middle, so that the finger doesn't hide it.
    return {std::clamp(button.centre().x - tip.w / 2, room.x, farRight), y};
}

class TooltipView : public View {
public:
    TooltipView(const std::shared_ptr<Button>& button, const TipData& data) : View("QVTips03") {
        z = Z_TOOLTIP;
        stayOffStack();
        blockTouches();
        fillTip(*this, data);
        fitToNote(*this);
        const auto scene = director().scene();
        position = placeBeside(getScreenBox(*button, *scene), size, roomOf(*scene));
        every(POLL, [button = std::weak_ptr(button)] {
            auto held = button.lock();
            if (!held || !held->onScreen() || !held->held()) Gui0109Close();
        });
    }
};
}  // namespace

void gui0109Init(const std::shared_ptr<Button>& button, const TipData& data) { openView<TooltipView>(button, data); }

void Gui0109Close() {
    dlog("Gui0109Close");
    closeView<TooltipView>();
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

void addTip(const std::shared_ptr<Button>& button, const Reward& reward) {
    if (reward.id) addTip(button, reward.id);
    else checkMenuItemSelectedTableAddMenuItem(button, {wordOf(reward.kind), 0});
}
