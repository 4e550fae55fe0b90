// Handles taps on the boosters below the board: choosing, using and buying a booster.
#include "items/package_mgr.h"
#include "items/prop_rules.h"
#include "puzzle/level/level_screen.h"
#include "puzzle/tutorial/dispatcher.h"
#include "puzzle/windows/windows.h"
#include "ui/toast.h"

namespace puzzle {

static bool needsCell(Booster booster) {
    return booster == pItemTypeHammer || booster == pItemTypeMagic || booster == pItemTypeForeceChange ||
           booster == pItemTypePowerMagic;
}

void LevelScreen::pressBooster(Booster booster) {
    if (isCoveredByLesson(*boosters->find("booster" + std::to_string(booster)))) return;
    if (booster == pItemTypePowerMagic) boosters->recommend(booster, false);
    if (boosters->isUsedUp(booster)) return showTip("本局使用次数已用完");
    if (!PVECheckCanTouch()) return;
    const bool disarms = boosters->useItemType == booster;
    boosters->arm({});
    if (disarms) return;
    if (!GetPackageMgr().getItemCount(itemOf(booster))) return win17_11_init(itemOf(booster), kBuyItem, true);

    if (needsCell(booster)) {
        select({});
        boosters->arm(booster);
        playPlayerActionType(TypePlayerActionAfried);
    } else if (!useBooster(booster)) {
        showTip(booster == pItemTypeBack ? "没有可以逆流的时间点" : "现在不能使用这个道具");
    }
    RookieGuider2(Moment::BoosterPressed);
}

bool LevelScreen::useBooster(Booster booster, Cell a, Cell b) {
    const bool used = act([&] {
        const Outcome outcome = combat.use(booster, a, b);
        if (outcome != Outcome::Refused) boosters->finishedUsedItem(booster);
        return outcome;
    });
    if (!used) return false;
    playPlayerActionType(TypePlayerActionMagic);
    RookieGuider2(Moment::BoosterUsed);
    return true;
}

void LevelScreen::fireEnergyBomb() {
    if (!PVECheckCanTouch()) return;
    if (energyCharges() < FULL_CHARGE)
        return showTip(energyCharges() ? "正在充能，再用几个道具吧" : "使用道具可以为炸弹充能");
    if (act([this] { return combat.use(pItemTypeEnergyBomb); })) GetPackageMgr().useItemEnergy();
    boosters->arm({});
}

}  // namespace puzzle
