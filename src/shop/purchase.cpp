#include "shop/purchase.h"

#include "host/device.h"
#include "host/log.h"
#include "net/channels.h"
#include "net/replies.h"
#include "shop/pay_methods.h"
#include "shop/receipts.h"
#include "shop/recharge.h"
#include "shop/recharge_table.h"
#include "ui/confirm.h"

namespace {

constexpr int64_t MOST_CARD_DAYS = 60;  // if a month card has more days left, another would exceed 90 days

std::string storeId(const RechargeRow& product, bool first) {
    return first && *product.FRProductID ? product.FRProductID : product.ProductID;
}

void buyProduct_IOS(int64_t row, const std::string& buyType, bool first, const Value& details) {
    const RechargeRow* product = RechargeInfo(row);
    if (!product) return dlog("index error");
    if (buyType != "buy") return;
    if (!field(details, "productID").is_string()) return tellPlayer("支付失败");  // the server has named no product

    const std::string id = text(field(details, "productID")), subject = text(field(details, "subject"), product->Name);
    const std::string description = payDescription(text(field(details, "body")));
    const double price = number(field(details, "price"));
    const int channel = GET_CHANNEL_PACKAGE();
    zfbTable->productID = id;
    TDOurOrderId = newOrderId();  // the order's id is set first, because a service may report before the call returns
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
    countPurchase("点击购买次数", row);
}
}  // namespace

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

ReceiptState checkLocalReceipt() {
    if (!hasReceipts()) return RECEIPT_NONE;
    auto waiting = oldestReceipt();
    if (!waiting) return RECEIPT_DAMAGED;
    const RechargeRow* product = RechargeInfo(waiting->row);
    ShowJustTip("主公，当前存在未交易成功订单：\n" + std::string(product ? product->Name : "其他") +
                    "\n点击确定后，系统会自动为您处理",
                [order = *waiting] { resendReceipt(order); });
    return RECEIPT_WAITS;
}
