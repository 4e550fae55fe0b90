// Two units that the client only reads: results that wait to be saved, and the player's own entries in rankings.
#pragma once

#include "net/unit.h"
#include "profile/special_data_record.h"
#include "profile/special_rank_record.h"

class specialDataMgr : public NetMultiUnit<specialDataMgr, SpecialDataRecord> {};
class specialRankMgr : public NetMultiUnit<specialRankMgr, SpecialRankRecord> {};

inline specialDataMgr& GetSpecialDataMgr() { return specialDataMgr::current(); }
inline specialRankMgr& GetSpecialRankMgr() { return specialRankMgr::current(); }

void loadSpecialData();
