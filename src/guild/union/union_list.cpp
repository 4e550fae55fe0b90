#include "guild/union/union_list.h"

#include "dialogs/purchases.h"
#include "dialogs/top_bar.h"
#include "guild/union/union_popups.h"
#include "guild/union/union_rows.h"
#include "guild/union/union_scene.h"
#include "guild/union/union_window.h"
#include "runtime/game_clock.h"
#include "runtime/plain_text.h"
#include "ui/toast.h"
#include "ui/window_fit.h"

namespace {

class UnionListView : public View {
public:
    UnionListView(UnionLook look, const Value& answer)
        : View(look == UnionLook::Live ? "SMGui18" : "QVGui47.03",
               look == UnionLook::Live ? "SMGui18" : "gui47Table.gamelayer"),
          live(look == UnionLook::Live),
          look(look) {
        held.setUnionInfo(answer);
        boundName(*child<TextField>("nameField"), UNION_NAME);
        on("SMGui18_01", &UnionListView::close);
        on(live ? "SMGui18_02" : "QVMenu47_31", [this] { turnTo(LIST); });
        on(live ? "SMGui18_03" : "QVMenu47_32", [this] { turnTo(CREATE); });
        on(live ? "SMGui18_04" : "QVMenu47_33", [this] { turnTo(SEARCH); });
        on(live ? "SMGui18_05" : "QVMenu47_36", &UnionListView::search);
        on("SMGui18_06", &UnionListView::pickLogo);
        on(live ? "SMGui18_07" : "QVMenu47_35", &UnionListView::create);
        onRow(live ? "SMGui18_0101" : "QVMenu47_50", &UnionListView::join);
        fill(GetUnionInfoCallBack, &UnionListView::listed);
        fill(GetMoreUnionInfoCallBack, &UnionListView::listedMore);
        fill(MoreUnionInfoRefused, [this] { pending = false; });
        fill(CreateUnionCallBack, &UnionListView::created);
        fill(JoinUnionCallBack, &UnionListView::joined);
        if (live) child<TableView>("unions")->onScroll = [this] { askForMore(); };
        else runTopBar(*this);
    }

    void refresh() override {
        constexpr std::array VIEWS{"unions", "founding", "searching"};
        selectTab("tab", tab);
        for (size_t n = 0; n < VIEWS.size(); ++n) child(VIEWS[n])->visible = int(n) + 1 == tab;
        child("none")->visible = tab != CREATE && held.unions.empty();
        child<Label>("none")->set(tab == SEARCH ? "输入军团ID，查找想加入的军团" : "暂无军团");
        child<Sprite>("chosenLogo")->show(unionLogoPicture(logo, look));
        showRows("unions", tab == LIST ? held.unions.size() : 0, &UnionListView::fillRow);
        showRows("found", tab == SEARCH ? held.unions.size() : 0, &UnionListView::fillRow);
        if (live && (tab != LIST || !held.unions.empty()))
            fitToTab(*child("body"), *child(VIEWS[size_t(tab - 1)]), tallest);
    }

    const bool live;

protected:
    void opened() override {
        if (held.unions.empty()) GetUnionInfo(0, 1, UNION_PAGE);
    }

private:
    enum Tab { LIST = 1, CREATE, SEARCH };

    void turnTo(Tab next) {
        if (std::exchange(tab, next) == next && !(live && tab == LIST)) return;
        held.emptyLists();
        pending = atEnd = false;
        child<TextField>("nameField")->text = child<TextField>("idField")->text = "";
        refresh();
        if (tab == LIST) GetUnionInfo(0, 1, UNION_PAGE);
    }

    void fillRow(Node& node, int row) {
        showUnionSummary(node, held.unions[row], look);
        node.child<Button>("join")->enabled = live || tab == LIST || joinObstacle(held.unions[row]).empty();
    }

    void listed(const Value& answer) {
        held.setUnionInfo(answer);
        if (tab == SEARCH && held.unions.empty()) showTip("无此军团ID");
        refresh();
    }

    // Asks for the next page when the player has scrolled near the end. If a page was empty, the player must scroll
    // away from the end before the next request.
    void askForMore() {
        constexpr double NEAR_THE_END = 100;
        const auto table = child<TableView>("unions");
        const int rows = int(held.unions.size());
        const bool near = table->content()->size.h - table->offset().y - table->size.h < NEAR_THE_END;
        atEnd &= near;
        if (tab != LIST || rows <= 6 || !near || pending || atEnd) return;
        pending = true;
        GetMoreUnionInfo(rows + 1, rows + UNION_PAGE);
    }

    void listedMore(const Value& answer, bool noMore) {
        if (tab != LIST) return;
        atEnd = noMore;
        if (noMore) showTip("没有更多的军团信息了");
        else listed(answer);
        pending = false;
    }

    void search() {
        const std::string typed = child<TextField>("idField")->text;
        if (typed.empty()) return showTip("请输入军团ID");
        const int64_t id = typed.find_first_not_of("0123456789") == std::string::npos ? std::atoll(typed.c_str()) : 0;
        held.emptyLists();
        refresh();
        if (id > 0) GetUnionInfo(id, 1, UNION_PAGE);
        else showTip("无此军团ID");
    }

    void pickLogo() {
        showAvatarTip(logo, whileOpen([this](int chosen) {
                          logo = chosen;
                          refresh();
                      }));
    }

    void create() {
        const std::string name = readableText(child<TextField>("nameField")->text);
        if (GetBasicInfo().unit.unionID != 0) return showTip("您已经有军团了!");
        if (live && !GetBasicInfo().hasGold(UNION_PRICE)) return showTip("钻石不足！");
        if (!checkGold(UNION_PRICE)) return;
        if (name.empty()) return showTip("请输入军团名称！");
        if (const std::string why = whyNoName(name, UNION_NAME); !why.empty()) return showTip(why);
        CreateUnion(name, logo);
    }

    void created() {
        showTip("创建成功");
        leave();
    }

    void join(int row) {
        const UnionSummary& wanted = held.unions[row];
        if (const std::string obstacle = joinObstacle(wanted); !obstacle.empty()) return showTip(obstacle);
        JoinUnion(wanted.id);
    }

    void joined(const Value& result) {
        if (result.is_null()) return showTip("暂时无法加入该军团，您的申请已存在或该军团已经解散");
        if (integer(result) == UNION_APPLIED) {
            refresh();  // disables the union's button in the search
            return showTip("申请已发送,等待审核~");
        }
        showTip("您成功加入该军团~");
        leave();
    }

    // Closes the list after the player has joined a union.
    void leave() {
        close();
        if (!live) unionScene_init();
    }

    const UnionLook look;
    UnionHolder held;
    Tab tab = LIST;
    int logo = 1;
    bool pending = false, atEnd = false;
    const double tallest = child("unions")->size.h;
};

}  // namespace

void UnionLayer_init() { openView<UnionListView>(UnionLook::Live, Value()); }

void closeUnionLayer() {
    closeAvatarTip();
    closeView<UnionListView>();
}

void showOlderUnionList(const Value& answer) { openView<UnionListView>(UnionLook::Older, answer); }

bool olderUnionListIsOpen() {
    const auto list = findView<UnionListView>();
    return list && !list->live;
}

std::string joinObstacle(const UnionSummary& wanted) {
    const BasicRecord& basic = GetBasicInfo().unit;
    if (basic.unionID != 0) return "您已经有军团了!";
    if (wanted.members >= wanted.capacity) return "军团人数已满";
    if (wanted.limitType == UNION_CLOSED) return "该军团不允许任何人加入";
    if (basic.RoleLV < wanted.limitLv) return "您的等级小于该军团所设置的等级限制条件";
    const int64_t since = gameTime() - lastUnionRequest(wanted.id);
    if (since >= 0 && since <= ONE_DAY_SEC) return "1天内不可重复申请同一个军团！";
    return "";
}
