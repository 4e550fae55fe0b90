#include "home/side_menu.h"

#include "engine/director.h"
#include "guild/union/my_union.h"
#include "guild/union/union_list.h"
#include "profile/basic_info.h"
#include "profile/red_points.h"
#include "profile/settings_screens.h"
#include "quests/guide/gates.h"
#include "shop/redeem_code.h"
#include "social/friends_screen.h"
#include "social/mail_mgr.h"
#include "social/mail_screen.h"
#include "social/messages_mgr.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {
class SideMenuView : public View {
public:
    SideMenuView() : View("SMGui10", "SMGui10") {
        on("SMGui10_01", &View::close);
        on("SMGui10_03", [this] { close(), MailLayer_init(); });
        on("SMGui10_05", [] { SMGui0129Init(); });
        on("SMGui10_06", SMGui10_06);
        on("SMGui10_09", [this] { close(), SettingLayer_init(director().scene()); });
        on("SMGui10_02", [this] {
            close();
            GetBasicInfo().unit.unionID == 0 ? UnionLayer_init() : MyUnionLayer_init();
        });
        watch(GetMailMgr());
        watch(GetMessageMgr());
        for (const char* shut : {"SMGui10_04", "SMGui10_07", "SMGui10_08"}) on(shut, [] { showTip("功能暂未开放"); });
    }

    void refresh() override {
        child("lock2")->visible = child("friends")->grey = !whyFriendsAreShut().empty();
        child("mailPoint")->visible = GetIsShowRedPoint_YX();
        child("friendsPoint")->visible = GetIsShowRedPoint_Social() || GetIsShowRedPoint_ChatModePrivate();
    }
};
}  // namespace

void SMGui01_01() { openView<SideMenuView>(); }
void SMGui10_01() { closeView<SideMenuView>(); }

void SMGui10_06() {
    if (refused(whyFriendsAreShut())) return;
    SMGui10_01();
    FriendLayer_init();
}
