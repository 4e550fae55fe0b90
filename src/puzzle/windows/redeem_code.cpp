// The window in which a code is typed or pasted, and exchanged for its gift.
#include "host/desktop.h"
#include "net/connection.h"
#include "profile/basic_info.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "runtime/result_codes.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace puzzle {
namespace {

class MapRedeemView : public View {
public:
    MapRedeemView() : View("Gui22", "exchangeScene") {
        on("XCmenuhomepageSelector22_01", &View::close);
        on("XCmenuhomepageSelector22_02", [this] {
            if (input().text.empty()) showTip("请输入兑换码");
            else if (CheckNetConnected(true)) GetBasicInfo().VertifyRewardCode(input().text);
        });
        on("XCmenuhomepageSelector22_04", [this] { input().text.clear(), input().type(pasteText()); });
        fill(vertifyRewardCodeCallback, &MapRedeemView::answered);
    }

private:
    TextField& input() { return *child<TextField>("code"); }

    void answered(int64_t error, const Value& extra) {
        const std::map<int64_t, const char*> wrongCodes{
            {ERR_NO_REWARD_CODE, "亲，您输入的兑换码有误哦~"},
            {ERR_REWARD_CODE_HAVE_USED, "亲，您已领过此类活动的兑换奖励咯~"},
            {ERR_REWARD_CODE_NOT_YOURS, "亲，这个兑换码不是您的"}};
        if (wrongCodes.contains(error)) input().text.clear();
        if (refused(error, wrongCodes, "兑换失败，错误代码:")) return;
        showGains(extra, [name = text(field(extra, "context"), "礼包")] { showTip("恭喜获得" + name); });
    }
};

class ExchangeResultView : public View {
public:
    ExchangeResultView(int64_t diamonds, int64_t coins) : View("Gui22.1", "exchangeResultScene") {
        on("XCmenuhomepageSelector22_03", [=, this] { close(), ShowGetTip({160, 240}, coins, diamonds); });
        std::vector<Reward> gains;
        if (diamonds > 0) gains.push_back({GOLD, diamonds});
        if (coins > 0) gains.push_back({MONEY, coins});
        std::string words;
        for (const Reward& gain : gains)
            words += (words.empty() ? "" : "　") + std::to_string(gain.count) + (gain.kind == GOLD ? "蓝钻" : "金币");
        showRewards(*child("gains"), gains, 44);
        child<Label>("words")->set(words);
    }
};

}  // namespace

void win22_init() { openView<MapRedeemView>(); }
void showExchangeResult(int64_t diamonds, int64_t coins) { openView<ExchangeResultView>(diamonds, coins); }

}  // namespace puzzle
