#include "shop/pay_methods.h"

#include "host/chat_service.h"
#include "host/payment.h"
#include "login/login_scene.h"
#include "net/player.h"
#include "profile/cooldown.h"
#include "runtime/device_id.h"
#include "shop/pocket_money.h"
#include "shop/recharge.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {
Payment coming;
double comingDiscount = 1;

void pay(Payment payment, PayType service) {
    payment.account = std::to_string(g_client.GetPlayerId());
    payment.pocketMoney = [] { return valueOfEvent(COOL_POCKET_MONEY); };
    startPayment(payment, [service, id = payment.productId](auto& receipt) { buyIAPCallback(receipt, id, service); });
}
}  // namespace

void buyTypeostrel(const std::string& productId, double price, const std::string& name,
                   const std::string& description) {
    pay({productId, name, description, price}, PAY_OSTREL);
}

void buyTypeAndriodAlipay(const std::string& productId, double price, const std::string& name,
                          const std::string& description) {
    pay({productId, name, description, price}, PAY_ALIPAY);
}

void setQJPayProductInfo(const std::string& productId, const std::string& subject, const std::string& description,
                         double price, double discount) {
    coming = {productId, subject, description, price};
    comingDiscount = discount;
}

void buyIAP(const std::string& storeProductId) {
    pay({storeProductId, coming.name, coming.description, coming.price}, PAY_APP_STORE);
}

std::string payDescription(const std::string& body) { return body + " 区名:" + GetCurrServerInfo().name; }

// ---- The window in which the player chooses a payment service

namespace {
enum Method { BY_STORE = 1, BY_ALIPAY_DISCOUNT = 3, BY_ALIPAY = 4, BY_AGGREGATOR = 6, BY_WECHAT = 8 };

// clang-format off
const std::map<int, const char*> METHOD_NAMES{
    {BY_STORE, "App Store"}, {BY_ALIPAY_DISCOUNT, "支付宝"}, {BY_ALIPAY, "支付宝"}, {BY_AGGREGATOR, "爱贝支付"}, {BY_WECHAT, "微信支付"},
};
const std::multimap<PickerMode, Method> METHODS_OF_MODES{  // the payment services of each mode, from top to bottom
    {PICK_STORE, BY_STORE},
    {PICK_DISCOUNT_OR_STORE, BY_ALIPAY_DISCOUNT},  {PICK_DISCOUNT_OR_STORE, BY_STORE},
    {PICK_DISCOUNT_OR_WECHAT, BY_ALIPAY_DISCOUNT}, {PICK_DISCOUNT_OR_WECHAT, BY_WECHAT},
    {PICK_ALIPAY, BY_ALIPAY},
    {PICK_AGGREGATOR_OR_STORE, BY_AGGREGATOR},     {PICK_AGGREGATOR_OR_STORE, BY_STORE},
};
// clang-format on

void payBy(int method) {
    const PayPicker& chosen = *zfbTable;
    const Payment payment{chosen.productID, chosen.productName, payDescription(chosen.productName), chosen.price};
    switch (method) {
        case BY_STORE:
            return buyIAP(chosen.productID);
        case BY_ALIPAY_DISCOUNT:
            return pay({coming.productId, coming.name, coming.description, coming.price * comingDiscount},
                       PAY_ALIPAY_IOS);
        case BY_ALIPAY:
            return pay(payment, PAY_ALIPAY);
        case BY_AGGREGATOR:
            return pay(payment, PAY_IPAY);
        case BY_WECHAT:
            return cIsWeChatAvilible() ? pay(payment, PAY_WECHAT) : showTip("请先安装微信");
    }
}

class PayPickerView : public View {
public:
    PayPickerView(PickerMode mode, int discount) : View("QVZfb_01") {
        on("QVMenuzfb01__01", removezfbView);
        on("QVMenuzfb02__01", [this](int method) {
            close();
            payBy(method);
        });
        child<Label>("name")->set(zfbTable->productName);
        child<Label>("price")->set(yuanText(zfbTable->price));

        constexpr double ROW_HEIGHT = 34;
        double y = ROW_HEIGHT * (double(METHODS_OF_MODES.count(mode)) - 1) / 2;
        for (auto [offeredIn, method] : METHODS_OF_MODES) {
            if (offeredIn != mode) continue;
            const int percent = method == BY_ALIPAY_DISCOUNT ? discount : 100;
            auto row = child("methods")->add(at(loadLayout("QVZfb_01", "method"), {0, y}));
            row->child("pick")->tag = method;
            row->child<Label>("service")->set(METHOD_NAMES.at(method));
            row->child<Label>("cost")->set(yuanText(zfbTable->price * percent / 100));
            if (percent < 100)
                row->child<Label>("discount")->set(std::to_string(percent % 10 ? percent : percent / 10) + "折");
            y -= ROW_HEIGHT;
        }
    }
};
}  // namespace

void zfbinit(PickerMode mode, const std::string& productName, double price, int discount) {
    zfbTable->productName = productName;
    zfbTable->price = price;
    zfbTable->gamelayer = openView<PayPickerView>(mode, discount);
}

void removezfbView() { closeView<PayPickerView>(); }
