#include "shop/redeem_code.h"

#include "dialogs/reward.h"
#include "host/desktop.h"
#include "profile/basic_info.h"
#include "runtime/plain_text.h"
#include "runtime/result_codes.h"
#include "ui/toast.h"
#include "ui/view.h"

void sendRewardCode(const std::string& typed, size_t mostBytes) {
    const std::string code = readableText(typed);
    if (code.empty()) return showTip("请输入兑换码");
    if (code.size() > mostBytes) return showTip("兑换码最多" + std::to_string(mostBytes) + "个字符");
    GetBasicInfo().VertifyRewardCode(code);
}

void pasteRewardCode(TextField& input, const std::string& copied) {
    if (copied.empty()) return showTip("请先复制兑换码,才能使用粘贴功能");
    // A pasted code isn't shortened. If it is too long, the player is told so when they send it.
    input.text = readableText(copied);
}

const char* rewardCodeRefusal(int64_t error) {
    return error == ERR_REWARD_CODE_HAVE_USED ? "亲，您已领过此类活动的兑换奖励咯~"
           : error == ERR_REWARD_CODE_TAKEN   ? "亲，该兑换码已经被别的主公领取~"
           : error == ERR_CODE_WORD_USED      ? "您已使用过该密令"
                                              : "亲，您输入的兑换码有误哦~";
}

namespace {

class RedeemCodeView : public View {
public:
    explicit RedeemCodeView(const std::string& given) : View("SMGui01.29", "gui0129Table.gamelayer") {
        constexpr size_t MOST_BYTES = 24;
        on("SMGui0129_01", &View::close);
        on("SMGui0129_02", [this, given] { pasteRewardCode(input(), given.empty() ? pasteText() : given); });
        on("SMGui0129_03", &View::close);
        on("SMGui0129_04", [this] { sendRewardCode(input().text, MOST_BYTES); });
        fill(vertifyRewardCodeCallback, &RedeemCodeView::answered);
    }

private:
    TextField& input() { return *child<TextField>("code"); }

    void answered(int64_t error, const Value& answer) {
        if (refusedInWords(0, answer)) return;
        if (error == ERR_CODE_WORD_NOT_YET) return showTip(text(field(answer, "limitInfo")));
        if (error != 0) return showTip(rewardCodeRefusal(error));
        close();
        ShowRewardTip(field(answer, "rewardTab"));
    }
};

}  // namespace

void SMGui0129Init(const std::string& code) { openView<RedeemCodeView>(code); }
