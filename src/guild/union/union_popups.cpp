#include "guild/union/union_popups.h"

#include "dialogs/purchases.h"
#include "dialogs/top_bar.h"
#include "engine/action.h"
#include "engine/audio.h"
#include "guild/union/union_rows.h"
#include "guild/union/union_window.h"
#include "modes/challenges/attempts.h"
#include "profile/cooldown.h"
#include "ui/confirm.h"
#include "ui/toast.h"

namespace {

class JoinLimitsView : public UnionWindow {
public:
    explicit JoinLimitsView(UnionLook look)
        : UnionWindow(look, look == UnionLook::Live ? "SMGui18.05" : "QVGui47.05"),
          type(int(own().limitType)),
          level(int(own().limitLv)) {
        const bool live = look == UnionLook::Live;
        const std::string handler = live ? "SMGui1805_0" : "QVMenu4705_0";
        on(handler + (live ? "1" : "2"), [this] {
            if (allowed(RIGHT_LIMIT)) SetUnionJoinLimit(type, level);
        });
        on(handler + (live ? "2" : "1"), &JoinLimitsView::close);
        on(handler + "3", [this] { change(-1, 0); });
        on(handler + "4", [this] { change(1, 0); });
        on(handler + "5", [this] { change(0, -1); });
        on(handler + "6", [this] { change(0, 1); });
        fill(SetUnionJoinLimitCallBack, [this](const Value& answer) {
            showTip("修改成功");
            holder.setUnionInfo(answer);
            close();
        });
    }

    void refresh() override {
        child<Label>("type")->set(std::array{"允许任何人加入", "申请加入", "禁止任何人加入"}[size_t(type)]);
        child<Label>("level")->set(level == 0 ? "无限制" : unionLevelText(level));
    }

private:
    void change(int ofType, int ofLevel) {
        type = (type + ofType + 3) % 3;
        level = std::clamp(level + ofLevel, 0, UNION_TOP_LIMIT);
        refresh();
    }

    int type, level;
};

// Edits the union's notice. The text field has only one line and is hidden; a label shows its text with line breaks.
class NoticeEditor : public UnionWindow {
public:
    explicit NoticeEditor(UnionLook look) : UnionWindow(look, look == UnionLook::Live ? "SMGui18.11" : "QVGui47.07") {
        child<TextField>("field")->text = own().notice;
        on("SMGui1811_01", &NoticeEditor::close);
        on("SMGui1811_02", [this] { SetUnionNotice(child<TextField>("field")->text); });
        fill(SetUnionNoticeCallBack, [this](const Value& record) {
            showTip("编辑成功");
            holder.setSelfUnion(record);
            close();
        });
        repeatEvery(0, &NoticeEditor::mirror);
    }

private:
    void mirror() {
        const auto typed = child<TextField>("field");
        const std::string words = typed->text + typed->composing;
        child<Label>("mirror")->set(typed->focused() ? words + "_" : words.empty() ? "请输入军团公告" : words);
        child<Label>("mirror")->colour = colourOf(words.empty() ? "grey" : "ink");
    }
};

class LogoPicker : public View {
public:
    LogoPicker(UnionLook look, int first, std::function<void(int)> chosen)
        : View(layoutOf(look), layoutOf(look)), selected(first) {
        for (int logo = 1; logo <= UNION_LOGOS; ++logo)
            child<Sprite>("picture" + std::to_string(logo))->show(unionLogoPicture(logo, look));
        on("selectLogo", [this](int logo) {
            selected = logo;
            refresh();
        });
        on("takeLogo", [this, chosen] { chosen(selected); });
        fill(ChangeUnionLogoCallBack, [this, look](const Value& answer) {
            holderOf(look).setUnionInfo(answer);
            close();
        });
    }

    void refresh() override {
        for (int logo = 1; logo <= UNION_LOGOS; ++logo)
            child("mark" + std::to_string(logo))->visible = logo == selected;
    }

private:
    static std::string layoutOf(UnionLook look) { return look == UnionLook::Live ? "SMGui35.01" : "QVGui47.10"; }
    int selected;
};

class DonationView : public UnionWindow {
public:
    explicit DonationView(UnionLook look) : UnionWindow(look, look == UnionLook::Live ? "SMGui18.10" : "QVGui47.20") {
        on("SMGui1810_01", &DonationView::close);
        on(look == UnionLook::Live ? "SMGui1810_02" : "QVMenu4720_01", &DonationView::donate);
        fill(AddUnionExpCallBack, &DonationView::donated);
        watch(GetCooldownMgr());
        if (look == UnionLook::Older) runTopBar(*this);
    }

    void refresh() override {
        showUnionExperience(*this, own());
        for (int kind : {DONATE_MONEY, DONATE_DIAMONDS}) {
            const std::string n = std::to_string(kind), gain = std::to_string(donationOf(kind).gain);
            child<Label>("cost" + n)
                ->set(std::to_string(donationOf(kind).price) + (kind == DONATE_MONEY ? "金币" : "钻石"));
            const bool grows = own().level < topUnionLevel();
            child<Label>("gain" + n)->set((grows ? "军团经验+" + gain + "\n" : "") + "军团币+" + gain);
        }
        child<Label>("left")->set("剩余捐献次数:" + std::to_string(left()) + "/" + std::to_string(DONATIONS_A_DAY));
        child<Label>("points")->set("军团币:" + std::to_string(GetBasicInfo().unit.unionPoint));
    }

private:
    static int64_t left() { return DONATIONS_A_DAY - valueOfEvent(COOL_UNION_DONATION); }

    void donate(int kind) {
        // A player who can't donate any more today isn't sent to buy coins or diamonds for it.
        if (left() <= 0) return showTip("今日捐献次数已达上限");
        const int64_t price = donationOf(kind).price;
        if (kind == DONATE_MONEY && look == UnionLook::Live && GetBasicInfo().unit.Money < price)
            return showTip("金币不足");
        if (!(kind == DONATE_MONEY ? checkMoney(price) : checkGold(price))) return;
        auto give = whileOpen([this, kind] { AddUnionExp(donationType = kind); });
        // Players need a day or more to earn the coins for a donation. The diamonds are few.
        if (kind == DONATE_MONEY) ShowMoeyCostTip("是否捐献金币？", price, {}, give);
        else give();
    }

    void donated(const Value& answer) {
        const int64_t levelBefore = own().level;
        showTip("捐献成功，军团币+" + std::to_string(donationOf(donationType).gain));
        holder.setUnionInfo(answer);
        playEffect(own().level > levelBefore ? "level_up" : "coin");
        child("gift" + std::to_string(donationType))->run(sequence({scaleTo(.12, 1.3), scaleTo(.2, 1)}));
    }

    int donationType = DONATE_MONEY;
};

}  // namespace

void showJoinLimits(UnionLook look) {
    if (!CheckPermission(RIGHT_LIMIT)) return showTip("你没权限");
    openView<JoinLimitsView>(look);
}

void showNoticeEditor(UnionLook look) {
    if (!CheckPermission(RIGHT_NOTICE)) return showTip("你没权限");
    openView<NoticeEditor>(look);
}

void showLogoChange(UnionLook look) {
    if (!CheckPermission(RIGHT_NAME)) return showTip("您没有权限");
    openView<LogoPicker>(look, int(holderOf(look).selfUnion.logo), ChangeUnionLogo);
}

void showAvatarTip(int selected, std::function<void(int logo)> chosen) {
    openView<LogoPicker>(UnionLook::Live, selected, [chosen](int logo) {
        chosen(logo);
        closeAvatarTip();
    });
}

void closeAvatarTip() { closeView<LogoPicker>(); }

void showUnionDonation(UnionLook look) { openView<DonationView>(look); }
