// Reads from a fighter's skeleton animations how long they last and when their hits land.
#include "battle/rules/body.h"

#include "engine/figure.h"

namespace {

// The order must match `BodySlot`, whose values index this list.
const std::string SLOT_NAMES[SLOTS] = {"Point", "Point2", "Point3", "Point4", "Point5", "CenterPoint", "Collision"};

CardCall callNamed(const std::string& text) {
    if (text == "HitMove") return CardCall::HitMove;
    if (text == "longzhanhit") return CardCall::longzhanhit;
    return CardCall::None;
}

Motion readMotion(const FigureData& data, const std::string& name) {
    Motion motion;
    auto animation = data.animation(name);
    if (!animation) return motion;
    motion.seconds = animation->seconds;
    for (int i = 1; i <= MAX_TICKS; ++i) {
        // The first event has no number in its name. A missing event keeps -1, and later ones are
        // still read.
        auto event = data.event(name, i == 1 ? "Point" : "Point" + std::to_string(i));
        if (!event) continue;
        motion.point[i] = event->at;
        motion.call[i] = callNamed(event->text);
    }
    return motion;
}

}  // namespace

Body::Body(const FigureData* data) : data(data) {
    // Without a skeleton all slots stay false, which keeps `slot` from using the null `data`.
    for (int i = 0; data && i < SLOTS; ++i) slots[i] = data->hasSlot(SLOT_NAMES[i]);
}

const Motion& Body::motion(NameId animation) const {
    // Growing the list moves only the pointers, so references returned earlier stay valid.
    if (animation.index() >= motions.size()) motions.resize(animation.index() + 1);
    auto& known = motions[animation.index()];
    // An animation that the skeleton lacks is stored too, with -1 seconds, so it isn't looked up
    // again.
    if (!known) known = std::make_unique<Motion>(data ? readMotion(*data, animation.text()) : Motion());
    return *known;
}

Vec2 Body::slot(BodySlot slot, NameId animation, double seconds) const {
    return hasSlot(slot) ? data->slot(SLOT_NAMES[size_t(slot)], animation.text(), seconds) : Vec2{};
}
