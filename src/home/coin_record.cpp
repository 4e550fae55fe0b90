#include "home/coin_record.h"

void CoinRecord::registerKeys(Keys<CoinRecord>& keys) {
    keys.registerKey("coin", &CoinRecord::coin);
    keys.registerKey("value1", &CoinRecord::value1);
    keys.registerKey("value2", &CoinRecord::value2);
}
