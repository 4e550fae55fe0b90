#include "items/equipment/strengthen_layer.h"

#include "engine/audio.h"
#include "items/equipment/attribute_layer.h"
#include "items/equipment/equipe_list.h"
#include "items/equipment/equipment_plans.h"
#include "items/equipment/equipment_screen.h"
#include "items/item_looks.h"
#include "items/package_mgr.h"
#include "modes/campaign/stage_run.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/modal.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

constexpr int STONE_KINDS = EQUIP_STONE_LAST - EQUIP_STONE_FIRST + 1;
constexpr int64_t stoneOfButton(int n) { return EQUIP_STONE_FIRST + n - 1; }
int64_t countIn(const Stones& stones, int64_t goods) { return stones.contains(goods) ? stones.at(goods) : 0; }

// Returns true if the slot can't reach a level yet, and shows what raises the limit.
bool beyondLimit(int64_t level) {
    SlotLimit limit = GetItemGroupMgr().GetMaxUpLv();
    if (level <= limit.level) return false;
    while (limit.next < std::min<int64_t>(level, EQUIP_SLOT_LEVEL_MAX)) limit = GetMaxUpLv(limit.stage);
    if (limit.stage > LAST_STAGE) showTip("已满级");
    else showTip("通关征战" + std::to_string(limit.stage) + "关后，强化上限提高至" + std::to_string(limit.next));
    return true;
}

// Shows a kind of stone in cell n of a layout SMGui08.09.
void showStone(Node& stones, int n, int64_t count, bool available) {
    auto plate = stones.child("stone" + std::to_string(n))->child<Plate>("plate");
    showGoods(*plate, stoneOfButton(n), shortCount(count));
    plate->opacity = available ? 1 : .35;
    stones.child<Label>("gives" + std::to_string(n))->set(stoneText(stoneOfButton(n)));
}

// The window in which players choose a level, and the stones for it are selected automatically.
class DirectStrengthenView : public View {
public:
    DirectStrengthenView(ColumnSlot slot, std::function<void(const Stones&)> spend)
        : View("SMGui08.14", "SMGui08.14"), slot(slot), level(GetItemGroupMgr().GetItemLv(slot).level) {
        on("SMGui0809_01", [] {});  // a tap on a stone does nothing in this window
        on("lowerTarget", &DirectStrengthenView::lower);
        on("raiseTarget", [this] {
            if (target >= EQUIP_SLOT_LEVEL_MAX) showEnterTip("已经满级");
            else aimAt(target + 1);
        });
        on("confirm", [this, spend] {
            if (!plan.empty()) spend(plan);
        });
    }

    void refresh() override {
        showPiece(*child<Plate>("piece"), GetItemGroupMgr().pieceIn(slot), level);
        child<Label>("target")->set(target);
        for (int n = 1; n <= STONE_KINDS; ++n)
            showStone(*this, n, countIn(plan, stoneOfButton(n)), heldGoods(stoneOfButton(n)) > 0);
    }

private:
    std::optional<Stones> stonesFor(int64_t wanted) const {
        return planStones(GetItemGroupMgr().calExpNeedToTarget(slot, wanted));
    }
    // The level that the slot reaches with the selected stones. It can be higher than the level that the player has
    // chosen, because large stones give much experience.
    int64_t levelWith(const Stones& stones) const {
        return GetItemGroupMgr().GetItemLv(slot, experienceIn(stones)).level;
    }

    void aimAt(int64_t wanted) {
        if (beyondLimit(wanted)) return;
        const auto stones = stonesFor(wanted);
        if (!stones) return showEnterTip("所需经验道具不足");
        if (beyondLimit(levelWith(*stones))) return;
        plan = *stones;
        target = levelWith(plan);
        refresh();
    }

    void lower() {
        for (int64_t wanted = target - 1; wanted >= level; --wanted)
            if (levelWith(*stonesFor(wanted)) < target) return aimAt(wanted);
    }

    const ColumnSlot slot;
    const int64_t level;
    int64_t target = level;
    Stones plan;
};

class StrengthenView : public View {
public:
    explicit StrengthenView(ColumnSlot at) : View("SMGui08.08", "SMGui08.08"), target(at) {
        on("tapSlot", [this](int slot) { turnTo({target.column, slot}); });
        on("SMGui0809_01", &StrengthenView::addExpItem);
        on("SMGui0808_01", [this] { sendQueue([this] { askForLevel(); }); });
        fill(ItemGroupLvUpCallBack, &StrengthenView::answered);
        watch(GetPackageMgr());
        watch(GetItemGroupMgr());
        repeatEvery(HOLD_STEP, &StrengthenView::repeatHeldStones);
    }

    void refresh() override {
        const int64_t piece = GetItemGroupMgr().pieceIn(target);
        const SlotLevel now = GetItemGroupMgr().GetItemLv(target, experienceFor(target));
        const int64_t from = std::min(risenFrom.value_or(now.level), now.level);
        const bool rose = from < now.level, top = now.level >= TOP_SLOT_LEVEL;
        showColumn(*child("column"), target.column, {}, target.slot);

        auto card = child("piece");
        showSlot(*card->child<Plate>("plate"), target);
        writeInQuality(*card->child<Label>("name"), slotTitle(target), GetItemMgr().getItemRow(piece)->Quality);
        child<Label>("slotLevel")
            ->set("强化等级:" + std::to_string(from) + (rose ? "+" + std::to_string(now.level - from) : ""));
        card->child<Label>("fight")->set(fightText(piece, now.level));
        showLines(*card, "base", statGrowth(piece, from, now.level), [=](Node& line, const StatGrowth& stat) {
            line.child<Label>("name")->set(stat.name);
            line.child<Label>("value")->set(statText(stat.key, stat.value));
            line.child<Label>("more")->set(rose ? "+" + statText(stat.key, stat.more) : "");
        });
        child<Progress>("experience")->part = top ? 1 : double(now.gathered) / double(now.next);
        child<Label>("gathered")
            ->set(top ? "已满级" : "经验:" + std::to_string(now.gathered) + "/" + std::to_string(now.next));
        for (int n = 1; n <= STONE_KINDS; ++n) showStone(*this, n, stonesLeft(n), stonesLeft(n) > 0);
    }

    int64_t experienceFor(ColumnSlot at) const { return at == target ? experienceIn(queue) + experienceIn(sent) : 0; }

    void turnTo(ColumnSlot at) {
        if (!GetItemGroupMgr().pieceIn(at)) return showEquipeList(at);
        if (at == target) return refresh();
        sendQueue([this, at] {
            target = at;
            risenFrom.reset();
            refresh();
        });
    }

    void addExpItem(int button) {
        const int64_t goods = stoneOfButton(button), before = shownLevel(target);
        if (stonesLeft(button) <= 0) return;
        if (before >= TOP_SLOT_LEVEL) return showTip("已满级");
        const int64_t after =
            GetItemGroupMgr().GetItemLv(target, experienceFor(target) + EquipExpGoodsValue(goods)).level;
        if (beyondLimit(after)) return;
        ++queue[goods];
        if (after > before) showLvUpPreview(before);
        refresh();
    }

    // Sends the stones that were tapped. `then` is called once the server has accepted all of them.
    void sendQueue(std::function<void()> then = {}) {
        afterAnswer = std::move(then);
        if (!sent.empty()) return;
        if (!queue.empty()) send(std::exchange(queue, {}));
        else if (auto next = std::exchange(afterAnswer, nullptr)) next();
    }

private:
    static constexpr double HOLD_STEP = .05, HOLD_DELAY = .5, PREVIEW_SECONDS = 1, ANSWER_SECONDS = 20;

    int64_t stonesLeft(int button) const {
        const int64_t goods = stoneOfButton(button);
        return std::max<int64_t>(heldGoods(goods) - countIn(queue, goods) - countIn(sent, goods), 0);
    }

    void repeatHeldStones() {
        bool held = false;
        for (int n = 1; n <= STONE_KINDS; ++n) {
            if (!child<Button>("stone" + std::to_string(n))->held()) continue;
            held = true;
            if (holdTime > HOLD_DELAY) addExpItem(n);
        }
        holdTime = held ? holdTime + HOLD_STEP : 0;
    }

    // Shows a rise in level. Several levels in quick succession are shown as one. The screens below are updated after
    // that.
    void showLvUpPreview(int64_t before) {
        if (!risenFrom) {
            risenFrom = before;
            playEffect("strengthen");
            play("Timeline1");
            celebrate(*child("piece")->child("plate"));
        }
        cancel(previewEnd);
        previewEnd = after(PREVIEW_SECONDS, [this] {
            risenFrom.reset();
            refresh();
            refreshAttributeLayer(target);
            refreshEquipmentLayer();
        });
    }

    void askForLevel() {
        openView<DirectStrengthenView>(target, whileOpen([this](const Stones& plan) {
                                           if (sent.empty()) send(plan);
                                       }));
    }

    // Sends stones. They are never sent twice: if no answer arrives, the records show whether they were used.
    void send(const Stones& stones) {
        sent = stones;
        GetItemGroupMgr().sendLvUp(target, sent);
        givingUp = after(ANSWER_SECONDS, [this] { answered(false, {}); });
    }

    void answered(bool done, const Value& extra) {
        cancel(givingUp);
        sent.clear();
        if (!done) {
            queue.clear();
            afterAnswer = nullptr;
        } else if (findView<DirectStrengthenView>()) {
            closeView<DirectStrengthenView>();
            coverFor(*this, PREVIEW_SECONDS);
            showLvUpPreview(integer(field(extra, "before")));
        }
        refresh();
        if (afterAnswer) sendQueue(std::exchange(afterAnswer, nullptr));
    }

    void closed() override {
        closeView<DirectStrengthenView>();
        if (!queue.empty()) GetItemGroupMgr().sendLvUp(target, std::exchange(queue, {}));
    }

    ColumnSlot target;
    Stones queue, sent;  // stones that were tapped, and stones that were sent without an answer so far
    std::function<void()> afterAnswer;
    std::optional<int64_t> risenFrom;  // the level before the rise that is being shown
    double holdTime = 0;
    TimerId previewEnd = 0, givingUp = 0;
};

}  // namespace

void showSlotStrengthenLayer(ColumnSlot at) {
    if (!GetItemGroupMgr().pieceIn(at)) showEquipeList(at);
    else if (!findView<StrengthenView>()) openView<StrengthenView>(at);
}

void refreshStrengthenLayer(ColumnSlot at) {
    if (auto view = findView<StrengthenView>()) view->turnTo(at);
}

int64_t queuedExperience(ColumnSlot at) {
    auto view = findView<StrengthenView>();
    return view ? view->experienceFor(at) : 0;
}

std::optional<EquipmentAnchor> getStrengthenMenuPoint() {
    auto view = findView<StrengthenView>();
    if (!view) return {};
    auto spendOne = [shown = view.get()] {
        shown->addExpItem(1);
        shown->sendQueue();
    };
    return {{view->child<Button>("stone1"), view->whileOpen(spendOne)}};
}

std::optional<EquipmentAnchor> getSecondItemMenuPoint() {
    auto view = findView<StrengthenView>();
    if (!view) return {};
    return {{view->child<Button>("slot2"), [] { refreshStrengthenLayer({FIRST_SLOT.column, 2}); }}};
}
