// Cues tell the screen what to show after each step of a fight: effects, numbers and sounds. A fight that isn't shown
// on a screen records none.
#pragma once

#include "battle/rules/name_id.h"
#include "engine/geometry.h"

class Card;

// Spells start far above a figure's head, which may be out of view. Their visible effects begin no higher than this.
inline constexpr double HIGHEST_LAUNCH = 96;

struct Cue {
    enum Kind : uint8_t {
        Number,     // shows `amount` above `card`; `style` is 0 plain, 1 critical, 2 resisted
        Effect,     // plays `effect` of `model` once on `card`, `at` from its feet, for `seconds` (0: its own length)
        Burst,      // plays `effect` of `model` once on the ground, at the field's point `at`
        HitEffect,  // a hit effect on `card`, which a special skill of `card` clears; `style` 1 is an ordinary blow
        ClearHits,  // removes the hit effects of `card`
        Appear,     // `card` enters the field
        Look,       // the visible effect of a buff: `effect` once, then `loop` until `LookEnds` with the same `key`
        LookEnds,
        HitMove,   // `card` is shaken by a blow
        ScaleMax,  // `card` grows, because a dragon soul has strengthened it
        ScaleMin,
        Flash,  // `card` starts its special skill
        Revived,
        Sound,    // plays a sound; `effect` is its file
        TapHit,   // the player has tapped `card` in one of the town's dungeons; `style` 1 to 4 chooses the animation
        TapCoin,  // the coin that jumps out after a tap
    } kind;
    Card* card = nullptr;
    NameId model, effect, loop;
    Vec2 at;
    double seconds = 0, amount = 0;
    int style = 0, key = 0;
    const Card* blow = nullptr;  // the attacker, if the cue shows a hit without a projectile
};

// Something that a skill shows besides its own animation: a mark, a flying bullet, or a strip between two points.
struct Prop {
    enum Kind : uint8_t { Mark, Bullet, Strip } kind = Mark;
    NameId model, effect;
    Vec2 from, to;
    double born = 0;     // the fight's time at which the mark, bullet or strip appeared
    double seconds = 0;  // seconds that the mark, bullet or strip is shown; 0 is the effect's own length
    double width = 284;  // width of a strip's picture
    double turn = 0;     // rotation of a mark, in degrees clockwise
    bool removed = false;
    const Card* bearer = nullptr;  // the fighter that the effect follows; only set by a skill's script
};
