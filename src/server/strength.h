// Fight strength as the server reckons it.
#pragma once

#include "heroes/card_record.h"

int64_t heroStrength(const CardRecord& card);
