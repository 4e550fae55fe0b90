// The forge's third tab. It rolls new extra attributes for a piece, and the player chooses among the results.
#include "engine/audio.h"
#include "heroes/card_mgr.h"
#include "items/older/forge.h"
#include "profile/special_data.h"
#include "ui/confirm.h"
#include "ui/toast.h"

namespace {

// The window with the results. The server stores them until the player keeps one or deletes all.
class WashResultView : public View {
public:
    WashResultView(int64_t piece, WashRows rows, const char* notice, std::function<void()> kept)
        : View("QVGui13", "gui13Table.gamelayer"),
          piece(piece),
          rows(std::move(rows)),
          notice(notice),
          kept(std::move(kept)) {
        on("QVMenu13__Click_frame", [this](int row) { picked = row, refresh(); });
        on("QVMenu13_01", [this] { save(picked); });
        on("QVMenu13_02", [this] { save(DROP); });
        constexpr double FOOT = 45, ROW = 33;
        stretchWindow(*child("body"), FOOT, ROW * (double(this->rows.size()) - MOST_WASHES));
    }

    // The cross and the return key ask, because the player may believe that the selected row is kept. The button
    // 全部放弃 says what it does, so it doesn't ask.
    void close() override {
        showEnterTip("您确定要放弃全部洗练结果吗？", {}, whileOpen([this] { save(DROP); }));
    }

    void refresh() override {
        const ItemRecord& record = olderPiece(piece);
        writePieceName(*child<Label>("name"), record);
        for (int n = 1; n <= MOST_EXTRAS; ++n)
            child<Label>("old" + std::to_string(n))
                ->set(n <= getExtraAttributeNum(record) ? getExtraAttributeLabel(extraOf(record, n)) : "");
        for (size_t r = 0; r < MOST_WASHES; ++r) {
            auto row = child<Button>("result" + std::to_string(r + 1));
            row->visible = r < rows.size();
            row->selected = int(r) + 1 == picked;
            for (size_t c = 0; row->visible && c < MOST_EXTRAS; ++c)
                row->child<Label>(std::string("value") + "ABC"[c])
                    ->set(c < rows[r].size() ? compared(rows[r][c], extraOf(record, int(c) + 1)) : "");
        }
    }

private:
    static constexpr int DROP = -1;

    // Marks a new value as better or worse, if it is for the same stat.
    static std::string compared(int64_t extra, int64_t old) {
        const bool sameStat = extra / EXTRA_BASE / 10 == old / EXTRA_BASE / 10;
        const int64_t gain = extra % EXTRA_BASE - old % EXTRA_BASE;
        if (!sameStat) return "[blue]" + getExtraAttributeLabel(extra) + "[/]";
        if (gain == 0) return getExtraAttributeLabel(extra);
        return gain > 0 ? "[jade]" + getExtraAttributeLabel(extra) + "↑[/]"
                        : "[red]" + getExtraAttributeLabel(extra) + "↓[/]";
    }

    void opened() override {
        if (notice) after(0.4, [this] { showTip(notice); });
    }

    // Gives the piece the new attributes of this row, and deletes all results. `DROP` only deletes the results. The
    // window then closes even if the server refuses, and the server still stores them.
    void save(int row) {
        fill(handleSaveWashResult, [this, row](int64_t error) {
            if (refused(error) && row != DROP) return;
            if (row != DROP) playEffect("star_up"), kept(), StrengthenRefreshCallback();
            remove();
        });
        SaveWashResult(piece, row);
    }

    int64_t piece;
    WashRows rows;
    const char* notice;
    std::function<void()> kept;
    int picked = 1;
};

class WashView : public ForgeView {
public:
    explicit WashView(int slot) : ForgeView(FORGE_WASH, "12", slot) {
        on("QVMenu12_05", [this] { wash(1); });
        on("QVMenu12_06", [this] { wash(MOST_WASHES); });
        on("QVMenu12_08", [this] { toggle(1); });
        on("QVMenu12_09", [this] { toggle(2); });
        on("QVMenu12_10", [this] { toggle(3); });
        fill(handleWash, &WashView::washed);
    }

private:
    bool serves() const override { return getExtraAttributeNum(piece()) > 0; }
    void opened() override {
        after(0, [this] { chosen(); });
    }
    void chosen() override { gui13Init("存在上次未确认的洗练结果"); }

    const SpecialDataRecord* waiting() const { return GetSpecialDataMgr().getUnit(piece().UUID); }

    // Shows the results of an earlier washing if the player hasn't decided about them yet.
    void gui13Init(const char* notice) {
        if (!waiting() || findView<WashResultView>()) return;
        openView<WashResultView>(piece().UUID, unpackWashRows(waiting()->Data), notice, whileOpen(&View::refresh));
    }

    // Shows the attributes with their locks. The last unlocked one can't be locked.
    void showPanel() override {
        showAttributes({});
        const OpenExtras open = openExtrasOf(piece().UUID);
        for (int n = 1; n <= MOST_EXTRAS; ++n) {
            const bool exists = n <= getExtraAttributeNum(piece()), isOpen = open[size_t(n - 1)];
            auto text = child<Label>("extra" + std::to_string(n));
            text->set(exists ? getExtraAttributeLabel(extraOf(piece(), n))
                             : std::to_string(Gui12_Open_Need - 1 + n) + "星激活");
            text->colour = colourOf(exists ? "blue" : "grey");
            auto lock = child<Button>("lock" + std::to_string(n));
            lock->visible = exists && !(isOpen && std::ranges::count(open, true) == 1);
            lock->selected = !isOpen;
        }
        showPrice(getWashMaterrialCount(piece(), open, 1), "once");
        showMoney(getWashMaterrialCount(piece(), open, MOST_WASHES).money, "fiveTimes");
    }

    void toggle(int number) {
        setExtraOpen(piece().UUID, number, !openExtrasOf(piece().UUID)[size_t(number - 1)]);
        refresh();
    }

    void wash(int times) {
        const OpenExtras open = openExtrasOf(piece().UUID);
        if (std::ranges::count(open, true) == 0) return showTip("当前没有解锁的属性");
        if (waiting() || canPay(getWashMaterrialCount(piece(), open, times))) Wash(piece().UUID, times, open);
    }

    void washed(int64_t error, const Value& extra) {
        if (refused(error, {{FORGE_NO_MONEY, "金币不足"}, {FORGE_NO_MATERIAL, "材料不足"}})) return;
        playEffect("refine");
        if (integer(field(extra, "itemUUID")) != piece().UUID) return;
        gui13Init(flag(field(extra, "isExistOld")) ? "存在上次未确认的洗练结果,本次不消耗钱和材料" : nullptr);
    }
};

}  // namespace

void gui12Init(int slot, int64_t hero) {
    if (enterForge(hero)) openView<WashView>(slot);
}
