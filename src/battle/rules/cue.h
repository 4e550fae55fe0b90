// What a step of a fight did that only eye and ear take in. A fight that nobody watches keeps none of it.
#pragma once

#include "battle/rules/name_id.h"
#include "engine/geometry.h"

class Card;

// Spells gather far above the head, where the view may have ended. What is seen of them begins no higher than this.
inline constexpr double HIGHEST_LAUNCH = 96;

struct Cue {
    enum Kind : uint8_t {
        Number,     // `amount` floats up from `card`; `style` 0 plain, 1 critical, 2 resisted
        Effect,     // `effect` of `model` once on `card`, at `at` from its feet, for `seconds` (0: its own length)
        Burst,      // the same on the ground, at `at` of the field
        HitEffect,  // on `card`; a stunt of `card` clears it. `style` 1: an ordinary blow
        ClearHits,  // takes those away
        Appear,     // `card` enters the field
        Look,       // a buff's look: `effect` once, then `loop` until `LookEnds` with the same `key`
        LookEnds,
        HitMove,   // `card` is shaken by a blow
        ScaleMax,  // an ensign's blessing makes `card` grow
        ScaleMin,
        Flash,  // `card` starts his stunt
        Revived,
        Sound,    // `effect` is the file
        TapHit,   // home dungeons: a tap on `card`, the `style`th of four
        TapCoin,  // and the coin that jumps out
    } kind;
    Card* card = nullptr;
    NameId model, effect, loop;
    Vec2 at;
    double seconds = 0, amount = 0;
    int style = 0, key = 0;
    const Card* blow = nullptr;  // who strikes by hand, if it belongs to such a blow
};

// Something that a skill shows besides itself: a mark, a bullet on its way, or a strip stretched between two points.
struct Prop {
    enum Kind : uint8_t { Mark, Bullet, Strip } kind = Mark;
    NameId model, effect;
    Vec2 from, to;
    double born = 0;     // world time
    double seconds = 0;  // how long it flies or stays; 0: the effect's own length
    double width = 284;  // of the strip as drawn
    double turn = 0;     // of a mark, in degrees clockwise
    bool removed = false;
    const Card* bearer = nullptr;  // the figure with which a script's effect goes along
};
