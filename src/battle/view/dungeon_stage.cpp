#include "battle/view/dungeon_stage.h"

#include "battle/view/card_node.h"
#include "battle/view/card_numbers.h"
#include "battle/view/skill_node.h"
#include "battle/view/staging.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "engine/figure.h"
#include "engine/label.h"
#include "ui/window_stack.h"

static constexpr Rect CAVE_IN_VIEW{-200, -30, 400, 190};
// Position of the effect below the countdown, which is above the enemy's head.
static constexpr Vec2 BELOW_CLOCK{0, 28};
static constexpr Colour FOCUS_COLOR{100, 100, 100};  // colour of figures that don't take part in the fight

DungeonStage::DungeonStage(int64_t dungeonIndex) : scene(dungeonIndex), numbers(make<FloatingNumbers>()) {
    fleeting = true;  // tests that look for faults in the picture ignore the dungeon, because it always moves
    scene.world->watched = true;
    add(numbers, int(2 * MaxZorder));
    for (const Card* card : scene.world->cards) figures[card] = add(make<CardNode>(*card));
    if (const Card* boss = scene.boss())
        for (auto [ring, layer] : {std::pair{"daiji2_BACK", -1}, {"daiji1", 1}}) {
            auto glow = figures[boss]->add(make<Figure>("Zhaohuan"), layer);
            glow->scale = {.5, .5};
            glow->play(layer < 0 ? "zhaohuan2_BACK" : "zhaohuan1");
            glow->queue(ring, true);
        }
    for (auto& [card, figure] : figures) figure->show(1, {});
}

void DungeonStage::showTimeLeft(int slot, const std::string& time) {
    if (const Card* enemy = scene.enemy(slot)) figures[enemy]->child<Label>("lblDungeonTime")->set(time);
}

void DungeonStage::tick(double seconds) {
    scene.update(seconds);
    for (const Cue& cue : std::exchange(scene.world->cues, {})) showCue(cue);
    for (auto& [card, figure] : figures) {
        figure->show(1, {});
        figure->tint = scene.isInPlay(*card) ? WHITE : FOCUS_COLOR;
        // An enemy is held only after its last hit was shown. Otherwise it would stay white.
        figure->pace = holdsEnemies && card->group == CardGroupEnemy && !figure->recoils() ? 0 : 1;
    }
    for (auto& skill : scene.world->skills) {
        auto& blow = blows[skill->hit().cast];
        if (!blow) blow = add(make<SkillNode>(skill));
        blow->show(1, CAVE_IN_VIEW, Staging());
    }
    std::erase_if(blows, [](auto& entry) {
        const bool over = entry.second->isOver();
        if (over) entry.second->fadeAway();
        return over;
    });
}

void DungeonStage::showCue(const Cue& cue) {
    if (!figures.contains(cue.card)) return;
    if (cue.kind == Cue::Sound) {
        if (cue.effect && inEarshot && mGuiMgr.size() == 1) playEffect(cue.effect.text(), false);
        return;
    }
    if (cue.kind == Cue::Number)
        numbers->showTip(figures[cue.card]->head() - BELOW_CLOCK, cue.amount, cue.style, CAVE_IN_VIEW);
    figures[cue.card]->play(cue);
}
