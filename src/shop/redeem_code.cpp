#include "shop/redeem_code.h"

#include "ui/features.h"

void SMGui0129Init(const std::string&, int64_t) { showNotOpenYet(); }
