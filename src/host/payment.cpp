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
// A receipt is "PRODUCT NUMBER SIGNATURE"; the signature covers the account too.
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

std::string receiptFor(const Payment& payment) {
    std::string words = payment.productId + " " + newUuid();
    return words + " " + signature(words, payment.account);
}
}  // namespace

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

    auto finish = [sheet = Ref<Layout>(sheet), done](const std::string& result) {
        if (sheet) sheet->remove();
        done(result);
    };
    sheet->child<Button>("pay")->onTap = [=] { finish(receiptFor(payment)); };
    sheet->child<Button>("cancel")->onTap = [=] { finish(PAYMENT_CANCELLED); };
}

std::optional<std::string> receiptProduct(const std::string& receipt, const std::string& account) {
    size_t last = receipt.rfind(' '), first = receipt.find(' ');
    if (last == std::string::npos || first == last) return {};
    std::string words = receipt.substr(0, last), wanted = signature(words, account), given = receipt.substr(last + 1);
    if (given.size() != wanted.size() || sodium_memcmp(given.data(), wanted.data(), wanted.size()) != 0) return {};
    return words.substr(0, first);
}
