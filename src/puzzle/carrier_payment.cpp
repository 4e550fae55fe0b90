#include "puzzle/carrier_payment.h"

#include "host/analytics.h"
#include "host/payment.h"
#include "net/connection.h"
#include "net/player.h"
#include "net/unanswered.h"
#include "profile/cooldown.h"
#include "puzzle/level_run.h"
#include "puzzle/progress.h"
#include "puzzle/puzzle_requests.h"
#include "runtime/device_id.h"
#include "runtime/openers.h"
#include "runtime/text.h"
#include "runtime/user_default.h"
#include "shop/carrier_products.h"
#include "shop/mall.h"
#include "shop/pocket_money.h"
#include "shop/recharge.h"
#include "shop/recharge_table.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace puzzle {
namespace {

enum SimState { SIM_NONE = -1, SIM_MOBILE = 1, SIM_TELECOM = 3 };  // the SIM card's carrier; any other value is Unicom
constexpr double DEAR_FROM = 60;  // prices from this many yuan on can only be paid through Unicom or the wallet

// Returns the request that claims a paid product from the server. Returns none if the product isn't on sale, or useless
// to this player.
std::function<void()> grantOf(int product, const std::string& tag) {
    if (product < 1) return {};
    const bool forMembership = product == PRODUCT_MEMBERSHIP || (product == PRODUCT_158_DIAMONDS && tag == "1");
    if (forMembership && !getIsVIP2()) return BuyVIP2;
    if (product == PRODUCT_FULL_ENERGY && tag == "BuyStamina") return claimPaidRefill;
    for (int row = 1; row <= int(GoldTable.size()); ++row)
        if (productOfPack(row) == product) return [row] { sendStoreBuyRequest(STORE_GOLD, row); };
    for (const MallPayRow& row : MallPayMap)
        if (row.ShangPinIndex == product) return [row] { buyClientPay_mode(row.MallID); };
    switch (product) {
        case PRODUCT_GATE:
            return [] { UnlockMap(GetMaxMap(), UNLOCK_MAP_GOLD); };
        case PRODUCT_VIP_GIFT:
            return [tag] { buygift(tag == "1" ? VIP_GIFT : POWER_MAGIC_GIFT); };
        case PRODUCT_SUPER_GIFT:
            return [] { buygift(SUPER_GIFT); };
        case PRODUCT_FIRST_GIFT:
            return [] { buygift(ONE_YUAN_GIFT); };
        case PRODUCT_SUPER_PACK:
            return [tag] { buySupergift(std::atoll(tag.c_str())); };
        case PRODUCT_TWO_YUAN:
            return [] { BuyLimitTimeGoods(140000006); };
        case PRODUCT_LIMITED_GIFT:
            if (tag != "1") return {};
            return [] { BuyLimitTimeGoods(140000007); };
        case PRODUCT_FIRST_PASS:
            if (getIsVIP1()) return {};
            return [] { SendGetFirstChargeGift(FIRST_CHARGE_PASS); };
        case PRODUCT_TWO_PLAYS:
            return [tag] { addPlayTime(tag == "WeekendAct" ? ROAD_LEVEL : ENERGY_LEVEL); };
        case PRODUCT_ENDLESS_HOUR:
            if (GetBasicInfo().unit.StaminaBuy != 0) return {};
            return [] { GetBasicInfo().BuyStaminaInfinite(gameTime()); };
    }
    return {};
}

void buyFailHandle() {
    showTip("购买失败！", "cr");
    buyPropCallback(PURCHASE_FAILED);
}

// ---- Paid orders stay on the device, by their ids, until the server has used them up

constexpr const char* KEPT_ORDERS = "paidOrders";

void sendPurchaseRecord(const std::string& id, const Value& order) {
    GetBasicInfo().request("PurchaseRecord", id, integer(field(order, "product")), gameTime(),
                           text(field(order, "receipt")));
}

void purchaseRecorded(int64_t error, const Value& extra, const BasicRecord*) {
    const std::string id = text(field(extra, "order"));
    Value orders = keptRequests(KEPT_ORDERS);
    const Value order = field(orders, id);
    if (flag(field(extra, "used"))) {
        orders.erase(id);
        keepRequests(KEPT_ORDERS, orders);
    }
    if (error != 0) return buyFailHandle();
    if (flag(field(extra, "used"))) return;
    if (const auto grant = grantOf(int(integer(field(extra, "product"))), text(field(order, "tag")))) {
        grant();
    }
}

// ---- The steps of a payment

// The product that was paid for. None after a failure; 0 for a payment whose code names no product.
std::optional<int> paidProduct(Biller biller, const BillOutcome& outcome) {
    if (biller == BILLER_PLATFORM) {
        auto order = GetPayInfoTable(outcome.text);
        if (outcome.status != 0 || order["kw_order_status"] != "QZ_ORDER_STATUS_SUCCESS") return {};
        return carrierProductOf(order["kw_order_product_id"], {ROUTE_PLATFORM});
    }
    if (outcome.status != 1) return {};
    if (biller == BILLER_TELECOM) return carrierProductOf(outcome.text, {ROUTE_TELECOM});
    return carrierProductOf(outcome.text.substr(std::max<size_t>(outcome.text.size(), 3) - 3), {ROUTE_UNICOM});
}

// Sends a payment's receipt to the server, which decides what was paid for. So even a payment whose product is unknown
// here goes to the server.
void BuyTheDiamondCallback(const CarrierBill& bill, const std::string& tag, const BillOutcome& outcome) {
    const auto product = paidProduct(bill.biller, outcome);
    if (!product) return buyFailHandle();
    Value orders = keptRequests(KEPT_ORDERS);
    orders[bill.order] = {{"product", *product}, {"tag", tag}, {"receipt", outcome.receipt}};
    keepRequests(KEPT_ORDERS, orders);
    sendPurchaseRecord(bill.order, orders[bill.order]);
    if (device().simState != SIM_NONE && bill.price < SM_COUNTED_BELOW)
        for (const char* count : {"PaySM", "PaySMWeek"})
            GetBasicInfo().sendServer(count, int64_t(std::ceil(bill.price)), gameTime());
    analyticsChargeSuccess(bill.order);
}

void startOrder(CarrierBill bill, const std::string& tag) {
    bill.order = newOrderId();
    bill.account = std::to_string(g_client.GetPlayerId());
    bill.pocketMoney = [] { return valueOfEvent(COOL_POCKET_MONEY); };
    analyticsChargeRequest(bill.order, bill.name, bill.price, std::llround(bill.price * 10), "QuesselSDK");
    cBuyTheDiamond(bill, [=](const BillOutcome& outcome) { BuyTheDiamondCallback(bill, tag, outcome); });
}

// The yuan that the phone bill may still pay today and this week.
int64_t phoneBillLeft() {
    return std::min(SM_LIMIT_PAYMENT - valueOfEvent(COOL_EVENT_SM_PAY_LIMIT),
                    SM_WEEK_LIMIT_PAYMENT - valueOfEvent(COOL_EVENT_SM_PAY_WEEK_LIMIT));
}

class PayChoiceView : public View {
public:
    PayChoiceView(CarrierBill bill, std::string tag)
        : View("Gui07.2", "payChoiceNode"), PaymentInfo(std::move(bill)), tag(std::move(tag)) {
        on("XCMenu0702_01", &View::close);
        on("XCMenu0702_02", [this] { pay(false); });
        on("XCMenu0702_03", [this] { pay(true); });
        const double price = PaymentInfo.price;
        const bool byPhone = price < DEAR_FROM && price <= double(phoneBillLeft());
        child<Label>("product")->set(PaymentInfo.name);
        child<Label>("price")->set(inYuan(price));
        child<Label>("lower")->set("优惠价：" + inYuan(price * WALLET_PART));
        child<Button>("phone")->enabled = byPhone;
        child("tooDear")->visible = !byPhone;
    }

    void close() override {
        View::close();
        buyPropCallback(PURCHASE_FAILED);
    }

private:
    static std::string inYuan(double price) { return plainNumber(price) + "元"; }

    void pay(bool byWallet) {
        NodeGuard guard;
        remove();
        CarrierBill bill = PaymentInfo;
        if (byWallet) bill.price *= WALLET_PART;
        if (bill.biller == BILLER_PLATFORM) bill.payCode = byWallet ? "true" : "false";
        startOrder(bill, tag);
    }

    const CarrierBill PaymentInfo;
    const std::string tag;
};

}  // namespace

CarrierBill billFor(int product, const std::string& channel, int simState) {
    const CarrierProduct& sold = SHANGPIN_INFO[size_t(product - 1)];
    const bool allByUnicom = channel == Channel_Unicom3Net,
               bySim = channel == Channel_Single3Net || channel == Channel_Single2Net;
    CarrierBill bill{BILLER_PLATFORM,
                     payCode(product, ROUTE_PLATFORM),
                     payCode(product, ROUTE_MOBILE),
                     payCode(product, allByUnicom ? ROUTE_UNICOM : ROUTE_MM),
                     sold.name,
                     sold.yuan};
    if (channel == Channel_Single3Net && simState == SIM_TELECOM && sold.yuan < DEAR_FROM) {
        bill.biller = BILLER_TELECOM, bill.payId = "-2", bill.payCode = payCode(product, ROUTE_TELECOM);
    } else if (allByUnicom || sold.yuan >= DEAR_FROM || (bySim && simState != SIM_MOBILE)) {
        bill.biller = BILLER_UNICOM, bill.payCode = payCode(product, ROUTE_UNICOM);
        if (!allByUnicom) bill.payId = "-3";
    }
    return bill;
}

void buyTheDiamond(int product, const std::string& tag, const std::string& name) {
    if (!grantOf(product, tag)) return buyFailHandle();
    if (!CheckNetConnected(true)) return buyPropCallback(PURCHASE_FAILED);
    CarrierBill bill = billFor(product, GetChannel(), device().simState);
    if (!name.empty()) bill.name = name;
    if (GetChannel() == Channel_Quessel && !device().ios) openView<PayChoiceView>(bill, tag);
    else startOrder(bill, tag);
}

std::string priceOfProduct(int product) { return "零花钱" + yuanText(SHANGPIN_INFO[size_t(product - 1)].yuan); }

int productOfMallRow(int64_t mallRow) {
    const auto row = std::ranges::find(MallPayMap, mallRow, &MallPayRow::MallID);
    return row == MallPayMap.end() ? -1 : row->ShangPinIndex;
}

static int productOfBooster(int64_t item, bool discounted) {
    constexpr int64_t LAST_TRIAL_LEVEL = 1015;
    const int product = productOfMallRow(getIDWithDataId(int(item)));
    if (product == PRODUCT_STEPS && PGameData->wayPoint <= LAST_TRIAL_LEVEL) return PRODUCT_TRIAL_STEPS;
    return product == PRODUCT_STEPS && discounted ? PRODUCT_CHEAP_STEPS : product;
}

std::string priceOfBooster(int64_t item, bool discounted) { return priceOfProduct(productOfBooster(item, discounted)); }

void payForBooster(int64_t item, bool discounted, std::function<void(bool)> paid) {
    buyPropCallback.fillOnce([paid](int64_t bought) { paid(bought != PURCHASE_FAILED); });
    buyTheDiamond(productOfBooster(item, discounted));
}

void repeatPaidOrders() {
    if (!CheckNetConnected()) return;
    const Value orders = keptRequests(KEPT_ORDERS);
    for (auto& [id, order] : orders.items()) sendPurchaseRecord(id, order);
}

void loadCarrierPayment() {
    repeatedRequests.push_back(repeatPaidOrders);
    basicInfo::registerNotify("PurchaseRecord", purchaseRecorded);
    bindOpener("showDiffPayChoice", [](const Words& values) { buyTheDiamond(int(wordNumber(values, 1, 3))); });
    bindOpener("buyTheDiamond",
               [](const Words& values) { buyTheDiamond(int(wordNumber(values, 1, 3)), word(values, 2)); });
}

}  // namespace puzzle
