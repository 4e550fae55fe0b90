#include "battle/view/thrown_icons.h"

#include "engine/action.h"
#include "engine/director.h"
#include "engine/layout.h"
#include "engine/sprite.h"

namespace {

constexpr double INTERVAL = 0.1, FLIGHT = 0.5, THROWN_UP = 31, SPREAD = 21;
constexpr double COIN_RESTS = 0.4, COIN_SPEED = 360, ITEM_RESTS = 11. / 6, TIP_AFTER = 7. / 6;

// Throws one icon. It is a child of the scene, below its windows, because it may fly out of the fight's area.
void throwIcon(BattleView& view, const Card& fallen, int number, const std::shared_ptr<Layout>& icon,
               std::vector<ActionPtr> afterwards) {
    director().scene()->add(icon, 10)->play("Timeline1");
    icon->position = view.scenePlace(fallen) + Vec2{0, SkillHitPosY};
    icon->visible = false;
    const Vec2 way{double(MathRandom(-100, 100)) / 100 * SPREAD, -SkillHitPosY};
    std::vector<ActionPtr> steps{delay(INTERVAL * number), show(), jumpBy(FLIGHT, way, THROWN_UP)};
    steps.insert(steps.end(), afterwards.begin(), afterwards.end());
    steps.push_back(removeSelf());
    icon->run(sequence(steps));
}

}  // namespace

void popIconsAnimation(BattleView& view, const Card& fallen, std::optional<Vec2> purse, std::function<void()> arrived) {
    const int count = MathRandom(3, 5);
    const double way = purse ? (*purse - view.scenePlace(fallen)).length() : 0;
    for (int i = 0; i < count; ++i) {
        std::vector<ActionPtr> afterwards{delay(COIN_RESTS),
                                          purse ? ease(Ease::In, moveTo(way / COIN_SPEED, *purse)) : fadeTo(.2, 0)};
        if (i == count - 1 && purse && arrived) afterwards.push_back(call(arrived));
        throwIcon(view, fallen, i, loadLayout("SMGui01.14"), afterwards);
    }
}

void popItemIconsAnimation(BattleView& view, const Card& fallen, const std::vector<std::string>& pictures,
                           std::function<void()> shown) {
    for (size_t i = 0; i < pictures.size(); ++i) {
        std::vector<ActionPtr> afterwards{delay(TIP_AFTER)};
        if (i + 1 == pictures.size() && shown) afterwards.push_back(call(shown));
        afterwards.push_back(delay(ITEM_RESTS - TIP_AFTER - .2));
        afterwards.push_back(fadeTo(.2, 0));
        auto icon = loadLayout("SMGui01.16");
        icon->child<Sprite>("icon")->show(pictures[i]);
        throwIcon(view, fallen, int(i), icon, afterwards);
    }
}
