// The figure that a table names as `Model`: a skeleton ("Card001.json"), a layout with timelines ("X.xml"), or the
// frames of a soldier.
#pragma once

#include "engine/effects.h"
#include "engine/figure.h"
#include "engine/layout.h"

class ModelNode : public Node {
public:
    // Creates a figure; "" creates none. `standIn` is the skeleton that is used if the model is missing.
    ModelNode(const std::string& model, const std::string& standIn);

    void play(const std::string& animation, bool loop);  // plays an animation; a missing one changes nothing
    // Replaces the picture of a part of the skeleton: dressUp("Skins_Head", "boy_Head.png").
    void dressUp(const std::string& slot, const std::string& picture);

    std::shared_ptr<Figure> skeleton;  // the figure's skeleton; null for figures that have none

private:
    void initSpine(const std::string& model, const std::string& standIn);
    void initCCBI(const std::string& model);
    void initFrame(const std::string& sheet);

    std::shared_ptr<Layout> timelines;
    std::shared_ptr<FrameAnimation> frames;
    std::string sheet;
};

// Returns the name of a soldier's pictures: "Soldier02" becomes "Soldier014" for the player and "Soldier002" for the
// enemy.
std::string soldierSheet(const std::string& model, bool friendly);
