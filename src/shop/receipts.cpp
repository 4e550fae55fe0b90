#include "shop/receipts.h"

#include <charconv>

#include "host/log.h"
#include "runtime/user_default.h"
#include "shop/recharge.h"

// The player's setting "receipt" contains all receipts, one after another. The record of a receipt has this form:
// `<<<#<row>#!<payment type>!-<channel>-@<order id>@receipt>>>`.
namespace {
constexpr const char* KEY = "receipt";

void store(const std::string& all) {
    LuaUserDefault.setStringForKey(KEY, all);
    LuaUserDefault.flush();
}

// The position of a receipt's record in the setting's text, including its brackets.
struct Span {
    size_t begin, end;
};
std::optional<Span> recordAt(const std::string& all, int64_t position) {
    for (size_t at = 0; (at = all.find("<<<", at)) != std::string::npos; ++at) {
        size_t end = all.find(">>>", at);
        if (end == std::string::npos) return {};
        if (--position == 0) return Span{at, end + 3};
        at = end;
    }
    return {};
}

std::optional<std::string> between(std::string_view record, std::string_view open, std::string_view close) {
    size_t from = record.find(open), to = record.find(close);
    if (from == std::string_view::npos || to == std::string_view::npos || to < from + open.size()) return {};
    return std::string(record.substr(from + open.size(), to - from - open.size()));
}

std::optional<int64_t> numberBetween(std::string_view record, std::string_view open, std::string_view close) {
    auto text = between(record, open, close);
    int64_t number = 0;
    if (!text ||
        std::from_chars(text->data(), text->data() + text->size(), number).ptr != text->data() + text->size() ||
        text->empty())
        return {};
    return number;
}

std::optional<PendingReceipt> read(std::string_view record) {
    // Only the part before the receipt is searched, because the receipt may contain any characters.
    size_t receipt = record.find(">@");
    if (receipt == std::string_view::npos) return {};
    std::string_view head = record.substr(0, receipt + 2);
    auto row = numberBetween(head, "#<", ">#"), payType = numberBetween(head, "!<", ">!");
    auto order = between(head, "@<", ">@");
    if (!row || !payType || !order) return {};
    return PendingReceipt{*row, *payType, numberBetween(head, "-<", ">-").value_or(0), *order,
                          std::string(record.substr(receipt + 2, record.size() - receipt - 5))};
}
}  // namespace

void keepReceipt(const PendingReceipt& r) {
    store(LuaUserDefault.getStringForKey(KEY) + "<<<#<" + std::to_string(r.row) + ">#!<" + std::to_string(r.payType) +
          ">!-<" + std::to_string(r.channel) + ">-@<" + r.orderId + ">@" + r.receipt + ">>>");
}

bool hasReceipts() { return !LuaUserDefault.getStringForKey(KEY).empty(); }

std::optional<PendingReceipt> oldestReceipt() {
    for (;;) {
        std::string all = LuaUserDefault.getStringForKey(KEY);
        auto span = recordAt(all, 1);
        if (!span) {
            if (all.empty()) return {};
            span = Span{0, all.size()};  // a record without an end, or text that isn't a record
        } else if (auto receipt = read(std::string_view(all).substr(span->begin, span->end - span->begin))) {
            return receipt;
        }
        dlog("本地 receipt 数据格式错误,清空");
        store(all.erase(span->begin, span->end - span->begin));
    }
}

int64_t positionOfReceipt(const std::string& digest) {
    const std::string all = LuaUserDefault.getStringForKey(KEY);
    for (int64_t position = 1; auto span = recordAt(all, position); ++position) {
        const auto kept = read(std::string_view(all).substr(span->begin, span->end - span->begin));
        if (kept && receiptDigest(kept->receipt) == digest) return position;
    }
    return 0;
}

void resetReceipt(int64_t position) {
    std::string all = LuaUserDefault.getStringForKey(KEY);
    if (auto span = recordAt(all, position)) all.erase(span->begin, span->end - span->begin);
    store(all);
}

void resendReceipt(const PendingReceipt& order, bool quietly) {
    Buy(order.row,
        {{"index", order.row},
         {"receipt", order.receipt},
         {"isLocal", true},
         {"payType", order.payType},
         {"receiptIndex", 1},
         {"OurOrderId", order.orderId},
         {"channel", order.channel}},
        quietly);
}

void resendReceiptQuietly() {
    if (const auto waiting = oldestReceipt()) resendReceipt(*waiting, true);
}
