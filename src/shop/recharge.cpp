#include "shop/recharge.h"

#include "host/analytics.h"
#include "host/device.h"
#include "host/digest.h"
#include "net/channels.h"
#include "net/network_wait.h"
#include "net/player.h"
#include "net/replies.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "runtime/chance.h"
#include "runtime/device_id.h"
#include "runtime/game_clock.h"
#include "runtime/log.h"
#include "runtime/openers.h"
#include "shop/pay_methods.h"
#include "shop/receipts.h"
#include "shop/recharge_table.h"

std::string TDOurOrderId = "-1";

namespace {
constexpr int64_t MOST_CARD_DAYS = 60;  // with these days left, a further card would pass 90

std::function<void(const Value& payment)> GetTodayRevenueCallback;

std::string nameOf(int64_t row) {
    const RechargeRow* product = RechargeInfo(row);
    return product ? product->Name : "其他";
}

void count(const std::string& event, int64_t row) { analyticsEvent(event, {{"name", nameOf(row)}}); }

std::string newOrderId() {
    char number[16];
    std::snprintf(number, sizeof number, "%08d", int(anyOf(1, 99999999)));
    return GetDeviceID3WithFile() + "-" + std::to_string(gameTime()) + "-" + number;
}

std::string storeId(const RechargeRow& product, bool first) {
    return first && *product.FRProductID ? product.FRProductID : product.ProductID;
}

void GetTodayRevenuePayType(const std::string& productId, std::function<void(const Value&)> answered) {
    GetTodayRevenueCallback = std::move(answered);
    ShowNetWorking();
    GetBasicInfo().sendServer("GetTodayRevenue", productId, GET_CHANNEL_PACKAGE());
}

void buyProduct_IOS(int64_t row, const std::string& buyType, bool first, const Value& details) {
    const RechargeRow* product = RechargeInfo(row);
    if (!product) return dlog("index error");
    if (buyType != "buy") return;
    if (!field(details, "productID").is_string()) return tellPlayer("支付失败");  // the server named no payment

    const std::string id = text(field(details, "productID")), subject = text(field(details, "subject"), product->Name);
    const std::string description = payDescription(text(field(details, "body")));
    const double price = number(field(details, "price"));
    const int channel = GET_CHANNEL_PACKAGE();
    zfbTable->productID = id;
    TDOurOrderId = newOrderId();  // a service may report before it returns
    if (channel == CHANNEL_PACKAGE_OSTREL) {
        buyTypeostrel(id, price, subject, description);
    } else if (channel == CHANNEL_PACKAGE_YYB) {
        buyTypeAndriodAlipay(id, price, subject);
    } else if (device().ios) {
        const double discount = number(field(details, "discount"), 1);
        setQJPayProductInfo(id, subject, description, price, discount);
        if (offersAggregator(channel) && integer(field(details, "payType")) != PAY_APP_STORE)
            zfbinit(PICK_AGGREGATOR_OR_STORE, subject, price, int(std::lround(discount * 100)));
        else buyIAP(storeId(*product, first));
    } else {
        zfbinit(PICK_ALIPAY, subject, price);
    }
    count("点击购买次数", row);
}
}  // namespace

bool isFirstPurchase(int64_t row) {
    auto* record = GetCooldownMgr().GetCoolDownInfoByID(COOL_FIRST_BUY + row);
    if (!record) dlog("不存在cooldown COOL_FIRST_BUY+tag 数据错误");
    return record && record->value() == 0;
}

bool offersAggregator(int64_t channel) {
    return channel == CHANNEL_PACKAGE_IOS_PXramu || channel == CHANNEL_PACKAGE_IOS_PXtivo;
}

void RechargeOrBuyMontyCard(int64_t row, const std::string& buyType) {
    if (checkLocalReceipt() == RECEIPT_WAITS) return dlog("点击购买 发现还存在未完成的订单");
    const RechargeRow* product = RechargeInfo(row);
    if (!product) return dlog("index error");
    if (row <= 2 && GetMonthCardCount()[size_t(row - 1)] > MOST_CARD_DAYS)
        return tellPlayer("主公，月卡天数不能超过90天");
    bool first = isFirstPurchase(row);
    GetTodayRevenuePayType(storeId(*product, first),
                           [=](const Value& details) { buyProduct_IOS(row, buyType, first, details); });
}

// ---- The shop's answer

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
    const int64_t row = std::max<int64_t>(rechargeRowOf(productId), 0);  // the server may know one that is unknown here
    const bool failed = receipt.size() == 2 && receipt[0] == '-' && receipt[1] >= '1' && receipt[1] <= '5';
    if (failed || productId == "-1") {
        auto known =
            std::ranges::find_if(FAILURES, [&](auto& f) { return f.result == receipt && f.payType == payType; });
        count(known != std::end(FAILURES) ? known->event : "其他购买错误次数", row);
        // The aggregator has taken the money and only doubts its signature: that is for the server to settle.
        if (receipt != "-3" || payType != PAY_IPAY) return tellPlayer("支付失败");
    } else {
        auto success = SUCCESSES.find(payType);
        count(success != SUCCESSES.end() ? success->second : "支付宝返回成功次数", row);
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

// ---- The server's answer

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
enum { ALREADY_CREDITED = 2, RECEIPT_INVALID = 3, ORDER_WRONG = 4, VERIFICATION_TIMED_OUT = 100 };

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

// By error code: the events of the app store and of Alipay.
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
        return count(credited.event, row);
    }
    auto refused = REFUSED.find(error);
    if (refused == REFUSED.end()) return count(OTHER, 0);
    auto [store, alipay] = refused->second;
    count(payType == PAY_APP_STORE    ? store
          : payType == PAY_ALIPAY_IOS ? alipay
                                      : OTHER,
          integer(field(answer, "oldIndex")));
}

void BuyCallBack(int64_t error, const Value& answer, const BasicRecord*) {
    CloseNetWorking();
    countAnswer(error, answer);
    // Only a settled order lets its receipt go: what the server could not check now is offered again.
    bool settled = error == 0 || error == ALREADY_CREDITED || error == RECEIPT_INVALID || error == ORDER_WRONG;
    // Its position may have shifted since it was sent; its digest finds it.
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
    bindOpener("RechargeOrBuyMontyCard", [](const Words& values) { RechargeOrBuyMontyCard(wordNumber(values, 1, 3)); });
}
