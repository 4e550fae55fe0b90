#include "dialogs/teasers.h"

#include "engine/label.h"
#include "engine/layout.h"
#include "profile/cooldown.h"
#include "profile/player_base.h"
#include "quests/seven_sign.h"
#include "quests/sign_rewards.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"
#include "runtime/user_default.h"
#include "shop/activities/activity_rewards.h"
#include "social/marquee.h"
#include "ui/display.h"
#include "ui/window_stack.h"

namespace {
struct {
    Ref<Node> gamelayer1, gamelayer2;
} gui0119Table;

// Returns the name of a reward's hero, or else of its first item.
std::string bestOf(const RewardTier& tier) {
    for (const Reward& reward : tier.rewards)
        if (reward.kind == CARD) return Repository.Card[reward.id]->Name;
    for (const Reward& reward : tier.rewards)
        if (auto thing = lookOf(reward.id)) return thing->name;
    return "大奖";
}

std::string signInText() {
    const auto days = GetSevenSignInfo().days;
    std::string text;
    if (days[0] == SIGN_TAKEN && days[1] == SIGN_OPEN) text = "明日登录可领" + bestOf(SevenSignData[2]);
    if (days[1] == SIGN_TAKEN && days[6] == SIGN_OPEN) text = "七日登录可领" + bestOf(SevenSignData[7]);
    return text;
}

// Returns the text about a new player's tasks. They last for the first seven game days; on the eighth day their gift
// can still be claimed.
std::string taskText() {
    const int64_t joined = GetPlayerBase().unit.registTime, now = gameTime();
    if (now < GetTimeTran(8, joined)) return "完成任务领" + bestOf(SuperActivityFinal[1]);
    const bool taken = GetCooldownMgr().GetCoolDownInfoByID(COOL_SUPER_ACTIVITY_GIFT);
    return now < GetTimeTran(9, joined) && !taken ? "活动结束快来领" + bestOf(SuperActivityFinal[1]) : "";
}

bool show(Ref<Node>& slot, int number, const std::string& text, const NodePtr& parent, std::optional<Vec2> place) {
    slot->remove();
    if (text.empty()) return false;
    auto bubble = loadLayout("QVGui01.19");
    bubble->child<Label>("text")->set(text);
    bubble->position = place.value_or(Vec2{0, 20});
    slot = parent->add(bubble);
    // Hides the speech bubble while the town's line of news is shown, which uses the same place.
    bubble->every(.1, [bubble = bubble.get()] { bubble->visible = !gui0120Table.gamelayer; });
    const std::string count = "gui0119Tips" + std::to_string(number) + "Count";
    LuaUserDefault.setIntegerForKey(count, LuaUserDefault.getIntegerForKey(count) + 1);
    LuaUserDefault.setIntegerForKey("lastShowGui0119Tips", number);
    LuaUserDefault.flush();
    return true;
}
}  // namespace

bool showGui0119Tips1(const NodePtr& parent, std::optional<Vec2> place) {
    return show(gui0119Table.gamelayer1, 1, signInText(), parent, place);
}
bool showGui0119Tips2(const NodePtr& parent, std::optional<Vec2> place) {
    return show(gui0119Table.gamelayer2, 2, taskText(), parent, place);
}

void removeTeasers() {
    gui0119Table.gamelayer1->remove();
    gui0119Table.gamelayer2->remove();
}

// Removes the bubbles as soon as a window opens over the town.
void loadTeasers() {
    mGuiMgr.onChange.push_back([] {
        if (mGuiMgr.size() > 1) removeTeasers();
    });
}
