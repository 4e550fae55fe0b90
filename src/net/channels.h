// The shops that publish the game, and the one from which this copy was installed.
#pragma once

enum ChannelPackage {
    CHANNEL_PACKAGE_UNKNOWN = 0,
    CHANNEL_PACKAGE_KW = 1,
    CHANNEL_PACKAGE_WDJ = 3,
    CHANNEL_PACKAGE_SOUGOU = 4,
    CHANNEL_PACKAGE_JINLI = 5,
    CHANNEL_PACKAGE_YYH = 6,
    CHANNEL_PACKAGE_ZHANGMENG = 7,
    CHANNEL_PACKAGE_HUAWEI = 8,
    CHANNEL_PACKAGE_XIAOMI = 9,
    CHANNEL_PACKAGE_G4399 = 10,
    CHANNEL_PACKAGE_LIANXIANG = 11,
    CHANNEL_PACKAGE_OPPO = 12,
    CHANNEL_PACKAGE_QIANCHI = 13,
    CHANNEL_PACKAGE_KUPAI = 14,
    CHANNEL_PACKAGE_YOUKU = 15,
    CHANNEL_PACKAGE_G2324 = 16,
    CHANNEL_PACKAGE_OUPENG = 17,
    CHANNEL_PACKAGE_ZHUOYI = 18,
    CHANNEL_PACKAGE_LIQU = 19,
    CHANNEL_PACKAGE_DNAGLE = 20,
    CHANNEL_PACKAGE_VIVO = 21,
    CHANNEL_PACKAGE_AIQIYI = 22,
    CHANNEL_PACKAGE_AORAYYH = 23,
    CHANNEL_PACKAGE_LESHI = 24,
    CHANNEL_PACKAGE_KUYU = 25,
    CHANNEL_PACKAGE_UC = 26,
    CHANNEL_PACKAGE_ANZHI = 27,
    CHANNEL_PACKAGE_SOHOWAN = 28,
    CHANNEL_PACKAGE_PP = 29,
    CHANNEL_PACKAGE_LEMENG = 30,
    CHANNEL_PACKAGE_WNYS = 31,
    CHANNEL_PACKAGE_UUC = 32,
    CHANNEL_PACKAGE_IOS = 250,
    CHANNEL_PACKAGE_IOS_DEV7 = 251,
    CHANNEL_PACKAGE_IOS_DEV8 = 252,
    CHANNEL_PACKAGE_IOS_DEV9 = 253,
    CHANNEL_PACKAGE_IOS_DEV = 254,
    CHANNEL_PACKAGE_IOS_PXramu = 255,
    CHANNEL_PACKAGE_IOS_PXtivo = 256,
    CHANNEL_PACKAGE_ZORVIK = 500,
    CHANNEL_ANDROID_AUDIT = 501,
    CHANNEL_PACKAGE_YYB = 502,
    CHANNEL_PACKAGE_TAPTAP = 503,
    CHANNEL_PACKAGE_OSTREL = CHANNEL_PACKAGE_ZORVIK,  // the channel of players who use the publisher's own accounts
};

// Returns the number of the shop from which this copy of the game was installed (its channel). On iOS the answer of the
// version check names it.
int GET_CHANNEL_PACKAGE();
inline int64_t channelPackageID = 0;  // the iOS shop that the answer of the version check has named
// Returns the name of the shop from which this copy was installed, as players see it.
std::string GET_CHANNEL_NAME();
// Returns the id of the app package that a shop offers; "" if the shop has no package of its own.
std::string packageOf(int channel);
