// The upper part of the main screen: the player's portrait and currencies, and the line of news.
#include "home/main_scene.h"

#include "battle/rules/world.h"
#include "battle/view/ensign_button.h"
#include "engine/action.h"
#include "heroes/card_mgr.h"
#include "profile/basic_info.h"
#include "profile/player_base.h"
#include "runtime/chance.h"
#include "runtime/text.h"
#include "runtime/texts.h"
#include "social/moving_chat.h"
#include "ui/display.h"
#include "ui/window_stack.h"

void refreshMainSceneTopBar() {
    if (!SMGui01_Table->gameLayer) return;
    const BasicRecord& player = GetBasicInfo().unit;
    auto money = SMGui01_Table->gameLayer->child("money");
    money->child<Button>("gold")->setText(currencyText(player.Gold));
    money->child<Button>("coins")->setText(currencyText(player.Money));
    money->child<Button>("cup")->setText(currencyText(player.Cup));
    SMGui01_refreshHeadInfo();
}

void Gui01RefreshLevel() {
    // clang-format off
    static constexpr struct { const char *own, *other; } EMBLEMS[] = {
        {"SMCommon03_08.png", "SMCommon03_09.png"},
        {"SMCommon03_10.png", "SMCommon03_11.png"},
        {"SMCommon03_12.png", "SMCommon03_13.png"},
    };
    // clang-format on
    if (!SMGui01_Table->gameLayer) return;
    auto head = SMGui01_Table->gameLayer->child("head");
    for (int country = 1; auto& emblem : EMBLEMS) {
        const bool own = country == GetBasicInfo().unit.Country;
        head->child<Sprite>("country" + std::to_string(country++))->show(own ? emblem.own : emblem.other);
    }
    head->child<Label>("level")->set("等级 " + std::to_string(GetRoleLV()));
}

void SMGui01_refreshHeadInfo() {
    if (!SMGui01_Table->gameLayer) return;
    Gui01RefreshLevel();
    auto head = SMGui01_Table->gameLayer->child("head");
    head->child<Label>("name")->set(GetPlayerBase().GetPlayerName());
    head->child<Label>("strength")->set("战力 " + getCommaNumberString(GetAllCardsFightStrenthDirect(ArmyType_Normal)));
    SetAvatar(*head->child<Sprite>("face"));
}

void refreshMainSceneNodes(bool visible) {
    if (!SMGui01_Table->gameLayer) return;
    for (const char* group : {"head", "money", "stage", "guide", "speed", "rolling"})
        SMGui01_Table->gameLayer->child(group)->visible = visible;
    SMGui01_Table->gameLayer->child("duel")->visible = !visible;
}

// ---- The dragon soul, which helps the army in fights

void showMainSceneEnsign(bool visible) {
    if (SMGui01_Table->gameLayer) SMGui01_Table->gameLayer->child("ensign")->visible = visible;
}

void refreshEnsignPanel() { refreshEnsignButton(*SMGui01_Table->gameLayer->child<Layout>("ensign"), *gWorldData); }

// ---- Idle gold and items that the fight brings

// Returns the open tab if it shows the player's idle gold; null otherwise.
static NodePtr tabWithPurse() {
    const NodePtr heroes = openedTab(TAB_HEROES);
    return heroes ? heroes : openedTab(TAB_HANGUP);
}

std::optional<Vec2> getTempIconSpritePoint() {
    const NodePtr tab = tabWithPurse();
    return tab ? std::optional(tab->child("coin")->boundsInScene().centre()) : std::nullopt;
}

// Shows a gain of idle gold as a number that rises beside the balance. This happens with each defeated enemy, so labels
// that have faded out are reused.
void SMGui01DropIconAnimation(const std::string& amount) {
    const NodePtr tab = tabWithPurse();
    if (!tab || !SMGui01_Table->gameLayer) return;
    const auto total = tab->child<Label>("total");
    const Vec2 end{std::min(total->measure().w, total->box.w) + 3, total->size.h / 2};
    auto pool = SMGui01_Table->gameLayer->child("gains");
    auto idle = std::ranges::find(pool->children(), false, [](auto& text) { return text->visible; });
    auto text =
        idle == pool->children().end() ? pool->add(loadLayout("SMGui01.15")) : std::static_pointer_cast<Layout>(*idle);
    text->visible = true;
    text->position = pool->toLocal(total->toScene().apply(end));
    text->child<Label>("amount")->set(amount);
    text->play("Timeline1", [text = text.get()] { text->visible = false; });
}

void SMGui01DropItemIconAnimation(const Value& rewards) {
    if (!SMGui01_Table->gameLayer || rewards.empty() || isCovered(*SMGui01_Table->gameLayer)) return;
    const Value& first = at(rewards, 1);
    auto tip = showCommonRewardTips(SMGui01_Table->gameLayer.lock(), integer(at(first, 1)), integer(at(first, 2)));
    if (tip) tip->position = {160, 320};
}

// ---- The line of news

namespace {

struct News {
    const char* icon;
    std::vector<TextSegment> words;
};

News takeNextNews() {
    if (auto& notices = MovingChatTable->notices; !notices.empty()) {
        News news{"SMCommon02_15.png"};
        for (auto& run : notices.front()) news.words.push_back({run.text, run.colour});
        notices.pop_front();
        return news;
    }
    if (auto& chat = MovingChatTable->chat; !chat.empty()) {
        const News news{"SMCommon02_14.png", {{"[" + chat.front().name + "]" + chat.front().msg, {255, 206, 36}}}};
        chat.pop_front();
        return news;
    }
    const auto& hints = textLines("hints", 2);
    const std::string hint = hints.empty() ? "" : hints[size_t(anyOf(0, int64_t(hints.size()) - 1))];
    return {"SMCommon02_16.png", {{hint, {205, 243, 255}}}};
}

}  // namespace

// Shows the next line of news. It slides in from the right, rests, and leaves to the left. That way the end of a long
// line can be read.
void rollNextLine() {
    const News news = takeNextNews();
    if (!SMGui01_Table->gameLayer) return;
    auto strip = SMGui01_Table->gameLayer->child("rolling");
    const double width = strip->size.w, middle = strip->size.h / 2;
    strip->removeChildren();
    auto line = strip->add(make<Node>());
    line->add(at(make<Sprite>(news.icon), {11, middle}))->fit({11, 11});
    CeratAdvancedString(news.words, {.fontSize = 9.5, .lineWidth = 50, .start = {23, middle}, .firstTag = 101},
                        line.get());
    line->position.x = width;
    auto comeIn =
        during(2, [width](Node& node, double part) { node.position.x = part < 1 ? width * std::exp2(-10 * part) : 0; });
    line->run(sequence({comeIn, delay(3), moveTo(5, {-width, 0})}));
}
