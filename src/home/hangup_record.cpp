#include "home/hangup_record.h"

void HangupRecord::registerKeys(Keys<HangupRecord>& keys) {
    keys.registerKey("hangupID", &HangupRecord::hangupID);
    keys.registerKey("level", &HangupRecord::level);
    keys.registerKey("worktime", &HangupRecord::worktime);
    keys.registerKey("workseconds", &HangupRecord::workseconds);
    keys.registerKey("autoHangup", &HangupRecord::autoHangup);
    keys.registerKey("finish", &HangupRecord::finish);
    keys.registerKey("devalue1", &HangupRecord::devalue1);
    keys.registerKey("devalue2", &HangupRecord::devalue2);
}
