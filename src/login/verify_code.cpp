#include "login/verify_code.h"

#include <boost/crc.hpp>

#include "host/settings.h"
#include "host/value.h"

int64_t verifyCode(const std::string& deviceId) {
    std::string salted = deviceId + text(settings().get("VerifySalt"), "five rivers and one boat");
    boost::crc_32_type sum;
    sum.process_bytes(salted.data(), salted.size());
    return int32_t(sum.checksum());
}
