// Registers the screens of unions (players' guilds) at startup, so that scripts and tests can open them by name.
#include "guild/union/my_union.h"
#include "guild/union/older/lucky_dice.h"
#include "guild/union/older/practising_field.h"
#include "guild/union/older/red_packets.h"
#include "guild/union/older/union_hall.h"
#include "guild/union/union_list.h"
#include "guild/union/union_scene.h"
#include "guild/union/union_window.h"
#include "runtime/openers.h"

void loadUnion() {
    bindOpener("UnionLayer_init", [](const Words&) { UnionLayer_init(); });
    bindOpener("MyUnionLayer_init", [](const Words&) { MyUnionLayer_init(); });
    bindOpener("unionScene_init", [](const Words& values) { unionScene_init(wordNumber(values, 1) != 0); });
    bindOpener("gui47Init", [](const Words& values) {
        if (GetBasicInfo().unit.unionID == 0) return gui47Init(2);
        withOwnUnion(UnionLook::Older, [tab = int(wordNumber(values, 1, 1))] { gui47Init(1, tab); });
    });
    bindOpener("showRedPackets", [](const Words&) { withOwnUnion(UnionLook::Older, showRedPackets); });
    bindOpener("showLuckyDice", [](const Words&) { withOwnUnion(UnionLook::Older, showLuckyDice); });
    bindOpener("showPractisingField", [](const Words&) { withOwnUnion(UnionLook::Older, showPractisingField); });
}
