#include "shop/recharge.h"

#include "host/analytics.h"
#include "host/device.h"
#include "host/digest.h"
#include "host/log.h"
#include "net/channels.h"
#include "net/network_wait.h"
#include "net/player.h"
#include "net/replies.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "runtime/chance.h"
#include "runtime/device_id.h"
#include "runtime/game_clock.h"
#include "shop/receipts.h"
#include "shop/recharge_table.h"

std::string TDOurOrderId = "-1";

namespace {
std::function<void(const Value& payment)> GetTodayRevenueCallback;

std::string nameOf(int64_t row) {
    const RechargeRow* product = RechargeInfo(row);
    return product ? product->Name : "其他";
}
}  // namespace

void countPurchase(const std::string& event, int64_t row) { analyticsEvent(event, {{"name", nameOf(row)}}); }

std::string newOrderId() {
    char number[16];
    std::snprintf(number, sizeof number, "%08d", int(anyOf(1, 99999999)));
    return GetMD5(GetDeviceID3WithFile()) + "-" + std::to_string(gameTime()) + "-" + number;
}

void GetTodayRevenuePayType(const std::string& productId, std::function<void(const Value&)> answered) {
    GetTodayRevenueCallback = std::move(answered);
    ShowNetWorking();
    GetBasicInfo().sendServer("GetTodayRevenue", productId, GET_CHANNEL_PACKAGE());
}

bool isFirstPurchase(int64_t row) {
    auto* record = GetCooldownMgr().GetCoolDownInfoByID(COOL_FIRST_BUY + row);
    if (!record) dlog("不存在cooldown COOL_FIRST_BUY+tag 数据错误");
    return record && record->value() == 0;
}

bool offersAggregator(int64_t channel) {
    return channel == CHANNEL_PACKAGE_IOS_PXramu || channel == CHANNEL_PACKAGE_IOS_PXtivo;
}

// ---- The answer of the device's shop

namespace {
struct Outcome {
    const char* result;
    int64_t payType;
    const char* event;
};
// clang-format off
constexpr Outcome FAILURES[]{
    {"-1", PAY_APP_STORE, "苹果返回失败次数"},         {"-1", PAY_ALIPAY_IOS, "支付宝返回失败次数"},
    {"-1", PAY_IPAY,      "爱贝返回失败次数"},         {"-1", PAY_WECHAT,     "微信返回失败次数"},
    {"-2", PAY_APP_STORE, "苹果取消购买次数"},         {"-2", PAY_ALIPAY_IOS, "支付宝取消购买次数"},
    {"-2", PAY_IPAY,      "爱贝取消购买次数"},         {"-2", PAY_WECHAT,     "微信取消购买次数"},
    {"-3", PAY_APP_STORE, "苹果拒绝购买次数"},         {"-3", PAY_ALIPAY_IOS, "支付宝拒绝购买次数"},
    {"-3", PAY_IPAY,      "爱贝支付成功验签失败次数"},
    {"-4", PAY_APP_STORE, "苹果已购买过该商品次数"},   {"-4", PAY_ALIPAY_IOS, "支付宝已购买过该商品次数"},
    {"-5", PAY_APP_STORE, "苹果返回其他失败情况次数"}, {"-5", PAY_ALIPAY_IOS, "支付宝返回其他失败情况次数"},
};
const std::map<int64_t, const char*> SUCCESSES{
    {PAY_APP_STORE, "苹果返回成功次数"}, {PAY_ALIPAY, "安卓支付宝返回成功次数"},
    {PAY_IPAY, "爱贝支付宝返回成功次数"}, {PAY_WECHAT, "微信返回成功次数"},
};
// clang-format on
}  // namespace

void buyIAPCallback(const std::string& receipt, const std::string& productId, int64_t payType) {
    // The product's row in the recharge table, or 0 if the client doesn't know the product. The server may know it.
    const int64_t row = std::max<int64_t>(rechargeRowOf(productId), 0);
    const bool failed = receipt.size() == 2 && receipt[0] == '-' && receipt[1] >= '1' && receipt[1] <= '5';
    if (failed || productId == "-1") {
        auto known =
            std::ranges::find_if(FAILURES, [&](auto& f) { return f.result == receipt && f.payType == payType; });
        countPurchase(known != std::end(FAILURES) ? known->event : "其他购买错误次数", row);
        // The result "-3" of the aggregator means that it has received the money, but couldn't verify its signature.
        // The server decides what happens.
        if (receipt != "-3" || payType != PAY_IPAY) return tellPlayer("支付失败");
    } else {
        auto success = SUCCESSES.find(payType);
        countPurchase(success != SUCCESSES.end() ? success->second : "支付宝返回成功次数", row);
    }

    const int channel = GET_CHANNEL_PACKAGE();
    keepReceipt({row, payType, channel, TDOurOrderId, receipt});
    Buy(row, {{"OurOrderId", TDOurOrderId},
              {"productId", productId},
              {"receipt", receipt},
              {"channel", channel},
              {"receiptIndex", positionOfReceipt(receiptDigest(receipt))},
              {"payType", payType}});
}

// ---- The server's answer to a purchase

std::string receiptDigest(const std::string& receipt) {
    constexpr size_t PIECE = 1000;
    std::string digests;
    for (size_t at = 0; at < receipt.size(); at += PIECE)
        digests += GetMD5(std::string_view(receipt).substr(at, PIECE));
    return GetMD5(digests);
}

void Buy(int64_t row, Value order, bool quietly) {
    order["md5"] = receiptDigest(text(field(order, "receipt")));
    if (!quietly) ShowNetWorking();
    GetBasicInfo().sendServer("Buy", row, true, order);
}

std::string purchaseText(const Value& answer) {
    const int64_t row = integer(field(answer, "index"));
    return row == 1 ? "恭喜您获得钻石月卡" : row == 2 ? "恭喜您获得至尊月卡" : "购买成功";
}

namespace {

struct Credited {
    const char *service, *event;
};
// clang-format off
const std::map<int64_t, Credited> CREDITED{
    {PAY_APP_STORE,  {"ios苹果支付",    "服务端返回苹果最终成功次数"}},
    {PAY_ALIPAY_IOS, {"ios支付宝支付",  "服务端返回支付宝最终成功次数"}},
    {PAY_WECHAT_IOS, {"ios微信支付",    "服务端返回ios微信支付最终成功次数"}},
    {PAY_ALIPAY,     {"安卓支付宝",     "服务端返回安卓支付宝最终成功次数"}},
    {PAY_OSTREL,     {"安卓Ostrel支付", "服务端返回安卓Ostrel支付最终成功次数"}},
    {PAY_WECHAT,     {"微信支付",       "服务端返回微信支付最终成功次数"}},
};
// clang-format on

// The names under which the statistics count refused purchases, for the app store and for Alipay, by error code.
const std::map<int64_t, std::pair<const char*, const char*>> REFUSED{
    {ALREADY_CREDITED, {"服务端返回该苹果订单已被验证次数", "服务端返回该支付宝订单已被验证次数"}},
    {RECEIPT_INVALID, {"服务端返回苹果验证失败次数", "服务端返回支付宝验证失败次数"}},
    {ORDER_WRONG, {"服务端返回该苹果订单信息错误次数", "服务端返回该支付宝订单信息错误次数"}},
    {VERIFICATION_TIMED_OUT, {"服务端返回苹果验证超时次数", "服务端返回支付宝验证超时次数"}},
};

void countAnswer(int64_t error, const Value& answer) {
    constexpr const char* OTHER = "服务端返回其他购买错误次数";
    int64_t payType = integer(field(answer, "payType"));
    if (error == 0 && flag(field(answer, "isSuccessful"))) {
        constexpr double LEFT_BY_THE_STORE = .7;
        const Credited credited = CREDITED.contains(payType) ? CREDITED.at(payType) : Credited{"其他", OTHER};
        const int64_t row = integer(field(answer, "index"));
        if (const RechargeRow* product = RechargeInfo(row))
            analyticsCharge(newOrderId(), product->Name,
                            product->Price * (payType == PAY_APP_STORE ? LEFT_BY_THE_STORE : 1),
                            integer(field(answer, "numRecharge")), credited.service);
        return countPurchase(credited.event, row);
    }
    auto refused = REFUSED.find(error);
    if (refused == REFUSED.end()) return countPurchase(OTHER, 0);
    auto [store, alipay] = refused->second;
    countPurchase(payType == PAY_APP_STORE    ? store
                  : payType == PAY_ALIPAY_IOS ? alipay
                                              : OTHER,
                  integer(field(answer, "oldIndex")));
}

void BuyCallBack(int64_t error, const Value& answer, const BasicRecord*) {
    CloseNetWorking();
    countAnswer(error, answer);
    // The receipt is only deleted once the order is settled. If the server couldn't check it now, it is sent again
    // later.
    bool settled = error == 0 || error == ALREADY_CREDITED || error == RECEIPT_INVALID || error == ORDER_WRONG;
    // The position of the receipt may have changed since it was sent, so its digest is used to find it.
    if (settled && !field(answer, "receiptIndex").is_null())
        resetReceipt(positionOfReceipt(text(field(answer, "md5"))));
    if (error != 0) return tellPlayer("错误代码:" + std::to_string(error));
    for (auto* slot : {&handleBuy, &handleBuy1, &handleBuy7120}) (*slot)(error, answer);
}

void onTodayRevenue(int64_t error, const Value& payment, const BasicRecord*) {
    CloseNetWorking();
    const auto answered = std::exchange(GetTodayRevenueCallback, nullptr);
    if (!refused(error) && answered) answered(payment);
}
}  // namespace

std::array<int64_t, 2> GetMonthCardCount() {
    const BasicRecord& player = GetBasicInfo().unit;
    return {monthCardDaysLeft(player.Card1Count, player.Card1Time, gameTime()),
            monthCardDaysLeft(player.Card2Count, player.Card2Time, gameTime())};
}

void loadRecharge() {
    basicInfo::registerNotify("Buy", BuyCallBack);
    basicInfo::registerNotify("GetTodayRevenue", onTodayRevenue);
}
