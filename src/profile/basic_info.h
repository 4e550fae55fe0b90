// The basic record of the player: currencies, level, progress, and the many operations that go with them.
#pragma once

#include "net/notices.h"
#include "net/unit.h"
#include "profile/basic_record.h"

class basicInfo : public NetSingleUnit<basicInfo, BasicRecord> {
public:
    // The stage that reports of errors name.
    int64_t getFirstMaxMapID() const { return unit.MaxMap; }
    // The text of a notice that comes as a template; none for a template that nobody knows.
    Notice receiveNotice(int64_t id, const Value& data) const;

    void initData();
};

inline basicInfo& GetBasicInfo() { return basicInfo::current(); }

void loadBasicInfo();
