#include "ui/toast.h"

#include "engine/action.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "engine/label.h"
#include "engine/press.h"
#include "engine/widgets.h"
#include "host/log.h"
#include "runtime/repository.h"
#include "runtime/screen_adapt.h"
#include "runtime/text.h"
#include "ui/layout_effects.h"
#include "ui/scene.h"
#include "ui/window_stack.h"

namespace {
constexpr double WIDEST = 270, MARGIN = 14;

bool isDark(Colour colour) { return colour.r * 3 + colour.g * 6 + colour.b < 1100; }

// Writes a toast's text onto its plate, and resizes the plate: as wide as one line needs, or as high as several lines
// do. Dark text gets a light plate.
void writeOnPlate(Panel& plate, const std::string& text, Colour colour, double badge) {
    auto words = plate.child<Label>("text");
    words->colour = colour;
    words->wrap = true;
    words->box = {std::min(WIDEST - badge, textWidth(text, words->fontSize) + 1), 0};
    words->set(text);
    const Size size = words->measure();
    const bool oneLine = size.h < 2 * words->fontSize;
    if (isDark(colour)) plate.style = "tip";
    else if (!oneLine) plate.style = "window";  // a toast with round ends can only hold one line
    plate.size = {size.w + 2 * MARGIN + badge, size.h + 10};
    words->position = {MARGIN + size.w / 2, plate.size.h / 2};
}

// ---- Messages cover neither each other nor what the player needs next

// Something that a message shouldn't cover. The later kinds matter more.
struct Obstacle {
    enum Kind : uint8_t { Words, Offer, Message } kind;
    Rect place;
    int window;  // counts the layers that block touches, from the bottom up
};

// Returns where a message's plate stands in the scene, at its full size. A plate grows while the message appears.
Rect placeOf(const Node& message) {
    const NodePtr plate = message.find("plate");
    const Vec2 middle = getScreenBox(*plate, *director().scene()).centre();
    return {middle.x - plate->size.w / 2, middle.y - plate->size.h / 2, plate->size.w, plate->size.h};
}

// Collects the buttons, texts and messages of a scene, the guide's finger, and the pieces of a match-3 level. Buttons
// as high as a card are left out, because a message hides only a part of them.
void gatherObstacles(const NodePtr& node, int& window, std::vector<Obstacle>& found) {
    constexpr double HIGHEST = 50;
    if (!node->visible || node->ownClock) return;
    if (node->fleeting) {
        if (node->z == Z_MESSAGES) found.push_back({Obstacle::Message, placeOf(*node), INT_MAX});
        else if (const NodePtr pieces = node->find("pieces"))
            found.push_back({Obstacle::Words, getScreenBox(*pieces, *director().scene()), window});
        return;
    }
    if (node->touch && node->touch->everywhere && node->touch->swallow) ++window;
    auto* button = dynamic_cast<const Button*>(node.get());
    auto* sprite = dynamic_cast<const Sprite*>(node.get());
    const bool isOffer = button && button->enabled, isFinger = sprite && sprite->picture == "finger";
    if (isOffer || isFinger || !node->words().empty()) {
        const Rect place = getScreenBox(*node, *director().scene());
        if (place.h <= HIGHEST && isInSight(*node, node->boundsInScene().centre()))
            found.push_back({isOffer ? Obstacle::Offer : Obstacle::Words, place, window});
    }
    for (auto& child : node->children()) gatherObstacles(child, window, found);
}

// Moves a message up or down to the nearest place where it covers nothing, or at least no button.
void makeRoom(Node& message) {
    constexpr double STEP = 3;
    constexpr Rect ROOM{20, 150, 280, 290};  // where the middle of a message may be on the screen
    std::vector<Obstacle> obstacles;
    int window = 0, top = 0;
    message.visible = false;  // a message makes no room for itself
    gatherObstacles(director().scene(), window, obstacles);
    message.visible = true;
    // A message may cover what the top window hides. The guide's finger and the wait for the server also block touches,
    // but they aren't windows: they have no buttons.
    for (auto& one : obstacles)
        if (one.kind == Obstacle::Offer) top = std::max(top, one.window);
    const Rect place = placeOf(message);
    for (auto least : {Obstacle::Words, Obstacle::Offer, Obstacle::Message})
        for (double way = 0; way <= ROOM.h; way += STEP)
            for (double lift : {way, -way}) {
                const Rect there{place.x, place.y + lift, place.w, place.h};
                auto isCovered = [&](const Obstacle& other) {
                    return other.window >= top && other.kind >= least && there.overlaps(other.place);
                };
                if (ROOM.contains(director().scene()->toScene().apply(there.centre())) &&
                    std::ranges::none_of(obstacles, isCovered)) {
                    message.position.y += lift;
                    return;
                }
            }
}

// The seconds in which a player notices a message and reads it.
double secondsToRead(const std::string& text) {
    constexpr double TO_NOTICE = .5, A_CHARACTER = .15;
    return TO_NOTICE + A_CHARACTER * double(str2tab(text).size());
}

std::shared_ptr<Layout> showToast(const std::string& text, Colour colour, Vec2 place, const NodePtr& parent,
                                  double badge = 0) {
    auto toast = loadLayout("QVTips01");
    toast->position = place;
    const double seconds = secondsToRead(text);
    showOnPlate(toast, text, colour, seconds, parent, badge);
    toast->after(seconds - toast->seconds("go"), [toast = toast.get()] { toast->play("go"); });
    return toast;
}
}  // namespace

void showOnPlate(const std::shared_ptr<Layout>& toast, const std::string& text, Colour colour, double seconds,
                 const NodePtr& parent, double badge) {
    writeOnPlate(*toast->child<Panel>("plate"), text, colour, badge);
    toast->fleeting = true;
    removeNodeByActionTime(*toast, seconds);
    toast->pace = seconds / secondsToRead(text);  // slows its animation down, so that it ends when it has been read
    // The message finds its place in the next frame, because the caller may still move it. After that it makes room
    // four times a second for what has appeared behind it, but stands still while a finger scrolls that.
    toast->after(0, [toast = toast.get()] { makeRoom(*toast); });
    toast->every(.25, [toast = toast.get()] {
        if (!director().isTouched()) makeRoom(*toast);
    });
    const NodePtr next = sceneToCome.lock();
    (parent ? parent : next ? next : director().scene())->add(toast, Z_MESSAGES);
}

void showTip(const std::string& text, const std::string& colour) {
    static const std::map<std::string, Colour> COLOURS{{"cr", {186, 25, 34, 255}}, {"cb", {0, 0, 0, 255}}};
    auto found = COLOURS.find(colour);
    showTips(text, found == COLOURS.end() ? WHITE : found->second);
}

std::shared_ptr<Layout> showTips(const std::string& text, Colour colour, Vec2 place, const NodePtr& parent) {
    dlog("%s", text.c_str());
    if (isPressing) playEffect("refusal");
    constexpr size_t MOST = 3;
    static std::vector<std::pair<std::string, Ref<Layout>>> shown;  // the oldest first
    std::erase_if(shown, [](auto& older) { return !older.second; });
    auto former = std::ranges::find(shown, text, [](auto& older) { return older.first; });
    if (former == shown.end() && shown.size() == MOST) former = shown.begin();
    if (former != shown.end()) former->second->remove(), shown.erase(former);
    const auto toast = showToast(text, colour, place, parent);
    shown.push_back({text, toast});
    return toast;
}

std::shared_ptr<Layout> showTips2(const std::string& text, int multiple, const NodePtr& parent, Vec2 place) {
    constexpr double BADGE = 36;
    auto toast = showToast(text, WHITE, place, parent, multiple > 1 ? BADGE : 0);
    auto plate = toast->child<Panel>("plate");
    if (multiple > 1) {
        auto badge = plate->child<Sprite>("multiple");
        badge->visible = true;
        badge->show(multiple == 2 ? "QVUI16_22.png" : "QVUI16_21.png");
        badge->position = {plate->size.w - BADGE / 2 - 4, plate->size.h / 2};
    }
    return toast;
}

// ---- Rewards that fly to the player's gold coins, diamonds or bag

namespace {
constexpr double FLIGHT = .5, REST = 11. / 30;
constexpr Vec2 PURSE_MONEY{118, 460}, PURSE_GOLD{218, 460}, BAG{210, 30};

// Returns where the running screen shows the amount of a currency, or `otherwise` if it doesn't show it.
Vec2 purse(const std::string& name, Vec2 otherwise) {
    auto shown = std::dynamic_pointer_cast<Button>(director().scene()->find(name));
    return shown ? shown->boundsInScene().centre() : otherwise;
}
}  // namespace

void ShowGetTip(Vec2 from, int64_t money, int64_t gold, const std::vector<int64_t>& items, std::function<void()> done) {
    auto sky = make<Node>();
    std::vector<ActionPtr> flights;
    auto fly = [&](const std::string& layout, const std::string& picture, Vec2 to) {
        auto icon = sky->add(at(loadLayout(layout), from, {0, 0}));
        if (!picture.empty()) icon->child<Plate>("icon")->show(picture);
        icon->visible = false;
        flights.push_back(call([=, icon = icon.get()] {
            icon->visible = true;
            icon->play("Timeline2");
            icon->run(sequence({ease(Ease::In, moveTo(FLIGHT, to)), call([=] { icon->play("Timeline1"); })}));
        }));
        flights.push_back(delay(FLIGHT));
    };
    if (money > 0) fly("Gui27.41", "", purse("coins", PURSE_MONEY));
    if (gold > 0) fly("Gui27.42", "", purse("gold", PURSE_GOLD));
    for (int64_t id : items)
        if (auto item = Repository.Item[id]) fly("Gui27.50", item->Icon, BAG);
    flights.push_back(delay(REST));
    flights.push_back(call([sky = sky.get(), done] {
        sky->remove();
        if (done) done();
    }));
    sky->blockTouches();
    sky->run(sequence(flights));
    director().scene()->add(sky, Z_GAINS);
}

NodePtr CreateClickTip(bool facingRight, const std::string& text, Vec2 place) {
    auto bubble = loadLayout("Hint007");
    bubble->position = place;
    auto words = bubble->child<Label>("text");
    words->set(text);
    const double width = bubble->child("panel")->size.w = words->measure().w + 12;
    bubble->child("sideTail")->position.x = -width / 2 - 3.5;
    bubble->size.w = width;
    if (!facingRight) {
        bubble->child("bubble")->scale.x *= -1;
        words->scale.x *= -1;
    }
    return bubble;
}
