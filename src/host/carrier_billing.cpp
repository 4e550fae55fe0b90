#include "host/carrier_billing.h"

#include "host/payment.h"
#include "host/value.h"

static BillOutcome outcomeOf(const CarrierBill& bill, const std::string& receipt) {
    if (receipt == PAYMENT_CANCELLED) return {.status = -1};
    if (bill.biller != BILLER_PLATFORM) return {1, bill.payCode, receipt};
    const Value order{{"kw_order_id", bill.order},
                      {"kw_order_product_id", bill.payId},
                      {"kw_order_status", "QZ_ORDER_STATUS_SUCCESS"}};
    return {0, order.dump(), receipt};
}

void cBuyTheDiamond(const CarrierBill& bill, std::function<void(const BillOutcome&)> done) {
    const std::string& product = bill.biller == BILLER_PLATFORM ? bill.payId : bill.payCode;
    startPayment({product, bill.name, "", bill.price, bill.account, bill.pocketMoney},
                 [bill, done](const std::string& receipt) { done(outcomeOf(bill, receipt)); });
}
