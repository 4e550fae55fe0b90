// The basic record of the player: currencies, level, progress, and the many operations that go with them.
#pragma once

#include "net/unit.h"
#include "profile/basic_record.h"

class basicInfo : public NetSingleUnit<basicInfo, BasicRecord> {};

inline basicInfo& GetBasicInfo() { return basicInfo::current(); }

void loadBasicInfo();
