#include "puzzle/carrier_payment.h"

#include "host/payment.h"
#include "net/connection.h"
#include "net/player.h"
#include "puzzle/level_run.h"
#include "puzzle/progress.h"
#include "puzzle/puzzle_requests.h"
#include "runtime/openers.h"
#include "runtime/user_default.h"
#include "shop/carrier_products.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace puzzle {
namespace {

// The request for what a product brings; none for one that isn't on sale.
std::function<void()> grantOf(int product, const std::string& tag) {
    if (payCode(product, ROUTE_PLATFORM) == "0") return {};
    if (product == PRODUCT_MEMBERSHIP || (product == PRODUCT_158_DIAMONDS && tag == "1")) return BuyVIP2;
    for (int row = 1; row <= 8; ++row)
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
            return [] { BuyLimitTimeGoods(140000007); };
        case PRODUCT_ENDLESS_HOUR:
            return [] { GetBasicInfo().BuyStaminaInfinite(gameTime()); };
    }
    return {};
}

// ---- Paid orders stay on the device, by their ids, until the server says that they are used up

constexpr const char* KEPT_ORDERS = "paidOrders";

Value keptOrders() {
    const Value orders = Value::parse(LuaUserDefault.getStringForKey(KEPT_ORDERS), nullptr, false);
    return orders.is_object() ? orders : Value::object();
}

void keepOrders(const Value& orders) {
    LuaUserDefault.setStringForKey(KEPT_ORDERS, orders.dump());
    LuaUserDefault.flush();
}

void sendPurchaseRecord(const std::string& id, const Value& order) {
    GetBasicInfo().request("PurchaseRecord", id, integer(field(order, "product")), gameTime(),
                           text(field(order, "receipt")));
}

void buyFailHandle() {
    showTip("购买失败！", "cr");
    buyPropCallback(PURCHASE_FAILED);
}

void purchaseRecorded(int64_t error, const Value& extra, const BasicRecord*) {
    if (error != 0) return buyFailHandle();
    const std::string id = text(field(extra, "order"));
    Value orders = keptOrders();
    const Value order = field(orders, id);
    if (flag(field(extra, "used"))) {
        orders.erase(id);
        keepOrders(orders);
    } else if (const auto grant = grantOf(int(integer(field(order, "product"))), text(field(order, "tag")))) {
        grant();
    }
}

void cBuyTheDiamond(int product, const std::string& tag, double price) {
    const Payment payment{payCode(product, ROUTE_PLATFORM), SHANGPIN_INFO[size_t(product - 1)].name, "", price,
                          std::to_string(g_client.GetPlayerId())};
    startPayment(payment, [=](const std::string& receipt) {
        if (receipt == PAYMENT_CANCELLED) return buyFailHandle();
        const std::string id = newUuid();
        Value orders = keptOrders();
        orders[id] = {{"product", product}, {"tag", tag}, {"receipt", receipt}};
        keepOrders(orders);
        sendPurchaseRecord(id, orders[id]);
    });
}

class PayChoiceView : public View {
public:
    PayChoiceView(int product, std::string tag) : View("Gui07.2", "payChoiceNode") {
        constexpr double WALLET_PART = .8, MOST_BY_PHONE = 60;
        const CarrierProduct& sold = SHANGPIN_INFO[size_t(product - 1)];
        const auto payWith = [=, this](double price) {
            return [=, this] {
                remove();
                cBuyTheDiamond(product, tag, price);
            };
        };
        on("XCMenu0702_01", &View::close);
        on("XCMenu0702_02", payWith(sold.yuan));
        on("XCMenu0702_03", payWith(sold.yuan * WALLET_PART));
        child<Label>("product")->set(sold.name);
        child<Label>("price")->set(inYuan(sold.yuan));
        child<Label>("lower")->set("优惠价：" + inYuan(sold.yuan * WALLET_PART));
        child<Button>("phone")->enabled = sold.yuan < MOST_BY_PHONE;
    }

    void close() override {
        View::close();
        buyPropCallback(PURCHASE_FAILED);
    }

private:
    static std::string inYuan(double price) {
        char digits[32];
        std::snprintf(digits, sizeof digits, "%.14g元", price);
        return digits;
    }
};

}  // namespace

void buyTheDiamond(int product, const std::string& tag) {
    if (!grantOf(product, tag)) return buyFailHandle();
    if (!CheckNetConnected(true)) return buyPropCallback(PURCHASE_FAILED);
    openView<PayChoiceView>(product, tag);
}

void payForBooster(int64_t item, bool discounted, std::function<void(bool)> paid) {
    const auto row = std::ranges::find(MallPayMap, item, &MallPayRow::ItemId);
    buyPropCallback.fillOnce([paid](int64_t bought) { paid(bought != PURCHASE_FAILED); });
    buyTheDiamond(discounted ? PRODUCT_CHEAP_STEPS : row == MallPayMap.end() ? 0 : row->ShangPinIndex);
}

void repeatPaidOrders() {
    const Value orders = keptOrders();
    for (auto& [id, order] : orders.items()) sendPurchaseRecord(id, order);
}

void loadCarrierPayment() {
    basicInfo::registerNotify("PurchaseRecord", purchaseRecorded);
    bindOpener("showDiffPayChoice", [](const Words& values) { buyTheDiamond(int(wordNumber(values, 1, 3))); });
}

}  // namespace puzzle
