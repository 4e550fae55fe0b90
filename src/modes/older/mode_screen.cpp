#include "modes/older/mode_screen.h"

#include "dialogs/tooltip.h"
#include "dialogs/top_bar.h"
#include "heroes/hero_looks.h"
#include "profile/cooldown.h"
#include "runtime/repository.h"

ModeScreen::ModeScreen(const std::string& layout, const std::string& stackName) : View(layout, stackName) {
    on("closeMode", &View::close);
    runTopBar(*this, true);
}

void ModeScreen::pointAt(const std::string& member) {
    auto finger = add(loadLayout("SMGui14.04"));
    finger->position = toLocal(middleOf(member)) + Vec2{child(member)->size.w / 3, 0};
    finger->priority = MENU_PRIORITY - 1;
    finger->onTouch({.began = [&node = *finger](const Touch&) { return node.remove(), false; }, .everywhere = true});
}

int64_t resetsLeftToday(int64_t event) {
    const CooldownRecord* resets = GetCooldownMgr().GetCoolDownInfoByID(event);
    return resets ? resets->value() : 1;
}

void showHeroFaces(Node& parent, const std::string& name, const std::vector<HeroFace>& heroes) {
    for (size_t n = 1; auto cell = std::dynamic_pointer_cast<Button>(parent.find(name + std::to_string(n))); ++n) {
        const HeroFace hero = n <= heroes.size() ? heroes[n - 1] : HeroFace();
        const auto card = Repository.Card[hero.dataId];
        cell->visible = bool(card);
        if (!card) continue;
        auto plate = cell->child<Plate>("plate");
        plate->show(GetCardAvatar(hero.dataId),
                    GetCardShowQuality(hero.quality ? int(hero.quality) : card->Quality).tier);
        plate->setStars(card->Star);
        if (hero.level) cell->child<Label>("level")->set(hero.level);
        checkMenuItemSelectedTableAddMenuItem(cell, {"Card", hero.dataId});
    }
}
