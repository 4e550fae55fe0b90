#include "social/older/mini_chat.h"

#include "engine/sprite.h"
#include "login/login.h"
#include "profile/red_points.h"
#include "social/chat_store.h"
#include "social/messages_mgr.h"
#include "social/older/town_chat.h"
#include "ui/view.h"

namespace {

class MiniChatView : public View {
public:
    MiniChatView() : View("QVGui01.23") {
        on("QVMenu01_19", [] { gui0104Init(); });
        visible = integer(field(serverValues.G_ExtData, "G_OpenChat")) == 1;
        watch(GetMessageMgr());
        repeatEvery(1, [this] { child("unread")->visible = GetIsShowRedPoint_ChatModePrivate(); });
    }

    // The newest stands at the foot; one that is too long shows its beginning.
    void refresh() override {
        constexpr double CHANNEL = 28;  // a speaker's first line leaves that free by itself
        auto lines = child("lines");
        lines->removeChildren();
        const auto messages = getChatMsgTableByMode(ChatModeInfo.at(ChatModeMini));
        child("quiet")->visible = messages.empty();
        double top = 0;
        for (auto newest = messages.rbegin(); newest != messages.rend(); ++newest) {
            ChatMessage& message = **newest;
            const double height = getChatMsgLblHeight(message, ChatLook::Mini);
            if (top > 0 && top + height > lines->size.h) break;
            top = std::min(top + height, lines->size.h);
            const char* channel = message.mode == ChatMsgModeWorld   ? "QVCommon10_10.png"
                                  : message.mode == ChatMsgModeUnion ? "QVCommon10_11.png"
                                                                     : "QVCommon10_18.png";
            lines->add(at(make<Sprite>(channel), {CHANNEL / 2 - 1, top - 7}))->fit({CHANNEL - 3, 12});
            const double left = message.mode == ChatMsgModeSystem ? CHANNEL : 0;
            lines->add(at(createChatLabelTTF(message, ChatLook::Mini), {left, top}, {0, 1}));
        }
    }
};

}  // namespace

NodePtr miniChat() { return make<MiniChatView>(); }
