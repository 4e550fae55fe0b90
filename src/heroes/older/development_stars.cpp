// The older star-up, and universal medals that become a hero's fragments.
#include "engine/handlers.h"
#include "heroes/older/development.h"
#include "heroes/older/fragment_tip.h"
#include "heroes/older/hero_strip.h"
#include "heroes/older/older_rules.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "profile/player_base.h"
#include "ui/confirm.h"
#include "ui/toast.h"
#include "ui/window_stack.h"

namespace {

constexpr int TOP_STAR = 6;

Ref<Layout> medals;  // the popup that converts them

Row<StarRow> nextStar() { return Repository.Star[gui30Data.hero()->DataID + 100000]; }
bool atTop() { return getCardStar(gui30Data.hero()->DataID) >= TOP_STAR; }

// ---- Medals

int64_t rate(int64_t fragment) { return medalsPerFragment(fragment, GetRegistTime()); }

void drawMedals() {
    if (!medals || !nextStar()) return;
    auto row = nextStar();
    const int64_t fragment = row->MaterialID[0], held = heldGoods(fragment);
    medals->child<Label>("medals")->set(heldGoods(UNIVERSAL_MEDAL));
    medals->child<Plate>("fragment")->show(Repository.Goods[fragment]->Icon);
    medals->child<Label>("rate")->set("兑换比例" + std::to_string(rate(fragment)) + ":1");
    medals->child<Progress>("held")->part = std::min(double(held) / std::max(row->Number[0], 1), 1.);
    medals->child("held")->child<Label>("text")->set(std::to_string(held) + "/" + std::to_string(row->Number[0]));
}

void openMedals() {
    if (atTop()) return showTip("已经满星了");
    medals = openWindow("QVGui31.02", "QVGui31.02");
    drawMedals();
}

void convert(int64_t most) {
    const int64_t fragment = nextStar()->MaterialID[0],
                  count = std::min(heldGoods(UNIVERSAL_MEDAL) / rate(fragment), most);
    if (count == 0) return showTip("万能勋章数量不足");
    ChangeCardChipCallBack.fill(*gui30Data.layer, [](const Value&) {
        drawMedals();
        refreshDevelopment();
    });
    GetPackageMgr().ChangeCardChip(fragment, count);
}

// ---- Stars

void raiseStar() {
    const CardRecord& hero = *gui30Data.hero();
    auto row = nextStar();
    if (atTop()) return showTip("主公，武将已满星了");
    if (!row) return showTip("没相应配置");
    if (!checkMoney(row->Consumption)) return;
    for (size_t i = 0; i < row->MaterialID.size(); ++i)
        if (heldGoods(row->MaterialID[i]) < row->Number[i]) return showTip("材料不足");
    UpdateCardSatrCallback.fill(
        *gui30Data.layer, [before = snapshotOf(hero)](int64_t, const Value&, const CardRecord&) {
            const CardRecord* risen = gui30Data.hero();
            auto data = Repository.Card[risen->DataID];
            auto skill = Repository.Skill[data->SkillID[size_t(std::clamp(data->Star, 1, 6) - 1)]];
            celebrateRaise(before, skill ? "解锁技能 " + skill->Name + "：" + skill->Note : "");
        });
    GetCardMgr().sendUdpateCardStar(hero.UUID);
}

}  // namespace

void showStarPanel(Layout& panel) {
    auto row = nextStar();
    const bool rises = !atTop() && row;
    const bool two = rises && row->Number[0] > 0 && row->Number[1] > 0;
    for (size_t i = 0; i < 2; ++i) {
        auto slot = panel.child<Button>("material" + std::to_string(i + 1));
        slot->visible = rises && row->Number[i] > 0;
        slot->position.x = two ? 112 + 96 * double(i) : 160;
        if (slot->visible) showMaterial(*slot, row->MaterialID[i], row->Number[i]);
    }
    panel.child("full")->visible = !rises;
    auto bar = panel.child<Progress>("fragments");
    const int64_t held = rises ? heldGoods(row->MaterialID[0]) : 0;
    bar->part = rises ? std::min(double(held) / std::max(row->Number[0], 1), 1.) : 1;
    bar->child<Label>("text")->set(rises ? std::to_string(held) + "/" + std::to_string(row->Number[0]) : "--");
    panel.child("raise")->child<Label>("price")->set(
        rises ? "[pic:SMCommon03_03.png] " + std::to_string(row->Consumption) : "--");
}

void loadDevelopmentStars() {
    bindHandler("QVMenu32_01", [](Node&) { openMedals(); });
    bindHandler("QVMenu32_02", [](Node&) { raiseStar(); });
    bindHandler("QVMenu32_03", [](Node&) { showCardChipsTip(gui30Data.hero()->DataID, true); });
    bindHandler("QVMenu31_22", [](Node&) { convert(1); });
    bindHandler("QVMenu31_23", [](Node&) { convert(10); });
}
