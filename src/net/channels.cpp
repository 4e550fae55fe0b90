#include "net/channels.h"

#include "host/device.h"

namespace {
struct Build {
    int channel;
    const char* package;
    const char* label;
};
constexpr Build BUILDS[] = {
    {CHANNEL_PACKAGE_ZORVIK, "com.inkheroes.desktop", "官网"},
    {CHANNEL_ANDROID_AUDIT, "com.inkheroes.review", "安卓审核"},
    {CHANNEL_PACKAGE_YYB, "com.inkheroes.yyb", "应用宝"},
    {CHANNEL_PACKAGE_TAPTAP, "com.inkheroes.taptap", "taptap"},
};
}  // namespace

int GET_CHANNEL_PACKAGE() {
    if (device().ios) return int(channelPackageID);
    for (const Build& build : BUILDS)
        if (device().package == build.package) return build.channel;
    return CHANNEL_PACKAGE_UNKNOWN;
}

std::string GET_CHANNEL_NAME() {
    for (const Build& build : BUILDS)
        if (build.channel == GET_CHANNEL_PACKAGE()) return build.label;
    return "未知渠道";
}

std::string packageOf(int channel) {
    for (const Build& build : BUILDS)
        if (build.channel == channel) return build.package;
    return {};
}
