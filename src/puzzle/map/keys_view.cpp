// The four marks of a stretch, one for every tenth level, which together become its planet's key.
#include "engine/action.h"
#include "engine/audio.h"
#include "puzzle/map/popups.h"
#include "puzzle/progress.h"
#include "puzzle/windows/parts.h"
#include "ui/view.h"

namespace puzzle {
namespace {

class KeysView : public View {
public:
    KeysView(bool showOnly, int64_t target, const PlanetKey& key, std::function<void()> then)
        : View("Gui26", "moreKeysView"), then(std::move(then)) {
        on("XCmenuhomepageSelector26_01", &View::close);
        int lit = 0;
        for (int slot = 1; slot <= 4; ++slot) {
            const int64_t level = key.level - 40 + 10 * slot;
            const NodePtr mark = child("mark" + std::to_string(slot));
            child<Label>("level" + std::to_string(slot))->set(nameOfLevel(level));
            mark->visible = level < GetMaxMap() || isPassed(levelRecord(level));
            lit += mark->visible;
            if (level != target || showOnly) continue;
            mark->scale = {0, 0};
            mark->run(sequence({delay(.5), call([] { playEffect("star_up"); }), ease(Ease::BackOut, scaleTo(.4, 1))}));
        }
        const auto plate = child<Plate>("key");
        showReward(*plate, {"item", key.itemId, 0});
        plate->grey = lit < 4;
        if (lit == 4 && !showOnly) play("complete");
        const std::string name = key.planet + std::string("钥匙");
        child<Label>("title")->set(name);
        child<Label>("des")->set(lit == 4 ? "四枚星标全亮，得到" + name
                                          : "再点亮" + std::to_string(4 - lit) + "枚星标，就能得到" + name);
    }

    void close() override {
        View::close();
        if (then) then();
    }

private:
    const std::function<void()> then;
};

}  // namespace

void collectMoreKeysView(bool showOnly, int64_t target, std::function<void()> then) {
    if (const PlanetKey* key = keyOfStretch(target)) openView<KeysView>(showOnly, target, *key, then);
}

}  // namespace puzzle
