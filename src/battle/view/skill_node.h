// What is seen of a skill: itself on its way or in its place, and the marks, bullets and beams that belong to it.
#pragma once

#include "battle/rules/world.h"
#include "battle/view/card_model.h"
#include "battle/view/staging.h"

class SkillNode : public Node {
public:
    explicit SkillNode(std::shared_ptr<const Skill> skill);
    // `screen` is the part of the field that can be seen: some skills stand in its middle or its corner, wherever that
    // is.
    void show(double part, Rect screen, const Staging& staging);
    bool isOver() const { return skill->state == StateDestory || skill->hit().cast != cast; }
    void fadeAway();  // once it is over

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
    bool standsOnGround = false;  // a pillar or a quake, not something that flies
    std::vector<PropNode> props;
    double distance = 0;  // of a homing one when it left
    double flown = 0;     // part of the way to its target
};
