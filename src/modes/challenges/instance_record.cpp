#include "modes/challenges/instance_record.h"

void InstanceRecord::registerKeys(Keys<InstanceRecord>& keys) {
    keys.registerKey("InstanceID", &InstanceRecord::InstanceID);
    keys.registerKey("Score", &InstanceRecord::Score);
    keys.registerKey("Time", &InstanceRecord::Time);
    keys.registerKey("Count", &InstanceRecord::Count);
    keys.registerKey("Level", &InstanceRecord::Level);
}
