#include "home/main_scene.h"

#include "engine/director.h"
#include "engine/label.h"
#include "engine/sprite.h"
#include "net/player_base.h"
#include "profile/basic_info.h"
#include "runtime/text.h"
#include "ui/scene.h"

static void fillHead(Node& scene) {
    const BasicRecord& player = GetBasicInfo().unit;
    scene.child<Sprite>("face")->show(systemAvatar(GetPlayerBase().GetFaceImage()));
    scene.child<Label>("name")->set(GetPlayerBase().GetPlayerName());
    scene.child<Label>("level")->set("等级 " + std::to_string(player.RoleLV));
    scene.child<Label>("gold")->set(getCommaNumberString(player.Gold));
    scene.child<Label>("money")->set(getCommaNumberString(player.Money));
    scene.child<Label>("cup")->set(getCommaNumberString(player.Cup));
}

void gotoMainScene(int64_t, std::function<void()> ready) {
    switchScene("combatScene", [ready](Node& scene) {
        // The record goes on changing while the screen stands: the first name's answer comes after it has opened.
        scene.every(0.5, [&scene] { fillHead(scene); });
        fillHead(scene);
        if (ready) ready();
    });
}
