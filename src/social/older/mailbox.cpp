#include "social/older/mailbox.h"

#include "dialogs/reward.h"
#include "dialogs/reward_cells.h"
#include "dialogs/top_bar.h"
#include "social/mail_contents.h"
#include "social/mail_mgr.h"
#include "ui/view.h"

namespace {

// The town's mailbox: the list of mails, and the selected mail below it.
class Mailbox : public View {
public:
    Mailbox() : View("QVGui48", "gui48Table.gamelayer") {
        on("leaveMailbox", &View::close);
        onRow("QVMenu48_11", &Mailbox::choose);
        on("QVMenu48_01", [this] { GetMailMgr().getOneMail(chosen, true); });
        fill(getOneMailCallback, [](int64_t error, const Value& answer) {
            const Value& rewards = field(answer, "rewardTab");
            if (!refused(error) && !rewards.empty()) ShowRewardTip(rewards);
        });
        watch(GetMailMgr());
        runTopBar(*this, true);
    }

    // Mails keep their position while the window is open, even after they were read.
    void refresh() override {
        std::erase_if(listed, [](int64_t uid) { return !GetMailMgr().getUnit(uid); });
        for (auto& mail : getAllMailsWithType({MAIL_TYPE_SYS, MAIL_TYPE_SYS2, MAIL_TYPE_SYS3, MAIL_TYPE_DEL_FRINEND}))
            if (!std::ranges::count(listed, mail.UID)) listed.push_back(mail.UID);
        child("empty")->visible = listed.empty();
        child("desk")->visible = !listed.empty();
        showRows("mails", listed.size(), &Mailbox::showRow);
        showChosen();
    }

private:
    void showRow(Node& node, int row) {
        const MailRecord mail = getCommonMailDataWithUID(listed[size_t(row - 1)]).value_or(MailRecord{});
        node.child<Button>("open")->selected = mail.UID == chosen;
        node.child<Sprite>("envelope")->show(mailIsOpen(mail) ? "QVUI48_08.png" : "QVUI48_07.png");
        node.child<Label>("subject")->set(mailTitle(mail));
        node.child<Label>("time")->set(mailTimeText(mail.send_time));
        node.child("attachment")->visible = !isTextMail(mail);
    }

    void showChosen() {
        const MailRecord* mail = GetMailMgr().getUnit(chosen);
        const bool shown = mail && mailIsOpen(*mail);
        child("letter")->visible = shown;
        child("hint")->visible = !shown;
        if (!shown) return;
        const SpecialMail contents = mailContents(*mail);
        child<Label>("heading")->set(mail->type == MAIL_TYPE_DEL_FRINEND ? "好友邮件" : mailTitle(*mail));
        child<Label>("words")->set(contents.text);
        showRewardCells(*child("letter"), "reward", contents.rewards);
        child("claim")->visible = !isTextMail(*mail);
    }

    void choose(int row) {
        chosen = listed[size_t(row - 1)];
        if (const MailRecord* mail = GetMailMgr().getUnit(chosen); mail && !mailIsOpen(*mail))
            GetMailMgr().getOneMail(chosen, false, row);
        refresh();
    }

    std::vector<int64_t> listed;
    int64_t chosen = 0;
};

}  // namespace

void gui48Init() { openView<Mailbox>(); }
