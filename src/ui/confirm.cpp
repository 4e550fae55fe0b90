#include "ui/confirm.h"

#include "dialogs/purchases.h"
#include "engine/director.h"
#include "engine/handlers.h"
#include "engine/label.h"
#include "engine/widgets.h"
#include "home/town/dungeon_mgr.h"
#include "profile/basic_info.h"
#include "profile/vip_tables.h"
#include "runtime/log.h"
#include "ui/display.h"
#include "ui/window_stack.h"

namespace {
// Each mode's timeline shows the members that it uses.
struct Variant {
    const char *timeline, *ok, *first, *second;
};
// clang-format off
const std::map<EnterTipMode, Variant> VARIANTS{
    {EnterTipMode_Defualt, {"Timeline1",        "ok",  "text",     ""        }},
    {EnterTipMode_DIY,     {"Timeline5",        "ok1", "line1",    "line2"   }},
    {EnterTipMode_Money,   {"Default Timeline", "ok1", "question", ""        }},
    {EnterTipMode_Gold,    {"Default Timeline", "ok1", "question", ""        }},
    {EnterTipMode_Just,    {"Timeline2",        "ok3", "text",     ""        }},
    {EnterTipMode_NoGold,  {"Timeline3",        "ok4", "text",     ""        }},
    {EnterTipMode_NoMoney, {"Timeline4",        "ok1", "text",     ""        }},
    {EnterTipMode_CutTime, {"Timeline6",        "ok1", "shorter",  "minutes" }},
};
// clang-format on
}  // namespace

void showEnterTip(const TipText& text, std::function<void()> cancel, std::function<void()> ok, EnterTipMode mode,
                  int64_t amount, int priority) {
    static int EnterTipCount = 0;  // a name of its own for each on the stack: a late exit never pops a newer one
    if (!text.second.empty() && mode == EnterTipMode_Defualt) mode = EnterTipMode_DIY;
    dlog("showEnterTip %s", text.first.c_str());
    EnterTip->remove();

    // The guide, which hears of an ok first, may open a newer one: an answer takes only its own away.
    const std::string name = "EnterTip" + std::to_string(++EnterTipCount);
    auto own = std::make_shared<Ref<Layout>>();
    auto answer = [own](const std::function<void()>& callback) {
        (*own)->remove();
        if (callback) callback();
    };
    std::function<void()> cancelled = [=] { answer(cancel); };
    std::function<void()> agreed = [=] {
        RunRookieAtferMn();
        answer(ok);
    };
    auto& variant = VARIANTS.at(mode);
    auto tip = openWindow("QVTips02", name, mode == EnterTipMode_Just ? agreed : cancelled);
    EnterTip = *own = tip;
    tip->onExit.push_back([own] {
        if (EnterTip.lock() == own->lock()) EnterTip = {};
    });
    tip->priority = priority;
    tip->z = zOfDialog(priority);
    tip->play(variant.timeline);
    writeInWindow(*tip->child<Label>(variant.first), text.first);
    if (*variant.second) writeInWindow(*tip->child<Label>(variant.second), text.second);
    tip->child<Label>("amount")->set(amount);
    if (mode == EnterTipMode_Money) tip->child<Sprite>("currency")->show("QVUI02_03.png");
    tip->child<Button>(variant.ok)->onTap = agreed;
    tip->child<Button>("cancel")->onTap = cancelled;
}

void ShowJustTip(const std::string& text, std::function<void()> ok, int priority) {
    showEnterTip(text, {}, std::move(ok), EnterTipMode_Just, 0, priority);
}
void ShowGoldCostTip(const std::string& text, int64_t diamonds, std::function<void()> cancel,
                     std::function<void()> ok) {
    showEnterTip(text, std::move(cancel), std::move(ok), EnterTipMode_Gold, diamonds);
}
void ShowMoeyCostTip(const std::string& text, int64_t money, std::function<void()> cancel, std::function<void()> ok) {
    showEnterTip(text, std::move(cancel), std::move(ok), EnterTipMode_Money, money);
}

void ShowNoMoneyTip(std::optional<int64_t> missing) {
    std::string text = missing ? "金币不足,还需" + std::to_string(*missing) + "金币" : "金币不足";
    showEnterTip(text + "\n请前往点金手", {}, ShowBuyMoneyTip, EnterTipMode_NoMoney);
}

void ShowNoGoldTip(std::optional<int64_t> missing, std::function<void()> ok) {
    std::string text = missing ? "钻石不足,还需" + std::to_string(*missing) + "钻石" : "钻石不足";
    showEnterTip(text + "\n请前往充值", {}, ok ? std::move(ok) : ShowBuyGoldTip, EnterTipMode_NoGold);
}

bool checkGold(int64_t price) {
    const int64_t missing = price - GetBasicInfo().unit.Gold;
    if (missing > 0) ShowNoGoldTip(missing);
    return missing <= 0;
}

bool checkMoney(int64_t price) {
    const int64_t missing = price - GetBasicInfo().unit.Money;
    if (missing > 0) ShowNoMoneyTip(missing);
    return missing <= 0;
}

void showCutTimeTip(int dungeon) {
    const int64_t price = dungeon <= 1003 ? 50 : 100;
    showEnterTip(
        {"10%", "10"}, {},
        [=] {
            if (checkGold(price)) GetDungeon().DungeonCutTime(dungeon);
        },
        EnterTipMode_CutTime, price);
}

// ---- The window of VIP levels

namespace {
struct VipWindow {
    Ref<Layout> gamelayer;
    std::function<void()> cb;
} gui73Table;

void QVMenu73_01() { gui73Table.gamelayer->remove(); }
void QVMenu73_02() {
    QVMenu73_01();
    auto go = std::exchange(gui73Table.cb, {});
    go ? go() : ShowBuyGoldTip();
}
}  // namespace

void ShowVipTip(int level, const std::string& text, std::function<void()> go) {
    QVMenu73_01();
    gui73Table.cb = std::move(go);
    auto window = openWindow("QVGui73", "gui73Table.gamelayer", QVMenu73_01);
    gui73Table.gamelayer = window;
    window->child<Label>("text")->set(text.empty() ? "VIP" + std::to_string(level) + "开启该功能" : text);
    window->child<Label>("missing")->set(GeVipLevelNeedGold(GetBasicInfo().unit, level));
    window->child<Sprite>("icon")->show(getVipLevelIconSpriteFrame(level));
    window->child<Button>("go")->onTap = QVMenu73_02;
}
