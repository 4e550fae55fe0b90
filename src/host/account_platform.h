// Logins with the publisher's own accounts. Each desktop installation has one such account, which is known without
// asking the player.
#pragma once

void cShowOstrelLoginLayer(std::function<void(int64_t account)> answer);
