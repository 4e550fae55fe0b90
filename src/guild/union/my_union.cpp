#include "guild/union/my_union.h"

#include "dialogs/rules.h"
#include "guild/union/union_list.h"
#include "guild/union/union_member.h"
#include "guild/union/union_popups.h"
#include "guild/union/union_rows.h"
#include "guild/union/union_window.h"
#include "shop/currency_shops.h"
#include "ui/window_fit.h"

namespace {

class ApplicationsView : public UnionWindow {
public:
    ApplicationsView() : UnionWindow(UnionLook::Live, "SMGui18.06") {
        on("SMGui1806_01", &ApplicationsView::close);
        on("SMGui1806_02", [this] { showJoinLimits(look); });
        on("SMGui1806_03", [this] { refuseAll(); });
        onRow("SMGui1807_01", [this](int row) { review(row, false); });
        onRow("SMGui1807_02", [this](int row) { review(row, true); });
    }
    void refresh() override { showApplicants(); }
};

class MyUnionView : public UnionWindow {
public:
    MyUnionView() : UnionWindow(UnionLook::Live, "SMGui18.02") {
        constexpr int UNION_TAB = 4;
        on("SMGui1802_01", &MyUnionView::close);
        on("SMGui1802_02", &MyUnionView::refreshView);
        on("SMGui1802_07", [this] { showLogoChange(look); });
        on("SMGui1802_08", [] { ShowRuleTip(UNION_RULES); });
        on("SMGui1802_09", [] { openView<ApplicationsView>(); });
        on("SMGui1802_10", [this] { showNoticeEditor(look); });
        on("SMGui1802_11", [this] { CheckPermission(RIGHT_DISSOLVE) ? dissolve() : leave(); });
        on("SMGui1802_15", [this] { showUnionDonation(look); });
        on("SMGui1802_16", [] { OtherShopLayer_init(UNION_TAB); });
        onRow("SMGui1803_01", [this](int row) { showMemberInfo(look, row); });
        hearMemberAnswers();
    }

    void refresh() override {
        constexpr std::array VIEWS{"information", "members", "offers", "ranking", "log"};
        selectTab("tab", view);
        for (size_t n = 0; n < VIEWS.size(); ++n) child(VIEWS[n])->visible = int(n) + 1 == view;
        showUnionHead(*child("head"), look);
        child<Label>("notice")->set(own().notice.empty() ? "团长还没有写公告" : own().notice);
        child("editNotice")->visible = CheckPermission(RIGHT_NOTICE);
        child("changeLogo")->visible = CheckPermission(RIGHT_NAME);
        child("review")->visible = CheckPermission(RIGHT_REVIEW);
        child("waiting")->visible = !holder.requestInfo.empty();
        child<Button>("leave")->setText(CheckPermission(RIGHT_DISSOLVE) ? "解散军团" : "退出军团");
        if (own().level >= topUnionLevel()) child<Label>("use1")->set("每日可捐献5次，获得军团币。");
        showMembers();
        showRanking();
        showLog();
        fitToTab(*child("body"), *child(VIEWS[size_t(view - 1)]), tallest);
    }

private:
    void refreshView(int next) {
        view = next;
        refresh();
    }

    int view = 1;
    const double tallest = child("members")->size.h;
};

}  // namespace

void MyUnionLayer_init() {
    GetUnionInfoCallBack.fillOnce([](const Value& answer) {
        UnionTable->emptyLists();
        UnionTable->setUnionInfo(answer);
        if (UnionTable->selfUnion.id == 0) UnionLayer_init();
        else openView<MyUnionView>();
    });
    GetUnionInfo(0, 1, UNION_PAGE);
}

void closeMyUnionLayer() {
    closeAvatarTip();
    while (auto window = findView<UnionWindow>()) window->close();
}
