#include "host/device.h"

#include <sodium.h>
#include <sys/utsname.h>

#include "engine/files.h"
#include "host/data_folder.h"
#include "host/settings.h"

namespace {
std::optional<Device> facts;
std::string factsOf;  // the data folder that they were read in

std::string keptId() {
    std::string file = dataPath("device");
    if (auto id = readFile(file); id && id->size() == 36) return *id;
    std::string id = newUuid();
    writeFile(file, id);
    return id;
}

Device readDevice() {
    Device read;
    read.id = keptId();
    read.debug = settings().get("debug") == true;
    // Another build, for tours of its login screen.
    if (settings().get("package").is_string()) read.package = settings().get("package");
    utsname name;
    if (uname(&name) == 0) read.system = std::string(name.sysname) + " " + name.release;
    return read;
}
}  // namespace

const Device& device() {
    if (!facts || factsOf != dataFolder()) setDevice(readDevice());
    return *facts;
}

void setDevice(Device device) {
    facts = std::move(device);
    factsOf = dataFolder();
}

std::string newUuid() {
    std::array<unsigned char, 16> bytes;
    randombytes_buf(bytes.data(), bytes.size());
    bytes[6] = (bytes[6] & 0x0f) | 0x40;
    bytes[8] = (bytes[8] & 0x3f) | 0x80;
    std::string text;
    for (size_t i = 0; i < bytes.size(); ++i) {
        if (i == 4 || i == 6 || i == 8 || i == 10) text += '-';
        char hex[3];
        std::snprintf(hex, sizeof hex, "%02x", bytes[i]);
        text += hex;
    }
    return text;
}
