// The window that shows the progress towards a planet's key. Every tenth level gives a mark, and four marks become the
// key.
#include "engine/action.h"
#include "engine/audio.h"
#include "engine/effects.h"
#include "puzzle/map/popups.h"
#include "puzzle/progress.h"
#include "puzzle/windows/parts.h"
#include "ui/view.h"

namespace puzzle {
namespace {

class KeysView : public View {
public:
    KeysView(bool showOnly, int64_t target, std::function<void()> then)
        : View("Gui26", "moreKeysView"), key(keyOfStretch(target)), then(showOnly ? nullptr : std::move(then)) {
        on("XCmenuhomepageSelector26_01", &View::close);
        const int64_t before = MIN_MAPID - 1 + (target - MIN_MAPID) / STRETCH * STRETCH;
        // The last stretch of the map has fewer levels, and so fewer marks.
        const int marks = int(std::min(STRETCH, MAX_MAPID - before) / TO_A_MARK);
        for (int slot = 1; slot <= MARKS; ++slot) {
            const int64_t level = before + TO_A_MARK * slot;
            for (const char* part : {"place", "mark", "level"}) {
                auto node = child(part + std::to_string(slot));
                node->visible = slot <= marks;
                node->position.x += STEP / 2 * (MARKS - marks);
            }
            if (slot > marks) continue;
            child<Label>("level" + std::to_string(slot))->set(nameOfLevel(level));
            const bool collected = level < GetMaxMap() || isPassed(levelRecord(level));
            lit += collected;
            if (collected && level == target && !showOnly) newSlot = slot;
            mark(slot)->visible = collected && slot != newSlot;
        }
        const auto plate = child<Plate>("key");
        plate->grey = lit < marks || newSlot;
        if (key) {
            showReward(*plate, {key->itemId, 0});
            child<Label>("title")->set(keyName());
        }
        child<Label>("des")->set(!key ? lit < marks ? "旅途的终点就在前方" : "旅途圆满，所有关卡都已通过"
                                 : lit < MARKS ? "再点亮" + std::to_string(MARKS - lit) + "枚星标，就能得到" + keyName()
                                               : "四枚星标全亮，得到" + keyName());
        child("ok")->visible = !newSlot;
    }

    // The window can't close while a mark or the key is flying.
    void close() override {
        if (child("ok")->visible) leave();
    }

private:
    // The number of levels that lead to one key, and to one mark.
    static constexpr int64_t STRETCH = 40, TO_A_MARK = 10;
    static constexpr int MARKS = 4;
    static constexpr double STEP = 56;  // distance between two marks

    NodePtr mark(int slot) const { return child("mark" + std::to_string(slot)); }
    std::string keyName() const { return key->planet + std::string("钥匙"); }

    void leave() {
        View::close();
        if (then) then();
    }

    void sparkleAt(const Node& node, const char* sound) {
        playEffect(sound);
        node.parent()->add(at(make<Particles>("sparks"), node.position));
    }

    void opened() override {
        if (!newSlot) return;
        const NodePtr flying = mark(newSlot);
        const Vec2 home = std::exchange(flying->position, child("key")->position + Vec2{0, 120});
        flying->scale = {2.5, 2.5};
        flying->run(sequence({delay(.5), show(),
                              ease(Ease::In, together({moveTo(.5, home), scaleTo(.5, 1), rotateBy(.5, 360)})),
                              call([this] { markLanded(); })}));
    }

    void markLanded() {
        sparkleAt(*mark(newSlot), "star_up");
        if (lit < MARKS || !key) child("ok")->visible = true;
        else after(.6, [this] { forgeKey(); });
    }

    // The marks melt into the key, the last one first. Then the key flies to the bag, and the view closes by itself.
    void forgeKey() {
        const NodePtr plate = child("key");
        for (int slot = MARKS; slot >= 1; --slot)
            mark(slot)->run(
                sequence({delay(.12 * (MARKS - slot)),
                          ease(Ease::BackIn, together({moveTo(.4, plate->position), scaleTo(.4, .4)})), hide()}));
        after(.8, [this] {
            child("key")->grey = false;
            sparkleAt(*child("key"), "level_up");
            play("complete", [this] {
                child("key")->visible = false;
                jumpanimation(toLocal(middleOf("key")), {{key->itemId, 1}}, whileOpen(&KeysView::leave));
            });
        });
    }

    // The key that the marks become; null for the map's last stretch, which has fewer than four marks.
    const PlanetKey* const key;
    const std::function<void()> then;
    int lit = 0, newSlot = 0;
};

}  // namespace

void collectMoreKeysView(bool showOnly, int64_t target, std::function<void()> then) {
    openView<KeysView>(showOnly, target, then);
}

}  // namespace puzzle
