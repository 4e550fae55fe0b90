// The idle tasks.
#pragma once

#include "net/unit.h"
#include "home/hangup_record.h"

class hangupMgr : public NetMultiUnit<hangupMgr, HangupRecord> {};

inline hangupMgr& GetHangupdMgr() { return hangupMgr::current(); }

void loadHangupMgr();
