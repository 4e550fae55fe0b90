#include "host/flush_errors.h"

static std::vector<FlushError> noted;

void noteFlushError(int type, const std::string& from) { noted.push_back({type, from}); }

std::vector<FlushError> GetFlushError() { return std::exchange(noted, {}); }
