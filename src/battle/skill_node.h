// What is seen of a skill: itself on its way or in its place, and the marks, bullets and beams that belong to it.
#pragma once

#include "battle/world.h"
#include "engine/figure.h"

class SkillNode : public Node {
public:
    explicit SkillNode(std::shared_ptr<const Skill> skill);
    // `screen` is the part of the field that can be seen: some skills stand in its middle or its corner, wherever that is.
    void show(double part, Rect screen);
    bool isOver() const { return skill->state == StateDestory || skill->hit().cast != cast; }

private:
    struct PropNode {
        std::shared_ptr<Figure> figure;
        double age = 0;
    };
    void showProp(const Prop& prop, PropNode& node);
    void tick(double seconds) override;
    void turn(Node& node, double degrees) const;

    std::shared_ptr<const Skill> skill;
    const uint32_t cast;
    std::shared_ptr<Figure> figure;
    std::vector<PropNode> props;
    double distance = 0;  // of a homing one when it left
};
