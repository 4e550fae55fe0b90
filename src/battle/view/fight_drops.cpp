#include "battle/view/fight_drops.h"

#include "engine/action.h"
#include "engine/audio.h"
#include "engine/label.h"
#include "engine/layout.h"
#include "engine/sprite.h"
#include "modes/challenges/instance_record.h"
#include "runtime/chance.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"

constexpr double DROP_INTERVAL = 0.2;

std::vector<int> planDrops(size_t drops, size_t enemies) {
    std::vector<int> carried(enemies);
    if (drops <= enemies) {
        std::fill_n(carried.begin(), drops, 1);
        std::ranges::shuffle(carried, clientChance);
    } else {
        while (enemies > 0 && drops--) ++carried[size_t(anyOf(0, int64_t(enemies) - 1))];
    }
    return carried;
}

// The fight's callbacks may use this node, because they are only called while the field is on the screen. The field and
// this node are removed together.
FightDrops::FightDrops(const std::shared_ptr<BattleView>& field, const NodePtr& counter)
    : field(field), counter(counter) {
    GameScene& world = *field->world;
    const auto& enemies = world.currentCards[CardGroupEnemy];
    const auto plan = planDrops(world.combatData.dropTable.size(), enemies.size());
    for (size_t i = 0; i < plan.size(); ++i) carried[enemies[i]->UUID] = plan[i];
    counter->visible = !world.combatData.dropTable.empty() || isDamageTrial(world.combatData.instanceID);
    world.cardDead = [this](Card& enemy) { cardDead(enemy); };
    world.createDropAm = [this](int count, int goods, Card& boss) {
        createDropAm(boss, count, Repository.Goods[goods]->Icon);
    };
}

void FightDrops::cardDead(const Card& enemy) {
    constexpr double FLIGHT = 1.8;  // seconds of a drop's flight, including the time until the enemy is seen to fall
    const int count = std::exchange(carried[enemy.UUID], 0);
    field->whenSeenToFall(enemy, [=, this, &enemy] { createDropAm(enemy, count, ""); });
    // The result is delayed until the last drop has arrived.
    int64_t& held = field->world->overDelayOsTime;
    if (count > 0) held = std::max(held, gameTime() + int64_t(std::ceil(DROP_INTERVAL * count + FLIGHT)));
}

void FightDrops::createDropAm(const Card& from, int count, const std::string& picture) {
    constexpr double SPEED = 1000;
    const Vec2 chest = toLocal(counter->child("chest")->boundsInScene().centre());
    for (int n = 0; n < count; ++n) {
        auto drop = add(loadLayout("SMGui14.02"));
        if (!picture.empty()) drop->child<Plate>("icon")->show(picture);
        drop->position = toLocal(field->scenePlace(from));
        drop->visible = false;
        drop->run(sequence({delay(DROP_INTERVAL * n), show(), call([&icon = *drop] { icon.play("Timeline1"); }),
                            delay(drop->seconds("Timeline1")), moveTo(chest.length() / SPEED, chest),
                            call([this] { collect(); }), removeSelf()}));
    }
}

void FightDrops::collect() {
    counter->child<Label>("collected")->set(++collected);
    counter->child("chest")->run(sequence({scaleTo(.06, 1.4), scaleTo(.12, 1)}));
    playEffect("coin");
}
