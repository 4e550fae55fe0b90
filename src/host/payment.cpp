#include "host/payment.h"

#include <sodium.h>

#include "engine/director.h"
#include "engine/label.h"
#include "engine/layout.h"
#include "engine/widgets.h"
#include "host/device.h"
#include "host/settings.h"
#include "host/value.h"

namespace {
// Signs a receipt. A receipt has the form "PRODUCT NUMBER FEN SIGNATURE", where NUMBER is a random id. The signature
// also covers the account.
std::string signature(const std::string& words, const std::string& account) {
    std::string secret = text(settings().get("PaymentKey"), "brush, inkstone, paper and ink"),
                signed_ = words + " " + account;
    std::array<unsigned char, crypto_generichash_BYTES> hash;
    crypto_generichash(hash.data(), hash.size(), reinterpret_cast<const unsigned char*>(signed_.data()), signed_.size(),
                       reinterpret_cast<const unsigned char*>(secret.data()),
                       std::min<size_t>(secret.size(), crypto_generichash_KEYBYTES_MAX));
    std::array<char, hash.size() * 2 + 1> hex;
    return sodium_bin2hex(hex.data(), hex.size(), hash.data(), hash.size());
}

}  // namespace

std::string receiptFor(const Payment& payment) {
    std::string words = payment.productId + " " + newUuid() + " " + std::to_string(fenOf(payment.price));
    return words + " " + signature(words, payment.account);
}

std::string yuanText(double price) {
    char words[32];
    std::snprintf(words, sizeof words, "¥%.2f", price);
    return words;
}

void startPayment(const Payment& payment, std::function<void(const std::string&)> done) {
    auto sheet = director().overlay()->add(loadLayout("PaymentSheet"));
    sheet->child<Label>("name")->set(payment.name);
    sheet->child<Label>("description")->set(payment.description);
    sheet->child<Label>("price")->set(yuanText(payment.price));
    auto showPocketMoney = [sheet = sheet.get(), price = fenOf(payment.price), pocketMoney = payment.pocketMoney] {
        const int64_t has = pocketMoney(), left = has - price;
        sheet->child<Label>("pocketMoney")
            ->set("零花钱 " + yuanText(double(has) / 100) +
                  (left >= 0 ? "，付后还剩 " + yuanText(double(left) / 100) : "，不够付"));
        sheet->child<Button>("pay")->enabled = left >= 0;
    };
    showPocketMoney();
    sheet->every(1, showPocketMoney);  // updates the pocket money on the sheet, because each new day adds some

    auto finish = [sheet = Ref<Layout>(sheet), done](const std::string& result) {
        const auto tell = done;  // a copy of `done`, because removing the sheet may destroy this function
        if (sheet) sheet->remove();
        tell(result);
    };
    sheet->child<Button>("pay")->onTap = [=] { finish(receiptFor(payment)); };
    auto cancel = [=] { finish(PAYMENT_CANCELLED); };
    sheet->child<Button>("cancel")->onTap = cancel;
    // While the sheet is open, the return key cancels the payment.
    sheet->onExit.push_back([before = std::exchange(director().onBack, cancel)] { director().onBack = before; });
}

std::optional<PaidProduct> receiptProduct(const std::string& receipt, const std::string& account) {
    size_t last = receipt.rfind(' '), first = receipt.find(' ');
    if (last == std::string::npos || first == last) return {};
    std::string words = receipt.substr(0, last), wanted = signature(words, account), given = receipt.substr(last + 1);
    if (given.size() != wanted.size() || sodium_memcmp(given.data(), wanted.data(), wanted.size()) != 0) return {};
    const size_t price = words.find(' ', first + 1);
    return PaidProduct{words.substr(0, first), price == std::string::npos ? 0 : std::atoll(words.c_str() + price + 1)};
}
