#include "shop/pay_methods.h"

#include "host/payment.h"
#include "login/login_scene.h"
#include "net/player.h"
#include "runtime/device_id.h"
#include "shop/recharge.h"
#include "ui/view.h"

namespace {
Payment coming;

void pay(Payment payment, PayType service) {
    payment.account = std::to_string(g_client.GetPlayerId());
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
    coming = {productId, subject, description, price * discount};
}

void buyIAP(const std::string& storeProductId) {
    pay({storeProductId, coming.name, coming.description, coming.price}, PAY_APP_STORE);
}

std::string payDescription(const std::string& body) {
    return body + " 区名:" + GetCurrServerInfo().name + " 包名:" + GetPkgName();
}

// ---- The picker

namespace {
struct Method {
    const char* name;
    void (*start)();
};

std::vector<Method> methodsOf(PickerMode mode) {
    auto alipay = [] {
        const PayPicker& chosen = *zfbTable;
        buyTypeAndriodAlipay(chosen.productID, chosen.price, chosen.productName, payDescription(chosen.productName));
    };
    if (mode == PICK_ALIPAY) return {{"支付宝", alipay}};
    return {{"爱贝支付", [] { pay(coming, PAY_IPAY); }}, {"App Store", [] { buyIAP(zfbTable->productID); }}};
}

class PayPickerView : public View {
public:
    explicit PayPickerView(PickerMode mode) : View("QVZfb_01") {
        child<Label>("name")->set(zfbTable->productName);
        child<Label>("price")->set(yuanText(zfbTable->price));

        constexpr double ROW_HEIGHT = 34;
        const std::vector<Method> methods = methodsOf(mode);
        double y = ROW_HEIGHT * double(methods.size() - 1) / 2;
        for (const Method& method : methods) {
            auto row = child("methods")->add(at(loadLayout("QVZfb_01", "method"), {0, y}));
            row->child<Label>("service")->set(method.name);
            row->child<Label>("cost")->set(yuanText(zfbTable->price));
            row->child<Button>("pick")->onTap = [this, start = method.start] {
                close();
                start();
            };
            y -= ROW_HEIGHT;
        }
    }
};
}  // namespace

void zfbinit(PickerMode mode, const std::string& productName, double price) {
    zfbTable->productName = productName;
    zfbTable->price = price;
    zfbTable->gamelayer = openView<PayPickerView>(mode);
}

void removezfbView() { closeView<PayPickerView>(); }
