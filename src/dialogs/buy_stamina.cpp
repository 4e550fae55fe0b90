// The dialogs for stamina, with the potions of the bag, and for skill points.
#include "dialogs/purchases.h"
#include "dialogs/top_bar.h"
#include "engine/director.h"
#include "engine/handlers.h"
#include "engine/widgets.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/vip_tables.h"
#include "runtime/repository.h"
#include "shop/prices.h"
#include "shop/vip_screen.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/red_points.h"
#include "ui/replies.h"
#include "ui/toast.h"
#include "ui/window_stack.h"

void ShowBuyGoldTip() { gui51Init(); }

namespace {
const std::string SPENT = "主公，今日购买次数已经全部用完";

struct Figures {
    int64_t maxCount = 0, count = 0;
    int64_t left() const { return std::max<int64_t>(maxCount - count, 0); }
    int64_t next() const { return std::min(count + 1, maxCount); }  // which purchase the price is for
};

int64_t boughtToday(int64_t event) {
    auto* today = GetCooldownMgr().GetCoolDownInfoByID(event);
    return today ? today->Flag[0] : 0;
}

// ---- Stamina

struct {
    Ref<Layout> gamelayer;
} gui0202Table;

Figures staminaFigures() { return {GetBuyStaminaMaxCount(GetBasicInfo().unit), boughtToday(COOL_BUY_STAMINA)}; }

void refreshStamina() {
    const Figures figures = staminaFigures();
    auto& window = *gui0202Table.gamelayer;
    window.child<Label>("left")->set(std::to_string(figures.left()) + "/" + std::to_string(figures.maxCount));
    window.child<Label>("cost")->set(staminaPrice(figures.next()));
    window.child<Label>("get")->set(BUY_STAMINA_GET);
    window.child("half")->visible = figures.count == 0;
    window.child<Label>("stamina")->set(staminaText());
    window.child<TableView>("bottles")->reload();
}

void fillBottle(Node& row, int number) {
    const int id = StaminaBottleIDTable[size_t(number - 1)];
    auto goods = Repository.Goods[id];
    const int64_t count = heldCount(id);
    row.child<Plate>("icon")->show(GetSF(goods->Icon), goods->Quality);
    row.child<Label>("name")->set(goods->Name);
    row.child<Label>("count")->set("X" + std::to_string(count));
    row.child<Label>("note")->set("使用后恢复" + std::to_string(goods->Value) + "点体力");
    auto use = row.child<Button>("use");
    use->tag = number;
    use->enabled = count > 0;
}

void QVMenu0202_01() { gui0202Table.gamelayer->remove(); }

void buyStamina() {
    const Figures figures = staminaFigures();
    if (figures.left() == 0) return showSpentLimit(SPENT);
    const int64_t cost = staminaPrice(figures.next());
    if (checkGold(cost)) GetBasicInfo().BuyStaminaWithGold(BUY_STAMINA_GET, cost);
}

auto saying(const char* success, std::function<void()> then) {
    return [=](int64_t error, const Value&) {
        if (refused(error)) return;
        showTip(success);
        then();
    };
}

// ---- Skill points

struct {
    Ref<Layout> gamelayer;
} gui3302Table;

Figures skillPointFigures() {
    return {GetBuySkillPointMaxCount(GetBasicInfo().unit), boughtToday(COOL_BUY_SKILLPOINT)};
}

void refreshSkillPoints() {
    const Figures figures = skillPointFigures();
    gui3302Table.gamelayer->child<Label>("text")->set(
        "购买20点技能点需要花费：" + std::to_string(skillPointPrice(figures.next())) +
        "钻石\n是否继续？（今日还可购买" + std::to_string(figures.left()) + "次）");
}

void buySkillPoints() {
    const Figures figures = skillPointFigures();
    if (figures.left() == 0) return showSpentLimit(SPENT);
    const int64_t cost = skillPointPrice(figures.next());
    if (checkGold(cost)) GetBasicInfo().BuySkillPointWithGold(BUY_SKILLPOINT_GET, cost);
}
}  // namespace

void ShowBuyStaminaTip() {
    QVMenu0202_01();
    auto window = openWindow("QVGui02.02", "gui0202Table.gamelayer", QVMenu0202_01);
    gui0202Table.gamelayer = window;
    auto bottles = window->child<TableView>("bottles");
    bottles->count = [] { return int(StaminaBottleIDTable.size()); };
    bottles->fill = fillBottle;
    refreshStamina();
    handleBuyStaminaCallBack.fill(*window, saying("购买成功", refreshStamina));
    handleUseStaminaBottleCallBack.fill(*window, saying("使用成功", refreshStamina));
    gui0202_VipLevelUp_RefreshShow.fill(*window, [](int) { refreshStamina(); });
}

void ShowBuySkillPointTip() {
    gui3302Table.gamelayer->remove();
    auto window = loadLayout("QVGui33.02");  // not on the window stack: only its own buttons close it
    window->blockTouches();
    director().scene()->add(window, WINDOWS);
    gui3302Table.gamelayer = window;
    refreshSkillPoints();
    handleBuySkillPointCallBack.fill(*window, saying("购买成功", [] { gui3302Table.gamelayer->remove(); }));
    gui3302_VipLevelUp_RefreshShow.fill(*window, [](int) { refreshSkillPoints(); });
}

void loadBuyStamina() {
    bindHandler("QVMenu0202_02", [](Node&) { buyStamina(); });
    bindHandler("QVMenu0209_01", [](Node& button) { GetBasicInfo().UseStaminaBottle(button.tag); });
    bindHandler("QVMenu3302_01", [](Node&) { buySkillPoints(); });
    bindHandler("QVMenu3302_02", [](Node&) { gui3302Table.gamelayer->remove(); });
}
