#include "guild/union/union_member.h"

#include "guild/union/union_rows.h"
#include "guild/union/union_window.h"
#include "heroes/hero_constants.h"
#include "heroes/hero_looks.h"
#include "items/item_looks.h"
#include "profile/player_base.h"
#include "runtime/repository.h"
#include "social/friend_list.h"
#include "social/social_mgr.h"
#include "ui/confirm.h"
#include "ui/toast.h"

namespace {

class UnionMemberView : public UnionWindow {
public:
    UnionMemberView(UnionLook look, const UnionMember& shown)
        : UnionWindow(look, look == UnionLook::Live ? "SMGui18.08.01" : "QVGui47.02", "gui47Table.memberLayer"),
          member(shown) {
        const bool live = look == UnionLook::Live;
        on(live ? "SMGui1808_01" : "QVMenu04_21", &UnionMemberView::close);
        on(live ? "SMGui1808_02" : "QVMenu04_22", [this] { GetSocialMgr().MakeFriend(member.id); });
        on(live ? "SMGui1808_03" : "QVMenu04_23", &UnionMemberView::kick);
        on(live ? "SMGui1808_04" : "QVMenu04_24", &UnionMemberView::promote);
        on(live ? "SMGui1808_05" : "QVMenu04_25", &UnionMemberView::demote);
        watch(GetSocialMgr());
    }

    // Other players can change the list, so the member may have another position or post, or may have left.
    void refresh() override {
        if (place() == 0) return close();
        member = *holder.member(place());
        SetAvatar(*child<Sprite>("face"), member.id, member.face);
        child<Label>("name")->set(member.name);
        child<Label>("level")->set(unionLevelText(member.level));
        child<Label>("strength")->set("战斗力:" + std::to_string(member.strength));
        child<Label>("given")->set("贡献:" + std::to_string(member.contribution));
        child<Label>("post")->set("职位:" + unionPostName(member.post));
        if (look == UnionLook::Older && isEnsign(member.ensign))
            child<Label>("ensign")->set("龙魂" + std::to_string(member.ensign - EnsignStartDataID) + "阶 " +
                                        unionLevelText(member.ensignLevel));
        for (size_t n = 0; n < 6; ++n)
            showHero(*child("hero" + std::to_string(n + 1)),
                     n < member.lineUp.size() ? member.lineUp[n] : UnionMember::Hero{});
        child("manage")->visible = !isSelf() && CheckPermission(RIGHT_REMOVE);
        child("befriend")->visible = !isSelf() && !getCommonSocialDataWithPlayerID(member.id);
        if (!child("manage")->visible) child("befriend")->position.x = child("body")->size.w / 2;
    }

private:
    int place() const { return holder.placeOf(member.id); }
    bool isSelf() const { return member.id == GetPlayerBase().GetPlayerId(); }

    void showHero(Node& cell, const UnionMember::Hero& hero) const {
        const auto data = Repository.Card[hero.dataId];
        cell.visible = bool(data);
        if (!data) return;
        const bool live = look == UnionLook::Live;
        auto plate = cell.child<Plate>("plate");
        const int quality = live ? data->Star : GetCardShowQuality(int(hero.quality)).tier;
        plate->show(GetCardAvatar(data->ID), quality);
        plate->setStars(data->Star);
        plate->setLevel(live ? "+" + std::to_string(hero.advanced) : "");
        cell.child<Label>("heroLevel")->set((live ? "+" : "Lv.") + std::to_string(hero.level));
        writeInQuality(*cell.child<Label>("heroName"), data->Name, quality);
    }

    void kick() {
        if (!allowed(RIGHT_REMOVE)) return;
        if (member.post == UNION_LEADER) return showTip("不可踢出团长！");
        showEnterTip("您要将" + member.name + "踢出军团吗？", {},
                     whileOpen([this] { DeleteUnionMember(place(), member.id); }));
    }

    void promote() {
        if (!allowed(RIGHT_POSTS)) return;
        if (member.post == UNION_LEADER) return showTip("不可对自己传职!");
        showEnterTip(member.post == UNION_DEPUTY ? "您要与副团长交换职位吗?" : "您要将该成员升为副团长吗?", {},
                     whileOpen([this] { ChangeUnionMemberPost(true, place(), member.id); }));
    }

    void demote() {
        if (!allowed(RIGHT_POSTS)) return;
        if (member.post != UNION_DEPUTY) return showTip("不可降职！");
        showEnterTip("您要将副团长降职吗？", {},
                     whileOpen([this] { ChangeUnionMemberPost(false, place(), member.id); }));
    }

    UnionMember member;
};

}  // namespace

void showMemberInfo(UnionLook look, int place) {
    if (const UnionMember* member = holderOf(look).member(place)) openView<UnionMemberView>(look, *member);
}

void closeMemberInfo() { closeView<UnionMemberView>(); }
