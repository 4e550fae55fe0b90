#include "guild/union/older/red_packets.h"

#include "dialogs/top_bar.h"
#include "engine/action.h"
#include "engine/audio.h"
#include "guild/union/union_rows.h"
#include "guild/union/union_window.h"
#include "modes/challenges/attempts.h"
#include "profile/cooldown.h"
#include "profile/player_base.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/window_fit.h"

namespace {

class PacketTakersView : public UnionWindow {
public:
    explicit PacketTakersView(int kind) : UnionWindow(UnionLook::Older, "QVGui47.37"), kind(kind) {}

    void refresh() override {
        const int64_t sum = flagOfEvent(COOL_UNION_RED_CUMU, kind - 1);
        child<Label>("sum")->set("我累计领取:" + currencyText(sum, 10000));
        showRows("takers", holder.memberInfo.size(), [this, takers = holder.takers(kind)](Node& node, int row) {
            const UnionMember& taker = takers[size_t(row - 1)];
            showUnionPlace(node, row, look);
            SetAvatar(*node.child<Sprite>("face"), taker.id, taker.face);
            node.child<Label>("name")->set(taker.name);
            node.child<Label>("taken")->set(taker.taken[size_t(kind - 1)]);
        });
        fitWindowToRows(*child("body"), *child<TableView>("takers"));
    }

private:
    const int kind;
};

class PacketAutoModeView : public UnionWindow {
public:
    PacketAutoModeView() : UnionWindow(UnionLook::Older, "QVGui47.36") {
        on("switchAutoMode", [this](int kind) {
            std::string flags = own().autoMode;
            char& one = flags[size_t(kind - 1)];
            one = one == '1' ? '0' : '1';
            if (CheckPermission(RIGHT_RED_PACKETS)) SetUnionAutoMode(flags);
        });
        takeIn(SetUnionAutoModeCallBack, "设置自动模式成功，次日开始生效");
    }

    void refresh() override {
        for (int kind = 1; kind <= PACKET_KINDS; ++kind) {
            child<Button>("switch" + std::to_string(kind))->selected = own().autoMode[size_t(kind - 1)] == '1';
            child<Label>("cost" + std::to_string(kind))
                ->set("每日消耗物资" + std::to_string(packetCost(kind, own().level)));
        }
    }
};

class RedPacketsView : public UnionWindow {
public:
    RedPacketsView() : UnionWindow(UnionLook::Older, "QVGui47.34") {
        on("showAutoMode", [] { openView<PacketAutoModeView>(); });
        on("handOutPackets", &RedPacketsView::handOut);
        on("openPacket", &RedPacketsView::take);
        takeIn(OfferUnionRedPacketCallBack, "红包发放成功");
        fill(GetUnionRedPacketCallBack, &RedPacketsView::taken);
        runTopBar(*this);
    }

    void refresh() override {
        child<Label>("supplies")->set("军团物资:" + std::to_string(own().supplies));
        child("auto")->visible = CheckPermission(RIGHT_RED_PACKETS);
        for (int kind = 1; kind <= PACKET_KINDS; ++kind) showPacket(kind);
    }

private:
    int64_t left(int kind) const { return own().packetsLeft[size_t(kind - 1)]; }
    static bool hasTaken(int kind) { return flagOfEvent(COOL_UNION_RED, kind - 1) > 0; }

    void showPacket(int kind) {
        const std::string n = std::to_string(kind);
        const bool out = left(kind) != NOT_HANDED_OUT, leads = CheckPermission(RIGHT_RED_PACKETS),
                   open = out && hasTaken(kind);
        child<Sprite>("envelope" + n)->show(open ? "union.packet.open" : "union.packet");
        child("envelope" + n)->opacity = !out || (left(kind) == 0 && !open) ? .5 : 1;
        child("gift" + n)->position.y = open ? 88 : 30;
        child("takenMark" + n)->visible = open;
        child("details" + n)->visible = out;
        child("wait" + n)->visible = !out && !leads;
        child("handOut" + n)->visible = !out && leads;
        child("handOut" + n)->child<Label>("price")->set("物资" + std::to_string(packetCost(kind, own().level)));
        const auto takers = holder.takers(kind);
        const bool anybody = !takers.empty() && takers[0].taken[size_t(kind - 1)] > 0;
        child<Label>("details" + n)
            ->set("剩余" + std::to_string(left(kind)) + "/" + std::to_string(own().packetsHandedOut[size_t(kind - 1)]) +
                  "个\n手气最佳:" + (anybody ? takers[0].name : "无"));
    }

    void handOut(int kind) {
        if (left(kind) != NOT_HANDED_OUT) return showTip("该类型红包今日已经发送");
        if (own().supplies < packetCost(kind, own().level)) return showTip("分发该红包所需物资不足");
        OfferUnionRed(kind);
    }

    void take(int kind) {
        if (left(kind) == NOT_HANDED_OUT) showTip("快去喊团长来发红包！");
        else if (hasTaken(kind)) openView<PacketTakersView>(kind);
        else if (left(kind) == 0) showTip("主公，红包已被抢光，明天请起早！");
        else GetUnionRed(kind);
    }

    void taken(const Value& answer) {
        constexpr std::array TOASTS{"领取龙魂红包，获得龙魂碎片x", "领取金币红包，获得金币x",
                                    "领取钻石红包，获得钻石x"};
        holder.setUnionInfo(answer);
        const int64_t kind = integer(field(answer, "index"));
        if (kind < 1 || kind > PACKET_KINDS) return;
        showTip(TOASTS[size_t(kind - 1)] + std::to_string(integer(field(answer, "getReward"))) +
                (kind == 1 ? "个" : ""));
        playEffect("coin");
        auto gift = child("gift" + std::to_string(kind));
        gift->scale = {0, 0};
        gift->run(sequence({ease(Ease::BackOut, scaleTo(.35, 1.5)), scaleTo(.25, 1)}));
    }
};

}  // namespace

void showRedPackets() {
    if (gui47Data->selfUnion.level < UNION_REWARDS_LEVEL) return showTip("军团2级开放红包功能");
    openView<RedPacketsView>();
}
