#include "heroes/older/hero_page.h"

#include "heroes/card_mgr.h"
#include "heroes/older/older_detail.h"

HeroPage::HeroPage(const std::string& layout, const std::string& stackName, int64_t hero)
    : View(layout, stackName), uuid(hero) {
    // This is the screen's first watch, so nothing else of the screen asks for the hero before it closes.
    watch(GetCardMgr(), [this] {
        if (uuid && !record()) remove();
    });
}

const CardRecord* HeroPage::record() const { return uuid ? GetCardMgr().getUnit(uuid) : nullptr; }

const CardRecord& HeroPage::hero() const {
    static const CardRecord NOBODY;
    return record() ? *record() : NOBODY;
}

void HeroPage::select(int64_t other) {
    const int64_t before = std::exchange(uuid, other);
    gui30Data->cardUUID = other;
    followInDetail(before, other);
}
