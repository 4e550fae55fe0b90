// Draws the three kinds of figures, and changes the parts of a skeleton.
#include "battle/view/card_model.h"

#include "engine/pictures.h"
#include "host/log.h"

namespace {

constexpr int FRIEND_SHEETS = 12;
constexpr Vec2 FRAME_FEET{160. / 300, 8. / 230};  // position of the feet in the pictures of soldiers.xml

// For each part of a skeleton, the point of its picture that is attached to the skeleton, from the upper left corner.
struct Skin {
    std::string_view picture;
    int OffsetX, OffsetY;
};
// clang-format off
constexpr Skin SkinData[] = {
    {"boy_Head.png",    22, 62},
    {"boy_Pifeng1.png", 40,  2},
    {"boy_L_arm2.png",   4,  1},
    {"boy_R_leg1.png",  22,  3},
    {"boy_Wuqi2.png",   24, 24},
};
// clang-format on

}  // namespace

std::string soldierSheet(const std::string& model, bool friendly) {
    const size_t zero = model.find('0');
    if (zero == model.npos) return model;
    const int index = std::atoi(model.c_str() + zero + 1) + (friendly ? FRIEND_SHEETS : 0);
    return model.substr(0, zero) + (index < 10 ? "00" : "0") + std::to_string(index);
}

ModelNode::ModelNode(const std::string& model, const std::string& standIn) {
    if (model.ends_with(".json")) initSpine(model, standIn);
    else if (model.ends_with(".xml")) initCCBI(model);
    else if (!model.empty()) initFrame(model);
}

void ModelNode::initSpine(const std::string& model, const std::string& standIn) {
    if (!figureData(model)) logwarn("no prefix:%s", model.substr(0, model.rfind('.')).c_str());
    skeleton = add(make<Figure>(model, standIn));
}

void ModelNode::initCCBI(const std::string& model) { timelines = add(loadLayout(model.substr(0, model.rfind('.')))); }

void ModelNode::initFrame(const std::string& name) {
    sheet = name;
    frames = add(make<FrameAnimation>(sheet + "-Standby_"));
    frames->anchor = FRAME_FEET;
}

void ModelNode::play(const std::string& animation, bool loop) {
    if (skeleton) skeleton->play(animation, loop);
    if (timelines && timelines->has(animation))
        timelines->play(animation, [this, animation, loop] {
            if (loop) play(animation, true);
        });
    // Animations made of frames always loop.
    if (const std::string prefix = sheet + "-" + animation + "_"; frames && pictureExists(prefix + "01.png"))
        frames->play(prefix);
}

void ModelNode::dressUp(const std::string& slot, const std::string& picture) {
    if (!skeleton || !skeleton->data->hasSlot(slot)) return logwarn("dressUp: no slot %s", slot.c_str());
    auto carrier = skeleton->slotNode(slot);
    carrier->removeChildren();
    auto skin = std::ranges::find(SkinData, picture, &Skin::picture);
    if (skin == std::end(SkinData)) return logwarn("dressUp: no offsets for %s", picture.c_str());
    auto sprite = carrier->add(make<Sprite>(picture));
    sprite->anchor = {skin->OffsetX / sprite->size.w, 1 - skin->OffsetY / sprite->size.h};
}
