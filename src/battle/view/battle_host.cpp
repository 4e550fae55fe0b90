#include "battle/view/battle_host.h"

#include "battle/result_upload.h"
#include "battle/view/battle_loading.h"
#include "battle/view/ensign_button.h"
#include "battle/view/fight_drops.h"
#include "battle/view/fight_head.h"
#include "battle/view/hero_bar.h"
#include "battle/view/trial_signs.h"
#include "dialogs/loading.h"
#include "profile/basic_info.h"
#include "quests/guide/guide_steps.h"
#include "ui/scene.h"

BattleHost::BattleHost(const std::string& layout, int64_t mission, MissionType mode, CombatData data, int combatType)
    : View(layout), mode(mode), world(singleFight(combatType, std::move(data))) {
    constexpr double READING_TIME = 1.5;  // seconds to read the message that says why the fight can't begin
    world->missionID = mission;
    fill(UploadRefused, [this] {
        if (hasReported()) after(READING_TIME, [this] { leave(); });
    });
}

void BattleHost::start(const std::string& scene) {
    GameScene_end();
    stackAs("SceneTable." + scene, false);
    auto load = GameScene_init([this] { return world; }, [this] { furnish(), begin(); });
    showScene(scene, shared_from_this(), [&](Node& built) { loadingScene_init(load, built.shared_from_this()); });
}

void BattleHost::furnish() {
    // The field is as wide as on the main screen, and its upper edge is always shown. On a taller device it is
    // enlarged, and more of the sky can be seen.
    constexpr double MIDDLE = 180, SKY = 542, ZOOM = 0.8, MOST_ZOOM = 0.9, USUAL_HEIGHT = 340, SKYS_PART = 0.7;
    auto battle = child("battle");
    const double zoom = std::clamp(battle->size.h / USUAL_HEIGHT, ZOOM, MOST_ZOOM);
    const Size shown{battle->size.w / zoom, battle->size.h / zoom};
    const double top = SKY + std::max(0., shown.h - USUAL_HEIGHT) * SKYS_PART;
    auto field =
        battle->add(make<BattleView>(world, Rect{MIDDLE - shown.w / 2, top - shown.h, shown.w, shown.h}, zoom));
    child("heroBar")->add(make<HeroBar>(world));

    auto ensign = child<Layout>("ensign");
    ensign->visible = world->ensigns[CardGroupFriend].card && GetBasicInfo().unit.RookieStep >= STEP_SOUL_SKILL;
    ensign->play("Timeline2");
    ensign->onFrame = [this, &button = *ensign](double) { refreshEnsignButton(button, *world); };

    auto head = child("head");
    auto loot = head->add(make<FightHead>(world))->child("loot");
    head->add(make<FightDrops>(field, loot));
    if (world->script) head->add(make<TrialSigns>(field, ensign));
}
