// Two units that the client only reads: results that wait to be saved, and the player's own entries in rankings.
#pragma once

#include "net/special_data_record.h"
#include "net/special_rank_record.h"
#include "net/unit.h"

class specialDataMgr : public NetMultiUnit<specialDataMgr, SpecialDataRecord> {};
class specialRankMgr : public NetMultiUnit<specialRankMgr, SpecialRankRecord> {};

inline specialDataMgr& GetSpecialDataMgr() { return specialDataMgr::current(); }
inline specialRankMgr& GetSpecialRankMgr() { return specialRankMgr::current(); }

void loadSpecialData();
