#include "social/mail_screen.h"

#include "dialogs/currencies.h"
#include "dialogs/reward.h"
#include "dialogs/tooltip.h"
#include "runtime/game_clock.h"
#include "runtime/openers.h"
#include "social/mail_contents.h"
#include "social/mail_mgr.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

void showAttachment(Plate& plate, const Reward& reward) {
    if (const auto look = reward.id ? lookOf(reward.id) : std::nullopt) plate.show(look->picture, look->quality);
    else plate.show(GetSF(RewardTypePic(reward.kind)));
    plate.setCount(displayUnit(reward.count));
}

void showClaimed(const Value& answer) {
    showTip("领取成功");
    if (const Value& rewards = field(answer, "rewardTab"); !rewards.empty())
        showBattleRewardLayerHorizon({}, {}, rewards);
}

class MailLetter : public View {
public:
    explicit MailLetter(const MailRecord& mail) : View("SMGui11.02", "SMGui11.02") {
        on("SMGui1102_01", &MailLetter::close);
        on("SMGui1102_02", [uid = mail.UID] { GetMailMgr().getOneMail(uid, true); });
        on("SMGui1102_03", [uid = mail.UID] { GetMailMgr().delOneMail(uid); });
        fill(getOneMailCallback, &MailLetter::claimed);
        fill(delOneMailCallback, &MailLetter::close);

        const SpecialMail contents = mailContents(mail);
        child<Label>("subject")->set(mailTitle(mail));
        child<Label>("time")->set(mailTimeText(mail.send_time));
        child("claim")->visible = !isTextMail(mail);
        child("delete")->visible = isTextMail(mail);
        showAttachments(contents.rewards);
        writeInWindow(*child<Label>("words"), contents.text);
    }

private:
    void showAttachments(const std::vector<Reward>& rewards) {
        constexpr size_t SLOTS = 6;
        constexpr double SLOT_WIDTH = 41, STRIP_HEIGHT = 50, STRIP_TOP = 100;
        const size_t count = std::min(rewards.size(), SLOTS);
        for (size_t n = 0; n < SLOTS; ++n) {
            auto slot = child<Button>("reward" + std::to_string(n + 1));
            slot->visible = n < count;
            if (n >= count) continue;
            slot->position.x += double(SLOTS - count) * SLOT_WIDTH / 2;
            showAttachment(*slot->child<Plate>("plate"), rewards[n]);
            addTip(slot, rewards[n]);
        }
        child("strip")->visible = count > 0;
        if (count == 0) stretchWindow(*child("body"), STRIP_TOP, -STRIP_HEIGHT);
    }

    void claimed(int64_t error, const Value& answer) {
        close();
        if (error == 0 && flag(field(answer, "delMail"))) showClaimed(answer);
    }
};

class MailLayer : public View {
public:
    MailLayer() : View("SMGui11", "MailLayer") {
        on("SMGui11_01", &MailLayer::close);
        on("SMGui11_02", [] { GetMailMgr().getAllMail({MAIL_TYPE_SYS, MAIL_TYPE_SYS2, MAIL_TYPE_SYS3}); });
        onRow("QVMenu1101_01", &MailLayer::read);
        fill(getAllMailCallback, [](const Value& answer) {
            // The answer lists the claimed mails. Unread letters and the news of ended friendships aren't claimed.
            if (at(answer, 1).is_null()) showTip("当前没有可领取的邮件");
            else showClaimed(answer);
        });
        watch(GetMailMgr());
    }

    void refresh() override {
        mails = getAllMailsWithType({MAIL_TYPE_SYS, MAIL_TYPE_SYS2, MAIL_TYPE_SYS3, MAIL_TYPE_DEL_FRINEND});
        const auto unread = std::ranges::count(mails, false, mailIsOpen);
        child("empty")->visible = mails.empty();
        child("mailGroup")->visible = !mails.empty();
        child("point")->visible = !std::ranges::all_of(mails, isTextMail);
        child<Label>("summary")->set("共" + std::to_string(mails.size()) + "封，未读" + std::to_string(unread) + "封");
        showRows("mails", mails.size(), &MailLayer::showMail);
        fitWindow();
    }

    void read(int row) {
        if (row < 1 || row > int(mails.size())) return showTip("没有这封邮件");
        const MailRecord& mail = mails[size_t(row - 1)];
        fill(getOneMailCallback, [mail](int64_t error, const Value& answer) {
            if (error != 0) return;
            if (flag(field(answer, "delMail"))) showTip("领取成功");
            openView<MailLetter>(mail);
        });
        GetMailMgr().getOneMail(mail.UID, false);
    }

private:
    // Gives the window the height of its mails, from three to six of them.
    void fitWindow() {
        constexpr double ROW = 49, ABOVE_BUTTONS = 60;
        auto list = child<TableView>("mails");
        const double by = ROW * double(std::clamp<size_t>(mails.size(), 3, 6)) - list->size.h;
        if (by == 0) return;
        stretchWindow(*child("body"), ABOVE_BUTTONS, by);
        list->size.h += by;
        list->reload();
    }

    void showMail(Node& node, int row) {
        const MailRecord& mail = mails[size_t(row - 1)];
        const std::vector<Reward> rewards = mailContents(mail).rewards;
        node.child<Sprite>("envelope")->show(mailIsOpen(mail) ? "SMGUI11_08.png" : "SMGUI11_07.png");
        node.child<Button>("open")->selected = !mailIsOpen(mail);
        node.child<Label>("subject")->set(mailTitle(mail));
        node.child<Label>("time")->set(mailTimeText(mail.send_time));
        node.child("attachment")->visible = !isTextMail(mail) && rewards.empty();
        for (size_t n = 0; n < 3; ++n) {
            auto plate = node.child<Plate>("plate" + std::to_string(n + 1));
            plate->visible = n < rewards.size();
            if (plate->visible) showAttachment(*plate, rewards[n]);
        }
    }

    std::vector<MailRecord> mails;
};

}  // namespace

void MailLayer_init() { openView<MailLayer>(); }

void closeMailLayer() {
    closeView<MailLetter>();
    closeView<MailLayer>();
}

void loadMailScreen() {
    bindOpener("MailLayer_init", [](const Words&) { MailLayer_init(); });
    bindOpener("QVMenu1101_01",
               [](const Words& values) { openView<MailLayer>()->read(int(wordNumber(values, 1, 1))); });
}
