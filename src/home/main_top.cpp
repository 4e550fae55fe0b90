// The upper part of the main screen: who the player is, what he has, and the line of news.
#include "home/main_scene.h"

#include "engine/action.h"
#include "heroes/card_mgr.h"
#include "net/notices.h"
#include "net/player_base.h"
#include "profile/basic_info.h"
#include "runtime/chance.h"
#include "runtime/text.h"
#include "runtime/texts.h"
#include "ui/display.h"

void refreshMainSceneTopBar() {
    if (!SMGui01_Table->gameLayer) return;
    const BasicRecord& player = GetBasicInfo().unit;
    Node& screen = *SMGui01_Table->gameLayer;
    screen.child<Button>("gold")->setText(currencyText(player.Gold));
    screen.child<Button>("coins")->setText(currencyText(player.Money));
    screen.child<Button>("cup")->setText(currencyText(player.Cup));
    SMGui01_refreshHeadInfo();
}

void SMGui01_refreshHeadInfo() {
    if (!SMGui01_Table->gameLayer) return;
    const BasicRecord& player = GetBasicInfo().unit;
    Node& screen = *SMGui01_Table->gameLayer;
    screen.child<Sprite>("face")->show(systemAvatar(GetPlayerBase().GetFaceImage()));
    screen.child<Label>("name")->set(GetPlayerBase().GetPlayerName());
    screen.child<Label>("level")->set("等级 " + std::to_string(player.RoleLV));
    screen.child<Label>("strength")->set("战力 " + getCommaNumberString(GetAllCardsFightStrenthDirect(ArmyType_Normal)));
    for (int country = 1; country <= 3; ++country) {
        char picture[32];
        std::snprintf(picture, sizeof picture, "SMCommon03_%02d.png", 6 + 2 * country + (country != player.Country));
        screen.child<Sprite>("country" + std::to_string(country))->show(picture);
    }
}
void refreshMainSceneFaceImage() { SMGui01_refreshHeadInfo(); }

void refreshMainSceneNodes(bool visible) {
    for (const char* group : {"head", "money", "stage", "speed", "rolling"})
        SMGui01_Table->gameLayer->child(group)->visible = visible;
}
void showMainSceneEnsign(bool visible) { SMGui01_Table->gameLayer->child("ensign")->visible = visible; }

// ---- Gains of the fight

std::optional<Vec2> getTempIconSpritePoint() {
    for (int tab : {TAB_HEROES, TAB_HANGUP})
        if (auto layer = openedTab(tab)) return layer->child("coin")->boundsInScene().centre();
    return {};
}

void SMGui01DropIconAnimation(const std::string& amount) {
    auto purse = getTempIconSpritePoint();
    if (!purse || !SMGui01_Table->gameLayer) return;
    auto words = SMGui01_Table->gameLayer->add(make<Label>(amount, 11, colourOf("sun")));
    words->edge = colourOf("ink");
    words->edgeWidth = 1;
    words->position = SMGui01_Table->gameLayer->toLocal(*purse) + Vec2{9, 6};
    words->run(sequence({together({ease(Ease::Out, moveBy(.8, {0, 15})), sequence({delay(.5), fadeTo(.3, 0)})}), removeSelf()}));
}

void SMGui01DropItemIconAnimation(const Value& rewards) {
    if (!SMGui01_Table->gameLayer || rewards.empty()) return;
    const Value& first = at(rewards, 1);
    if (auto tip = showCommonRewardTips(SMGui01_Table->gameLayer.lock(), integer(at(first, 1)), integer(at(first, 2)))) tip->position = {160, 320};
}

// ---- The line of news

static std::string marked(const std::string& text, Colour colour) {
    char mark[16];
    std::snprintf(mark, sizeof mark, "[#%02x%02x%02x]", colour.r, colour.g, colour.b);
    return mark + text + "[/]";
}

void rollNextLine() {
    if (!SMGui01_Table->gameLayer) return;
    std::string picture = "SMCommon02_16.png", words;
    if (!serverNotices.empty()) {
        picture = "SMCommon02_15.png";
        for (auto& run : serverNotices.front()) words += marked(run.text, run.colour);
        serverNotices.pop_front();
    } else {
        auto& hints = textLines("hints", 2);
        if (!hints.empty()) words = marked(hints[size_t(anyOf(0, int64_t(hints.size()) - 1))], {205, 243, 255});
    }
    auto clip = SMGui01_Table->gameLayer->child("rolling");
    clip->removeChildren();
    auto line = clip->add(make<Node>());
    line->add(at(make<Sprite>(picture), {9, 7}))->fit({11, 11});
    auto label = make<Label>("", 9.5);
    label->rich = true;
    label->align = Align::Left;
    label->box = {clip->size.w - 22, 0};
    label->set(words);
    line->add(at(label, {19, 7}, {0, .5}));
    line->position.x = clip->size.w;
    line->run(sequence({ease(Ease::Out, moveTo(2, {0, 0})), delay(3), ease(Ease::In, moveTo(5, {-clip->size.w, 0}))}));
}
