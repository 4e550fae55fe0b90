#include "ui/toast.h"

#include "engine/action.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "engine/label.h"
#include "engine/press.h"
#include "engine/widgets.h"
#include "host/log.h"
#include "runtime/repository.h"
#include "runtime/text.h"
#include "ui/layout_effects.h"
#include "ui/scene.h"
#include "ui/window_stack.h"

namespace {
constexpr double TOAST_SECONDS = 1, SECONDS_A_CHARACTER = .1;
constexpr double WIDEST = 270, MARGIN = 14;

bool tipStands = false;  // true for one second after a toast, even if a change of scenes has removed the toast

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

// ---- Messages never cover each other: a new one pushes the older ones up

struct Standing {
    Ref<Layout> toast;
    double bottom, height;  // the plate's lower edge and height in the scene, after it has stopped moving
};
std::vector<Standing> standing;

void makeRoom(const std::shared_ptr<Layout>& toast) {
    constexpr double GAP = 3, LIFT_SECONDS = .12;
    auto plate = toast->child("plate");
    const double middle = toast->position.y + plate->position.y;
    std::erase_if(standing, [](auto& older) { return !older.toast || !older.toast->onScreen(); });
    std::ranges::stable_sort(standing, {}, &Standing::bottom);
    const Standing newest{toast, middle - plate->size.h / 2, plate->size.h};
    double free = newest.bottom + newest.height + GAP;
    for (auto& older : standing) {
        if (older.bottom + older.height < newest.bottom) continue;
        const double lift = std::max(free - older.bottom, 0.);
        if (lift > 0) older.toast->run(moveBy(LIFT_SECONDS, {0, lift}));
        older.bottom += lift;
        free = older.bottom + older.height + GAP;
    }
    standing.push_back(newest);
}

std::shared_ptr<Layout> showToast(const std::string& text, Colour colour, Vec2 place, const NodePtr& parent,
                                  double badge = 0) {
    auto toast = loadLayout("QVTips01");
    toast->position = place;
    const double seconds = std::max(TOAST_SECONDS, double(str2tab(text).size()) * SECONDS_A_CHARACTER);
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
    // Older messages make room in the next frame, because the caller may still move the toast.
    toast->after(0, [shown = Ref<Layout>(toast)] { makeRoom(shown.lock()); });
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
    if (std::exchange(tipStands, true)) return nullptr;
    director().after(TOAST_SECONDS, [] { tipStands = false; });
    return showToast(text, colour, place, parent);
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
