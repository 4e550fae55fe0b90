#include "dialogs/offline_reward.h"

#include "battle/view/round_label.h"
#include "engine/director.h"
#include "engine/handlers.h"
#include "engine/widgets.h"
#include "home/main_scene.h"
#include "items/equipment/equipment_screen.h"
#include "items/equipment/item_group_mgr.h"
#include "items/equipment/item_mgr.h"
#include "modes/campaign/guard_boss_dialog.h"
#include "profile/basic_info.h"
#include "runtime/coin.h"
#include "runtime/game_clock.h"
#include "runtime/log.h"
#include "ui/confirm.h"
#include "ui/window_stack.h"

namespace {
const char* const WHERE_GOLD_COMES_FROM =
    "a、金币获得途径：离线成长金币+"
    "离线行军金币掉落\nb、离线成长金币获得时间默认最长时间为6小时，超出时间，将不再增加金币数量\n"
    "c、购买永久至尊卡离线成长金币收益增加至12小时。";

constexpr double WARNING_HEIGHT = 14;
constexpr int FREE_STAGES = 100;  // no guard boss stops the march before

Ref<Layout> window;
std::function<void()> afterwards;

std::string timeAway(int64_t seconds) {
    const Duration away = getTimeFromSeconed(std::max<int64_t>(seconds, 0));
    char text[64];
    int length = 0;
    if (away.days > 0) length = std::snprintf(text, sizeof text, "%02d天", int(away.days));
    if (away.days > 0 || away.hours > 0)
        length += std::snprintf(text + length, sizeof text - size_t(length), "%02d小时", int(away.hours));
    std::snprintf(text + length, sizeof text - size_t(length), "%02d分%02d秒", int(away.min), int(away.sec));
    return text;
}

// Pieces that no hero wears fill the bag.
bool bagIsFull() {
    int64_t worn = 0;
    for (auto& [id, column] : GetItemGroupMgr().units)
        worn += std::ranges::count_if(column.ItemID, [](int64_t piece) { return piece != 0; });
    return int64_t(GetItemMgr().units.size()) - worn >= GetBasicInfo().unit.ItemPackageNum;
}

void close() {
    window->remove();
    if (auto call = std::exchange(afterwards, nullptr)) call();
}
}  // namespace

void showOfflineRewardTip(const NodePtr& parent, const Value& record, std::function<void()> done) {
    window->remove();
    auto layer = loadLayout("SMGui01.08");
    window = layer;
    afterwards = std::move(done);
    const int64_t stage = GetBasicInfo().unit.MaxMap % 100000;
    layer->child<Label>("away")->set(timeAway(gameTime() - integer(field(record, "lastLogoutTime"))));
    layer->child<Label>("stages")->set(std::to_string(integer(field(record, "addedMap"))) + "关(" +
                                       std::to_string(stage) + "关)");
    layer->child<Label>("coin")->set(coin::create(text(field(record, "rewardCoin"))).getcoinstring());
    layer->child<Label>("money")->set(integer(field(record, "addedMoney")));

    // The run goes no further than the next guard boss: then he has to be beaten first.
    const bool atGuard = (stage <= FREE_STAGES ? FREE_STAGES : nextGuardStage()) <= stage;
    layer->child("guard")->visible = layer->child("fight")->visible = atGuard;

    const Value& equipment = field(field(record, "rewardTab"), "equip");
    const bool full = !equipment.empty() && bagIsFull();
    layer->child<Label>("equipment")->set(int64_t(equipment.size()));
    layer->child("full")->visible = layer->child("breakUp")->visible = full;
    // Room for the warnings only where they stand.
    if (!atGuard) stretchWindow(*layer->child("body"), layer->child("guard")->position.y, -WARNING_HEIGHT);
    if (!full) stretchWindow(*layer->child("body"), layer->child("full")->position.y, -WARNING_HEIGHT);
    layer->blockTouches();
    layer->play("Timeline1");
    (parent ? parent : director().scene())->add(layer, WINDOWS);
}

void loadOfflineReward() {
    bindHandler("SMGui0108_01", [](Node&) { close(); });
    bindHandler("SMGui0108_02", [](Node&) {
        dlog("突破关卡");
        close();
        if (openMainTab(TAB_MARCH)) showGoFightLayer();
    });
    bindHandler("SMGui0108_03", [](Node&) {
        dlog("金币获得途径");
        showEnterTip(WHERE_GOLD_COMES_FROM);
    });
    bindHandler("SMGui0108_04", [](Node&) {
        dlog("跳转装备分解");
        close();
        if (!openMainTab(TAB_ITEMS)) return;
        SMGui08_02();
        SMGui08_03();
    });
}
