#include "guild/union/union_rows.h"

#include "engine/label.h"
#include "engine/sprite.h"
#include "engine/widgets.h"
#include "guild/union/union_rules.h"
#include "net/player.h"
#include "profile/player_base.h"
#include "runtime/game_clock.h"
#include "ui/display.h"

namespace {

std::string unionSizeText(const UnionSummary& one) {
    return std::to_string(one.members) + "/" + std::to_string(one.capacity);
}

std::string joinTypeName(int64_t limitType) {
    return std::array{"自由加入", "申请加入", "禁止加入"}[size_t(limitType)];
}

std::string presenceText(const UnionMember& member) {
    if (member.lastLogin == 0) return "--";
    return member.lastLogout <= member.lastLogin ? "在线" : getTimeFromSeconed(gameTime() - member.lastLogout).ago;
}

void showUnionBasics(Node& row, const UnionSummary& one, UnionLook look) {
    row.child<Sprite>("logo")->show(unionLogoPicture(one.logo, look));
    row.child<Label>("name")->set(one.name);
    row.child<Label>("level")->set(unionLevelText(one.level));
}

}  // namespace

std::string unionLogoPicture(int64_t logo, UnionLook look) {
    if (look == UnionLook::Live) return "SMCommon10_0" + std::to_string(logo) + ".png";
    return (logo + 7 < 10 ? "QVUI27_0" : "QVUI27_") + std::to_string(logo + 7) + ".png";
}

std::string unionPostName(int64_t post) {
    return post == UNION_LEADER ? "团长" : post == UNION_DEPUTY ? "副团长" : "团员";
}

std::string joinConditionText(int64_t limitType) { return "申请条件:" + joinTypeName(limitType); }

void showUnionSummary(Node& row, const UnionSummary& one, UnionLook look) {
    showUnionBasics(row, one, look);
    row.child<Label>("id")->set("ID:" + std::to_string(one.id));
    row.child<Label>("size")->set(unionSizeText(one));
    row.child<Label>("limit")->set("需要主公等级:" + std::to_string(one.limitLv) + "级");
    row.child<Label>("type")->set(one.members >= one.capacity ? "人数已满" : joinTypeName(one.limitType));
    row.child<Label>("notice")->set(one.notice);
}

void showUnionPlace(Node& row, int place, UnionLook look) {
    const bool medal =
        look == UnionLook::Live ? showMedal(row, place, "SMGUI18", 40) : showMedal(row, place, "QVUI47", 36);
    row.child<Label>("number")->set(medal ? "" : std::to_string(place));
}

void showUnionRank(Node& row, int rank, const UnionSummary& one, UnionLook look) {
    showUnionBasics(row, one, look);
    showUnionPlace(row, rank, look);
    row.child<Label>("leader")->set("团长:" + one.leader);
    row.child<Label>("strength")->set("战斗力:" + shortCount(one.strength));
}

void showUnionMember(Node& row, const UnionMember& member) {
    SetAvatar(*row.child<Sprite>("face"), member.id, member.face);
    row.child<Label>("name")->set(member.name);
    row.child<Label>("level")->set(unionLevelText(member.level));
    row.child<Label>("post")->set(unionPostName(member.post));
    row.child<Label>("post")->colour = colourOf(member.post == UNION_MEMBER ? "grey" : "red");
    row.child<Label>("given")->set("贡献:" + std::to_string(member.contribution) +
                                   "  今日:" + std::to_string(member.contributionToday));
    row.child<Label>("presence")->set(presenceText(member));
    row.child("self")->visible = member.id == g_client.GetPlayerId();
}

void showUnionApplicant(Node& row, const UnionApplicant& applicant) {
    SetAvatar(*row.child<Sprite>("face"), applicant.id, applicant.face);
    row.child<Label>("name")->set(applicant.name);
    row.child<Label>("level")->set(unionLevelText(applicant.level));
    row.child<Label>("strength")->set("战斗力:" + shortCount(applicant.strength));
    row.child<Label>("time")->set(getTimeFromSeconed(gameTime() - applicant.time).ago);
}

void showUnionLogRow(Node& row, const UnionLogRow& entry) {
    row.child("dayStrip")->visible = entry.isDay;
    row.child<Label>("day")->set(entry.isDay ? entry.text : "");
    row.child<Label>("time")->set(entry.time);
    std::string marked;
    for (const auto& [text, kind] : getMessageSegments(entry.isDay ? "" : entry.text))
        marked +=
            kind == UnionLogPiece::Plain ? text : (kind == UnionLogPiece::Name ? "[amber]" : "[jade]") + text + "[/]";
    row.child<Label>("words")->set(marked);
}

void showUnionHead(Node& head, UnionLook look) {
    const UnionHolder& holder = holderOf(look);
    const OwnUnion& own = holder.selfUnion;
    showUnionBasics(head, own, look);
    showUnionExperience(head, own);
    head.child<Label>("id")->set("ID:" + std::to_string(own.id));
    head.child<Label>("leader")->set("团长:" + own.leader);
    head.child<Label>("size")->set("成员:" + unionSizeText(own));
    head.child<Label>("rank")->set("排名:" + std::to_string(holder.selfRank));
}

void showUnionExperience(Node& within, const OwnUnion& own) {
    const int64_t needed = UnionLvTab[own.level];
    const bool top = own.level >= topUnionLevel();
    within.child<Label>("level")->set(unionLevelText(own.level));
    auto bar = within.child<Progress>("experience");
    bar->part = top ? 1 : std::min(double(own.experience) / double(needed), 1.);
    bar->child<Label>("text")->set(top ? "已满级" : goalText(own.experience, needed));
}
