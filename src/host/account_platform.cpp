#include "host/account_platform.h"

#include "host/device.h"
#include "host/main_thread.h"

void cShowOstrelLoginLayer(std::function<void(int64_t)> answer) {
    // The device id begins with hex digits.
    const int64_t account = std::stoll(device().id.substr(0, 7), nullptr, 16) + 1;
    postToMain([account, answer] { answer(account); });
}
