// What a table's `Model` shows: a skeleton ("Card001.json"), a layout with timelines ("X.xml"), or a soldier's frames.
#pragma once

#include "engine/effects.h"
#include "engine/figure.h"
#include "engine/layout.h"

class ModelNode : public Node {
public:
    // "" shows nothing. `standIn` is the skeleton that takes the place of a missing one.
    ModelNode(const std::string& model, const std::string& standIn);

    void play(const std::string& animation, bool loop);  // one that it lacks leaves the current one
    // Hangs a picture on a skeleton's slot in place of the last one: dressUp("Skins_Head", "boy_Head.png").
    void dressUp(const std::string& slot, const std::string& picture);

    std::shared_ptr<Figure> skeleton;  // none for the other kinds

private:
    void initSpine(const std::string& model, const std::string& standIn);
    void initCCBI(const std::string& model);
    void initFrame(const std::string& sheet);

    std::shared_ptr<Layout> timelines;
    std::shared_ptr<FrameAnimation> frames;
    std::string sheet;
};

// The sheet of a soldier's model: "Soldier02" is "Soldier014" for the player and "Soldier002" for the enemy.
std::string soldierSheet(const std::string& model, bool friendly);
