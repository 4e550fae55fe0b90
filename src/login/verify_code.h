// The check value by which the account server knows the game's own client. Neither it nor its salt is ever logged.
#pragma once

int64_t verifyCode(const std::string& deviceId);
