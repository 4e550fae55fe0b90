#include "battle/view/ensign_button.h"

#include "engine/widgets.h"

void refreshEnsignButton(Layout& button, const GameScene& world) {
    const Card* ensign = world.ensigns[CardGroupFriend].card.get();
    if (!ensign) return;
    const bool ready = ensign->CDTime >= ensign->SkillID1_CD;
    button.child<Progress>("barEnsign")->part = ready ? 0 : ensign->CDTime / ensign->SkillID1_CD;
    if (ready != (button.playing() == "Timeline32")) button.play(ready ? "Timeline32" : "Timeline1");
}
