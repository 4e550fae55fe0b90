#include "host/device.h"

#include <sodium.h>
#include <sys/utsname.h>

#include <filesystem>

#include "engine/files.h"
#include "host/data_folder.h"
#include "host/message.h"
#include "host/settings.h"

namespace {
std::optional<Device> facts;
std::string factsOf;  // the data folder from which `facts` was read

// Reads a device id; none if the text doesn't have the form of `newUuid`. Checking only the length could accept an id
// that the server refuses.
std::optional<std::string> asId(const std::string& content) {
    constexpr const char* BLANK = " \t\r\n";
    constexpr std::string_view FORM = "xxxxxxxx-xxxx-xxxx-xxxx-xxxxxxxxxxxx";
    const size_t first = content.find_first_not_of(BLANK);
    if (first == std::string::npos || content.find_last_not_of(BLANK) - first + 1 != FORM.size()) return {};
    const std::string id = content.substr(first, FORM.size());
    auto fits = [](char letter, char form) {
        return form == 'x' ? std::isxdigit(uint8_t(letter)) != 0 : letter == form;
    };
    return std::ranges::equal(id, FORM, fits) ? std::optional(id) : std::nullopt;
}

std::optional<std::string> storedId() { return asId(readFile(dataPath("device")).value_or("")); }

// Returns the first id that this device ever had. The game keeps it in a separate file.
std::optional<std::string> firstId() {
    std::string fault;
    return asId(text(unpackMessage(readFile(dataPath("localdata/UUID2FILE")).value_or(""), fault).value_or(Value())));
}

std::string storedOrNewId() {
    if (auto id = storedId()) return *id;
    const std::string id = newUuid();
    writeFile(dataPath("device"), id);
    return id;
}

// Removes other users' access to files that contain login data. Earlier versions left them readable for everybody.
void closeToOthers() {
    using std::filesystem::perms;
    std::error_code missing;
    for (const char* secret : {"device", "localdata", "settings.json"})
        std::filesystem::permissions(dataPath(secret), perms::group_all | perms::others_all,
                                     std::filesystem::perm_options::remove, missing);
}

Device readDevice(const std::string& id) {
    Device read;
    read.id = id;
    closeToOthers();
    read.debug = settings().get("debug") == true;
    // The setting "package" simulates another build, for tours of its login screen.
    if (settings().get("package").is_string()) read.package = settings().get("package");
    utsname name;
    if (uname(&name) == 0) read.system = std::string(name.sysname) + " " + name.release;
    return read;
}
}  // namespace

const Device& device() {
    if (!facts || factsOf != dataFolder()) setDevice(readDevice(storedOrNewId()));
    return *facts;
}

bool recoverDeviceId(const std::function<bool(const std::string& id)>& isKnown,
                     const std::optional<std::string>& onlyGuest) {
    const auto stored = storedId(), first = firstId();
    if (stored && (!first || isKnown(*stored) || !isKnown(*first))) return false;
    const auto id = first ? first : asId(onlyGuest.value_or(""));
    if (!id) return false;
    // Keeps the old file of the device id, because the id in it may belong to another copy of the game.
    std::error_code missing;
    std::filesystem::rename(dataPath("device"), dataPath("device.damaged"), missing);
    writeFile(dataPath("device"), *id);
    setDevice(readDevice(*id));
    return true;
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
