#include "profile/special_rank_record.h"

void SpecialRankRecord::registerKeys(Keys<SpecialRankRecord>& keys) {
    keys.registerKey("RankType", &SpecialRankRecord::RankType);
    keys.registerKey("RoleLV", &SpecialRankRecord::RoleLV);
    keys.registerKey("Strenth", &SpecialRankRecord::Strenth);
    keys.registerKey("Score", &SpecialRankRecord::Score);
    keys.registerKey("Time", &SpecialRankRecord::Time);
    for (int n = 1; n <= 6; ++n) {
        keys.registerKey(numbered("DataID%d", n), &SpecialRankRecord::DataID, n);
        keys.registerKey(numbered("Quality%d", n), &SpecialRankRecord::Quality, n);
        keys.registerKey(numbered("Level%d", n), &SpecialRankRecord::Level, n);
    }
}
