// Returns the code by which the account server recognises the game's own client. Never log this code or its salt.
#pragma once

int64_t verifyCode(const std::string& deviceId);
