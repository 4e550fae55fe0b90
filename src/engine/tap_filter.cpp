#include "engine/tap_filter.h"

#include <regex>

#include "engine/widgets.h"

namespace {
constexpr double DOUBLE_CLICK = .35;  // the longest time between the two taps of a double click, in seconds
constexpr double REACTION = .35;      // the seconds that a player needs to react to a change on the screen
constexpr double QUICK_TAPS = .8;     // the seconds for which a player who taps quickly may go on without looking

// Collects the texts on a node and its children. Numbers are left out, so that a price that rises with each tap doesn't
// count as a change. So are fleeting nodes, such as gains that fly up.
void gatherWords(const Node& node, std::multiset<std::string>& words) {
    static const std::regex NUMBER("[0-9][0-9.]*(万|亿|[a-z])?");
    if (!node.visible || node.fleeting) return;
    if (std::string own = std::regex_replace(node.words(), NUMBER, ""); !own.empty()) words.insert(std::move(own));
    for (auto& child : node.children()) gatherWords(*child, words);
}

// True if a tap on this button pays: its price shows the picture of a currency, or its text is only such a picture and
// a number. Cards and rows with a price don't count, because they open a window first. Nor do the levels of heroes and
// idle tasks, which players raise by many quick taps. Their price in idle gold has no picture.
bool takesPayment(const Button& button) {
    if (!button.style.starts_with("button")) return false;
    const auto price = std::dynamic_pointer_cast<Label>(button.find("price"));
    if (price && price->text.find("[pic:") != std::string::npos) return true;
    const std::string text = button.text();  // leaves out pictures
    return !text.empty() && text.find_first_not_of(" 0123456789") == std::string::npos;
}

// True for layers that close by a tap, such as lists of rewards.
bool closesByTap(const Node& layer) {
    return layer.touch && layer.touch->everywhere && layer.touch->ended && !layer.touch->moved;
}
}  // namespace

// Describes a button at the moment of a tap: its own texts, the texts beside it in its row or card, and whether it is
// selected. The second tap of a double click presses the button only if this description still holds.
struct TapFilter::Tap::Offer {
    bool selected = false;
    std::multiset<std::string> words, around;

    explicit Offer(const Button& button) : selected(button.selected) {
        constexpr double HIGHEST_CARD = 120;
        const Node* card = button.parent();
        while (card && card->size.h == 0) card = card->parent();
        gatherWords(button, words);
        if (card && card->size.h <= HIGHEST_CARD) gatherWords(*card, around);
    }
    // True if a button's later offer is still the same as this one. New texts may have appeared beside the button.
    bool standsIn(const Offer& later) const {
        return selected == later.selected && words == later.words && std::ranges::includes(later.around, around);
    }
};

TapFilter::Tap::Tap(Vec2 at, const std::vector<NodePtr>& nodes)
    : at(at), met(nodes.begin(), nodes.end()), purse(dearPurse()) {
    for (const NodePtr& node : nodes)
        if (auto seen = std::dynamic_pointer_cast<const Button>(node)) {
            button = seen;
            offer = std::make_shared<Offer>(*seen);
            return;
        }
}

bool TapFilter::Tap::isOutdatedFor(const Node& node) const {
    const auto seen = button.lock();
    return seen.get() == &node && !offer->standsIn(Offer(*seen));
}

// ---- Which nodes a tap is meant for

bool TapFilter::isMeantFor(const Node& node, bool guided) const {
    auto* button = dynamic_cast<const Button*>(&node);
    // The rules hold for buttons that don't close a window, and for layers that close by a tap.
    if (button ? button->style == "close" : !closesByTap(node)) return true;
    if (now - changed <= REACTION || (button && !guided && isHasty(*button))) return false;
    if (!isSoonAfterTap()) return true;
    // The tap may be the second one of a double click, or a further quick tap after a payment.
    if (!button) return std::ranges::any_of(latest.met, [&](auto& met) { return met.lock().get() == &node; });
    return !button->hit(button->toLocal(latest.at)) ||
           (latest.button.lock().get() == button && !latest.isOutdatedFor(*button) && !hasPaid);
}

bool TapFilter::isHasty(const Button& button) const { return now - dismissed <= QUICK_TAPS && takesPayment(button); }
bool TapFilter::isSoonAfterTap() const { return now - tapped <= (isRepeated ? QUICK_TAPS : DOUBLE_CLICK); }

// ---- Events

void TapFilter::frameBegins(double time) {
    now = time;
    if (changed > now) changed = now;
}

void TapFilter::frameEnds() {
    if (!hasPaid && dearPurse() < latest.purse) hasPaid = true, tapped = now;
    pausedButton = nullptr;
    if (isRepeated && isSoonAfterTap()) pausedButton = latest.button.lock().get();
    else if (now - dismissed <= QUICK_TAPS) pausedButton = refused.lock().get();
}

void TapFilter::screenChanged() {
    // The server's answer to a button changes the screen a little later. That isn't a change by itself.
    if (now - pressed <= REACTION) return;
    changed = INFINITY;  // the player sees the change after this frame, so `frameBegins` sets the time at the next one
}

void TapFilter::touchIgnored(const std::shared_ptr<const Button>& button) {
    isRepeated = hasPaid;
    if (isHasty(*button)) refused = button;
}

void TapFilter::touchEnded(const std::optional<Tap>& tap, bool hasPressedButton) {
    if (hasPressedButton) pressed = now;
    if (!tap) return;
    latest = *tap;
    tapped = now;
    hasPaid = isRepeated = false;
    // Also finds layers that a button on them has closed, such as a reward in its list.
    for (auto& met : latest.met)
        if (auto layer = met.lock(); layer && !layer->onScreen() && closesByTap(*layer))
            dismissed = now, refused.reset();
}
