#include "guild/union/union_window.h"

#include "guild/union/union_member.h"
#include "guild/union/union_rows.h"
#include "net/player.h"
#include "ui/confirm.h"
#include "ui/toast.h"

UnionWindow::UnionWindow(UnionLook look, const std::string& layout, const std::string& stackName)
    : View(layout, stackName.empty() ? layout : stackName),
      look(look),
      holder(holderOf(look)),
      shownIntake(holder.intakes),
      shownPost(GetBasicInfo().unit.unionPost) {
    takeIn(UnionChangedCallBack);
    repeatEvery(0, [this] {
        const BasicRecord& player = GetBasicInfo().unit;
        const bool isNew = std::exchange(shownIntake, holder.intakes) != holder.intakes,
                   mayOther = std::exchange(shownPost, player.unionPost) != player.unionPost;
        // A player who has just left the union sees another message, which this one doesn't replace.
        if (player.unionID == 0) after(0, [this] { showTip("主公已不在军团中"), close(); });
        else if (isNew || mayOther) refresh();
    });
}

void UnionWindow::takeIn(Slot<Value>& slot, const std::string& toast) {
    fill(slot, [this, toast](const Value& answer) {
        if (!toast.empty()) showTip(toast);
        holder.setUnionInfo(answer);
    });
}

bool UnionWindow::allowed(UnionRight right, const std::string& refusal) {
    if (!CheckPermission(right)) showTip(refusal);
    return CheckPermission(right);
}

// ---- Members and applicants

void UnionWindow::hearMemberAnswers() {
    fill(DeleteUnionMemberCallBack, [this](const Value& answer) {
        closeMemberInfo();
        if (flag(field(answer, "selfFlag"))) return showTip("成功退出该军团");
        showTip("踢出成功");
        holder.setUnionInfo(answer);
    });
    fill(ChangeUnionMemberPostCallBack, [this](const Value& answer, bool promoted) {
        closeMemberInfo();  // members are sorted by posts, so the window would now show another member
        showTip(promoted ? "升职成功" : "降职成功");
        holder.setUnionInfo(answer);
    });
    fill(DeleteUnionCallBack, [] { showTip("解散成功"); });
    takeIn(UnionReviewedCallBack);
}

void UnionWindow::leave() {
    if (const int place = holder.placeOf(g_client.GetPlayerId()))
        showEnterTip("主公您确定要退出当前的军团吗？", {}, [place] { LeaveUnion(place); });
}

void UnionWindow::dissolve() {
    if (!allowed(RIGHT_DISSOLVE)) return;
    if (holder.memberInfo.size() > 1) return showTip("您必须将团长职位传给其他成员才能离开军团");
    showEnterTip("您确定要解散军团吗？", {}, DeleteUnion);
}

void UnionWindow::review(int place, bool accepted) {
    if (!allowed(RIGHT_REVIEW)) return;
    if (accepted && own().members >= own().capacity) return showTip("军团人数已满");
    UnionReviewed(place, accepted, holder.requestInfo.at(size_t(place - 1)).id);
}

void UnionWindow::refuseAll() {
    if (!allowed(RIGHT_REVIEW)) return;
    if (holder.requestInfo.empty()) return showTip("还没有任何人申请加入军团~");
    showEnterTip("您确定要拒绝全部申请吗？\n玩家1天内不可重复申请同一个军团。", {}, DeleteUnionRequestions);
}

// ---- Lists of members, unions and the log. Each list keeps a copy of its rows, because the data may change before the
// next refresh

void UnionWindow::showMembers() {
    showRows("members", holder.memberInfo.size(),
             [rows = holder.memberInfo](Node& node, int row) { showUnionMember(node, rows[size_t(row - 1)]); });
}

void UnionWindow::showRanking() {
    showRows("ranking", holder.unions.size(),
             [this, rows = holder.unions](Node& node, int row) mutable { showUnionRank(node, row, rows[row], look); });
}

void UnionWindow::showLog() {
    const auto rows = handleMessageAndSort(own().message, look == UnionLook::Live);
    showRows("log", rows.size(), [rows](Node& node, int row) { showUnionLogRow(node, rows[size_t(row - 1)]); });
}

void UnionWindow::showApplicants() {
    child<Label>("condition")->set(joinConditionText(own().limitType));
    child("nobody")->visible = holder.requestInfo.empty();
    showRows("applicants", holder.requestInfo.size(),
             [rows = holder.requestInfo](Node& node, int row) { showUnionApplicant(node, rows[size_t(row - 1)]); });
}

void withOwnUnion(UnionLook look, std::function<void()> then) {
    GetUnionInfoCallBack.fillOnce([look, then](const Value& answer) {
        holderOf(look).setUnionInfo(answer);
        if (holderOf(look).selfUnion.id != 0) then();
        else showTip("主公还没有加入军团");
    });
    GetUnionInfo(0, 1, UNION_PAGE);
}
