#include "guild/union/older/union_hall.h"

#include "dialogs/rules.h"
#include "dialogs/top_bar.h"
#include "guild/union/older/red_packets.h"
#include "guild/union/union_list.h"
#include "guild/union/union_member.h"
#include "guild/union/union_popups.h"
#include "guild/union/union_rows.h"
#include "guild/union/union_window.h"
#include "runtime/plain_text.h"
#include "ui/toast.h"
#include "ui/window_fit.h"

namespace {

class UnionRenameView : public UnionWindow {
public:
    UnionRenameView() : UnionWindow(UnionLook::Older, "QVGui47.09", "UnionNameEditTab.gamelayer") {
        boundName(*child<TextField>("field"), UNION_NAME);
        child<TextField>("field")->text = own().name;
        on("QVMenu47_05", [this] { showLogoChange(look); });
        on("renameUnion", &UnionRenameView::rename);
        fill(ChangeUnionNameCallBack, [this](const Value& answer) {
            holder.setUnionInfo(answer);
            close();
        });
    }
    void refresh() override { child<Sprite>("logo")->show(unionLogoPicture(own().logo, look)); }

private:
    void rename() {
        const std::string typed = readableText(child<TextField>("field")->text);
        if (typed.empty()) return showTip("主公，军团的名称不能为空");
        if (typed == own().name) return showTip("主公，请修改军团的名称");
        if (const std::string why = whyNoName(typed, UNION_NAME); !why.empty()) return showTip(why);
        ChangeUnionName(typed);
    }
};

class UnionHall : public UnionWindow {
public:
    explicit UnionHall(int firstTab)
        : UnionWindow(UnionLook::Older, "QVGui47", "gui47Table.gamelayer"), mode(firstTab) {
        for (int tab = 1; tab <= 4; ++tab)
            on("QVMenu47_0" + std::to_string(tab), [this, tab] {
                mode = tab;
                refresh();
            });
        on("QVMenu47_05", [this] { showLogoChange(look); });
        on("QVMenu47_06", [] {
            if (allowed(RIGHT_NAME, "您没有权限")) openView<UnionRenameView>();
        });
        on("QVMenu47_07", [this] { dissolve(); });
        on("QVMenu47_08", [this] { showNoticeEditor(look); });
        on("QVMenu47_09", [this] { showJoinLimits(look); });
        on("QVMenu47_10", [this] { refuseAll(); });
        on("QVMenu47_11", [this] { leave(); });
        on("QVMenu47_20", [] { ShowRuleTip(TOWN_UNION_RULES); });
        on("QVMenu47_21", [] { showRedPackets(); });
        onRow("QVMenu47_51", [this](int row) { review(row, true); });
        onRow("QVMenu47_52", [this](int row) { review(row, false); });
        onRow("QVMenu47_60", [this](int row) { showMemberInfo(look, row); });
        hearMemberAnswers();
        runTopBar(*this);
    }

    void refresh() override {
        constexpr std::array TABS{"information", "ranking", "reviewing", "log"};
        selectTab("tab", mode);
        for (size_t n = 0; n < TABS.size(); ++n) child(TABS[n])->visible = int(n) + 1 == mode;
        showUnionHead(*child("head"), look);
        int64_t given = 0;
        for (const UnionMember& member : holder.memberInfo) given += member.experienceGiven;
        child<Label>("stock")->set("总贡献:" + std::to_string(given) + "  物资:" + std::to_string(own().supplies));
        child("leading")->visible = CheckPermission(RIGHT_RED_PACKETS);
        child("leave")->visible = !CheckPermission(RIGHT_DISSOLVE);
        child("waiting")->visible = CheckPermission(RIGHT_REVIEW) && !holder.requestInfo.empty();
        showMembers();
        showBehind(*child("courtyard"), *child<TableView>("members"));
        showRanking();
        showApplicants();
        showLog();
    }

private:
    int mode;
};

}  // namespace

void gui47Init(int type, int mode, const Value& info) {
    if (type == 2) return showOlderUnionList(info);
    gui47Data->setUnionInfo(info);
    openView<UnionHall>(std::clamp(mode, 1, 4));
}
