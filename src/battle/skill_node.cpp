#include "battle/skill_node.h"

namespace {

constexpr double MaxZorder = 568, SkillMaxZOrder = 54321;
constexpr double BODY = 30;  // from the point that homing skills aim at, near the feet, to the middle of the body

bool isDrawnAbove(SkillMode mode) {
    return mode == SkillModeFull || mode == SkillModeGroundLink || mode == SkillModeCollisionXSkill;
}

}  // namespace

SkillNode::SkillNode(std::shared_ptr<const Skill> shown) : skill(std::move(shown)), cast(skill->hit().cast) {
    const SkillKind& kind = *skill->kind;
    if (!kind.Model || !kind.ReleaseEffectB) return;
    figure = add(make<Figure>(kind.Model.text(), "FxInk"));
    figure->play(kind.ReleaseEffectB.text(), true);
    if (kind.mode == SkillModeSustainedEffect && kind.ReleaseEffectD) {
        figure->play(kind.ReleaseEffectB.text());
        figure->queue(kind.ReleaseEffectD.text(), true);
    }
}

// Pictures face right. What flies to the left is mirrored, so that nothing stands on its head.
void SkillNode::turn(Node& node, double degrees) const {
    const double size = 0.5 * skill->world->WorldScale;
    const bool left = std::abs(degrees) > 90 || (degrees == 0 && skill->owner->group != CardGroupFriend);
    node.scale = {left ? -size : size, size};
    node.rotation = std::abs(degrees) > 90 ? degrees - 180 : degrees;
}

void SkillNode::show(double part, Rect screen) {
    const bool travels = skill->kind->row->SpeedB != 0 || skill->kind->row->EffectTimeB != 0;
    if (const int place = travels ? 0 : skill->kind->row->PositionB; place == SkillPositionBSC)
        position = screen.centre() - Vec2{WORLD_WIDTH / 2, WORLD_HEIGHT / 2};
    else if (place == SkillPositionBSO)
        position = {screen.x, screen.y};
    z = isDrawnAbove(skill->kind->mode) ? int(SkillMaxZOrder) : int(MaxZorder - skill->posY + 1);
    if (figure) {
        figure->visible = skill->shown;
        figure->position = placeBetween(skill->before, skill->place(), part);
        turn(*figure, skill->turn);
        if (skill->state == StateFollow && skill->targetRole) {
            const double left = (skill->targetRole->hitPoint() - skill->place()).length();
            distance = std::max(distance, left);
            if (distance > 0) figure->position.y += BODY * (1 - left / distance);
        }
    }
    while (props.size() < skill->props.size()) props.emplace_back();
    for (size_t i = 0; i < skill->props.size(); ++i) showProp(skill->props[i], props[i]);
}

void SkillNode::showProp(const Prop& prop, PropNode& node) {
    if (!node.figure) {
        node.figure = add(make<Figure>(prop.model.text(), "FxInk"));
        node.figure->play(prop.effect.text(), prop.seconds > 0 || prop.kind != Prop::Mark);
    }
    Figure& shown = *node.figure;
    const auto animation = shown.data ? shown.data->animation(prop.effect.text()) : nullptr;
    const double seconds = prop.seconds > 0 ? prop.seconds : animation ? animation->seconds : 0;
    shown.visible = node.age <= seconds && !prop.removed;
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
