// Draws a skill: its figure, and the marks, projectiles and beams that belong to it.
#pragma once

#include "battle/rules/world.h"
#include "battle/view/card_model.h"
#include "battle/view/staging.h"

class SkillNode : public Node {
public:
    explicit SkillNode(std::shared_ptr<const Skill> skill);
    // Updates the skill. `screen` is the visible part of the field, because some skills are shown in its middle or
    // corner.
    void show(double part, Rect screen, const Staging& staging);
    bool isOver() const { return skill->state == StateDestory || skill->hit().cast != cast; }
    void fadeAway();  // removes the skill after its end

private:
    struct PropNode {
        std::shared_ptr<Figure> figure;
        double age = 0;
    };
    void showProp(Prop prop, const Staging& staging, PropNode& node);
    Vec2 seenPlace(double part);
    Vec2 seenShift(const Staging& staging, bool travels) const;
    void tick(double seconds) override;
    void turn(Node& node, double degrees) const;

    std::shared_ptr<const Skill> skill;
    const uint32_t cast;
    std::shared_ptr<ModelNode> figure;
    bool standsOnGround = false;  // true for effects on the ground, false for projectiles
    std::vector<PropNode> props;
    double distance = 0;  // distance to the target when a homing projectile was started
    double flown = 0;     // the part of the way to the target that is done, from 0 to 1
};
