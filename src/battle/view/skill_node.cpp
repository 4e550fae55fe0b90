#include "battle/view/skill_node.h"

#include "engine/action.h"

namespace {

constexpr double SkillMaxZOrder = 54321;
constexpr double BODY = 40;       // height at which projectiles hit a figure
constexpr double AHEAD = 34;      // distance between a charging fighter and the effect, so that the fighter can be seen
constexpr double UNDERFOOT = 40;  // an area effect is drawn below fighters who stand up to this far behind it
constexpr double WHOLE_VIEW = 2.2;   // size of effects that are shown in the middle of the view
constexpr double BELOW_MIDDLE = 60;  // distance from the middle of the view to the ground of effects shown there
constexpr double FADES_FOR = 0.2;
constexpr double BEAM_SECONDS = 0.6;  // how long a beam is shown; its caster may be unable to move for longer

bool isDrawnAbove(SkillMode mode) {
    return mode == SkillModeFull || mode == SkillModeGroundLink || mode == SkillModeCollisionXSkill ||
           mode == SkillModeTargetCenter;
}

// True for skills that keep the height at which they were started.
bool staysLevel(SkillMode mode) {
    return mode == SkillModeCollisionCard || mode == SkillModeCollisionXSkill || mode == SkillModeMulAttacks;
}

}  // namespace

SkillNode::SkillNode(std::shared_ptr<const Skill> shown) : skill(std::move(shown)), cast(skill->hit().cast) {
    const SkillKind& kind = *skill->kind;
    if (!kind.Model || !kind.ReleaseEffectB) return;
    figure = add(make<ModelNode>(kind.Model.text(), "FxInk"));
    figure->play(kind.ReleaseEffectB.text(), true);
    Figure* skeleton = figure->skeleton.get();
    if (!skeleton) return;
    const auto animation = skeleton->data->animation(kind.ReleaseEffectB.text());
    standsOnGround = animation && !animation->loop;
    if (kind.mode == SkillModeSustainedEffect && kind.ReleaseEffectD) {
        skeleton->play(kind.ReleaseEffectB.text());
        skeleton->queue(kind.ReleaseEffectD.text(), true);
    }
}

void SkillNode::fadeAway() {
    if (figure && !standsOnGround) figure->remove();  // a projectile disappears when it has hit
    run(sequence({fadeTo(FADES_FOR, 0), removeSelf()}));
}

// Returns where a skill is drawn. The rules keep it at the height at which it was started, but on the screen it moves
// to the target's body.
Vec2 SkillNode::seenPlace(double part) {
    Vec2 at = placeBetween(skill->before, skill->place(), part) - Vec2{0, skill->posZ};
    if (standsOnGround) return at;
    const SkillKind& kind = *skill->kind;
    double end = BODY;
    if (skill->targetRole) {
        const double left = (skill->targetRole->hitPoint() - skill->place()).length();
        distance = std::max(distance, left);
        flown = distance > 0 ? 1 - left / distance : 1;
    } else if (!staysLevel(kind.mode) && skill->moveDura > 0) {
        flown = std::max(flown, std::min(skill->moveTime / skill->moveDura, 1.));
    }
    // In the rules, homing skills and arrows end below the target's feet.
    if (skill->targetRole || kind.isArrow()) end -= skill->targetRoleFixY;
    if (kind.mode == SkillModeCollisionCard) at.x += std::copysign(AHEAD, skill->speedX);
    return at + Vec2{0, std::lerp(std::min(skill->posZ, HIGHEST_LAUNCH), end, flown)};
}

// Returns the distance between a skill's positions in the rules and on the screen. Projectiles start and end where
// their caster and target are drawn.
Vec2 SkillNode::seenShift(const Staging& staging, bool travels) const {
    const Vec2 end = skill->targetRole ? staging.shift(*skill->targetRole)
                                       : staging.shiftNear(skill->place() - Vec2{0, skill->posZ});
    if (!travels || standsOnGround) return end;
    return staging.shift(*skill->owner) * (1 - flown) + end * flown;
}

// Turns a picture into the direction of its movement. Pictures look to the right. To the left they are mirrored, so
// that they aren't upside down.
void SkillNode::turn(Node& node, double degrees) const {
    const double size = (standsInRanks(*skill->owner) ? 0.25 : 0.5) * skill->world->WorldScale;
    const bool left = std::abs(degrees) > 90 || (degrees == 0 && skill->owner->group != CardGroupFriend);
    node.scale = {left ? -size : size, size};
    node.rotation = std::abs(degrees) > 90 ? degrees - 180 : degrees;
}

void SkillNode::show(double part, Rect screen, const Staging& staging) {
    const bool travels = skill->kind->row->SpeedB != 0 || skill->kind->row->EffectTimeB != 0;
    const int place = travels ? 0 : skill->kind->row->PositionB;
    if (place == SkillPositionBSC)
        position = screen.centre() - Vec2{WORLD_WIDTH / 2, WORLD_HEIGHT / 2 + (standsOnGround ? BELOW_MIDDLE : 0)};
    else if (place == SkillPositionBSO) position = {screen.x, screen.y};
    const bool placedOnScreen = place == SkillPositionBSC || place == SkillPositionBSO;
    const Vec2 shift = placedOnScreen ? Vec2{} : seenShift(staging, travels);
    const SkillMode mode = skill->kind->mode;
    z = int(isDrawnAbove(mode)
                ? SkillMaxZOrder
                : MaxZorder - skill->posY - shift.y + (mode == SkillModeSustainedEffect ? -UNDERFOOT : 1));
    // Beams and projectiles are drawn above all fighters.
    if (!props.empty() && mode != SkillModeFixTrack) z = int(SkillMaxZOrder);
    if (figure) {
        figure->visible = skill->shown;
        figure->position = seenPlace(part) + shift;
        turn(*figure, standsOnGround ? 0 : rotateVector(skill->heading));
        if (place == SkillPositionBSC) figure->scale = figure->scale * WHOLE_VIEW;
    }
    while (props.size() < skill->props.size()) props.emplace_back();
    for (size_t i = 0; i < skill->props.size(); ++i) showProp(skill->props[i], staging, props[i]);
}

void SkillNode::showProp(Prop prop, const Staging& staging, PropNode& node) {
    if (!node.figure) {
        node.figure = add(make<Figure>(prop.model.text(), "FxInk"));
        node.figure->play(prop.effect.text(), prop.seconds > 0 || prop.kind != Prop::Mark);
    }
    Figure& shown = *node.figure;
    const auto animation = shown.data ? shown.data->animation(prop.effect.text()) : nullptr;
    double seconds = prop.seconds > 0 ? prop.seconds : animation ? animation->seconds : 0;
    if (skill->kind->mode == SkillModeContinueLink) seconds = std::min(seconds, BEAM_SECONDS);
    shown.visible = node.age <= seconds && !prop.removed;
    prop.from += staging.shiftNear(prop.from);
    prop.to += staging.shiftNear(prop.to);
    const Vec2 way = prop.to - prop.from;
    switch (prop.kind) {
        case Prop::Mark:
            shown.position = prop.from;
            turn(shown, prop.turn);
            return;
        case Prop::Bullet:
            shown.position = prop.from + way * (seconds > 0 ? std::min(node.age / seconds, 1.) : 1);
            return turn(shown, rotateVector(way));
        case Prop::Strip:
            shown.position = prop.from + way * 0.5;
            shown.rotation = rotateVector(way);
            shown.scale = {way.length() / prop.width, 0.5 * skill->world->WorldScale};
            return;
    }
}

void SkillNode::tick(double seconds) {
    for (auto& prop : props) prop.age += seconds;
}
