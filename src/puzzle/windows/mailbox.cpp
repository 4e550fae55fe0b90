// The mails in one list: rewards, notes, and the friends' gifts and applications.
#include "puzzle/progress.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "social/mail_contents.h"
#include "social/mail_mgr.h"
#include "social/social_mgr.h"
#include "ui/toast.h"
#include "ui/view.h"
#include "ui/window_fit.h"

namespace puzzle {
namespace {

// The list is a copy that refresh() takes from the mail manager. The row handlers index that same
// copy, so the rows on screen and the vector must change together. Taking a mail only sends a
// request; the gains and tips appear when the callbacks report error 0.
class MapMailView : public View {
public:
    MapMailView() : View("PuzzleMail", "mailScene") {
        onRow("take", &MapMailView::take);
        // Refusing an application is no request of its own: the mail is simply deleted. Rows count
        // from 1, hence the subtraction.
        onRow("refuse", [this](int row) { GetMailMgr().delOneMail(mails[size_t(row - 1)].UID); });
        fill(getOneMailCallback, [](int64_t error, const Value& extra) {
            if (error == 0) showGains(extra);
        });
        fill(receivePowerCallback, [](int64_t error) {
            if (error == 0) showTip("收到了好友的能量");
        });
        fill(acceptFriendCallback, [](int64_t error) {
            if (error == 0) showTip("你们成为好友了");
        });
        watch(GetMailMgr());
    }

    void refresh() override {
        mails = getAllMailsWithType({MAIL_TYPE_FRIEND, MAIL_TYPE_STAMINA, MAIL_TYPE_SYS, MAIL_TYPE_SYS2,
                                     MAIL_TYPE_DEL_FRINEND, MAIL_TYPE_SYS3});
        // There is at least one row: with no mails, max(0, 1) gives a single row, in which fillRow
        // shows the "none" part.
        showRows("mails", std::max<size_t>(mails.size(), 1), &MapMailView::fillRow);
    }

private:
    // The window gets its size only once, so that the buttons don't move while the player takes the mails.
    void opened() override {
        // The rows must be there before the window is fitted to them.
        refresh();
        fitWindowToRows(*child("body"), *child<TableView>("mails"));
    }

    void fillRow(Node& node, int row) {
        node.child("none")->visible = mails.empty();
        node.child("letter")->visible = !mails.empty();
        // The placeholder row has no mail behind it, so mails[0] must not be read.
        if (mails.empty()) return;
        const MailRecord& mail = mails[size_t(row - 1)];
        const bool applies = mail.type == MAIL_TYPE_FRIEND, gives = mail.type == MAIL_TYPE_STAMINA;
        const SpecialMail contents = mailContents(mail);
        node.child<Label>("subject")->set(applies || gives ? mail.sender_name : mailTitle(mail));
        node.child<Label>("words")->set(applies ? "想和您成为好友" : gives ? "送来了能量" : contents.text);
        const auto icon = node.child<Plate>("icon");
        // Only the first reward of a mail is pictured. The plain glyph clears the count, since an
        // earlier reward in the same row may have left a number.
        if (gives) showReward(*icon, STAMINA);
        else if (!applies && !contents.rewards.empty()) showReward(*icon, contents.rewards.front());
        else icon->show(applies ? "glyph:shaking-hands" : "glyph:envelope", 3), icon->setCount("");
        // The wording follows the choice made in take(): accept, delete or collect. Change both
        // together, or the button promises something else than it does.
        node.child<Button>("take")->setText(applies ? "同意" : isTextMail(mail) ? "删除" : "领取");
        node.child("refuse")->visible = applies;
    }

    // Applications and energy are tested first, since they go to the social manager; of the rest,
    // a text mail holds nothing to collect and is deleted.
    void take(int row) {
        const MailRecord& mail = mails[size_t(row - 1)];
        if (mail.type == MAIL_TYPE_FRIEND) GetSocialMgr().AcceptFriend(mail.UID);
        else if (mail.type == MAIL_TYPE_STAMINA) GetSocialMgr().ReceivePower(mail.UID);
        else if (isTextMail(mail)) GetMailMgr().delOneMail(mail.UID);
        else GetMailMgr().getOneMail(mail.UID, true);
    }

    std::vector<MailRecord> mails;
};

}  // namespace

void PuzzleWin06_init() { openView<MapMailView>(); }

}  // namespace puzzle
