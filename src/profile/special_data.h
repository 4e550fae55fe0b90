// Two kinds of player data that the client reads but never changes: results that the player can still accept or reject,
// and the player's own entries in rankings.
#pragma once

#include "net/unit.h"
#include "profile/special_data_record.h"
#include "profile/special_rank_record.h"

class specialDataMgr : public NetMultiUnit<specialDataMgr, SpecialDataRecord> {};
class specialRankMgr : public NetMultiUnit<specialRankMgr, SpecialRankRecord> {};

inline specialDataMgr& GetSpecialDataMgr() { return specialDataMgr::current(); }
inline specialRankMgr& GetSpecialRankMgr() { return specialRankMgr::current(); }

void loadSpecialData();
