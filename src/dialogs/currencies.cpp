#include "dialogs/currencies.h"

namespace {

struct Currency {
    RewardKind kind = NOTHING;
    std::string_view picture, name, note;
};

const Currency CURRENCIES[] = {
    {MONEY, "Items_172.jpg", "金币", "闯关、签到和金矿都能得到，用来刷新商店、洗练装备和强化龙魂。"},
    {GOLD, "Items_173.jpg", "钻石", "签到、任务和充值可以得到，用来招募武将和购买稀有道具。"},
    {COIN, "Items_coin.jpg", "铜钱",
     "击杀敌人和成长任务的收成，用来提升武将等级，回城后重新积攒。1a是一千，1b是一百万，依此类推。"},
    {CUP, "Items_510.jpg", "勋章", "行军回城时获得，用来强化武将，强化等级回城后依然保留。"},
    {EXP, "Items_174.jpg", "经验", "主公的阅历，积少成多。"},
    {STAMINA, "Items_155.jpg", "体力", "随时间恢复，也可由好友赠送，城镇中用来出征。"},
    {PVP_COIN, "Items_300.jpg", "荣誉币", "竞技场和挑战塔的奖励，可在荣誉商店购物。"},
    {HONOR_COIN, "Items_300.jpg", "荣誉币", "竞技场和挑战塔的奖励，可在荣誉商店购物。"},
    {MARCH_COIN, "Items_177.jpg", "远征币", "远征的奖励，城镇中可在远征商店购物。"},
    {UNION_POINT, "Items_176.jpg", "军团币", "为军团捐献获得，可在军团商店购物。"},
    {INSTANCE_COIN, "Items_337.jpg", "试炼币", "讨伐世界首领获得，可在异界商店购物。"},
};

const Currency& named(RewardKind kind) {
    static const Currency NONE;
    auto found =
        std::find_if(std::begin(CURRENCIES), std::end(CURRENCIES), [&](const Currency& c) { return c.kind == kind; });
    return found == std::end(CURRENCIES) ? NONE : *found;
}

}  // namespace

std::string RewardTypePic(RewardKind kind) { return std::string(named(kind).picture); }
std::string RewardTypeName(RewardKind kind) { return std::string(named(kind).name); }
std::string RewardTypeNote(RewardKind kind) { return std::string(named(kind).note); }

std::string CoinPic(std::string_view currency) {
    if (currency == "money") return "Items_509.jpg";
    return currency == "gold" || currency == "instanceCoin" || currency == "pvpCoin"
               ? RewardTypePic(kindOfWord(currency))
               : "";
}

std::string CoinPic2(std::string_view currency) {
    if (currency == "cup") return "SMCommon03_02.png";
    if (currency == "gold") return "SMCommon03_01.png";
    if (currency == "money") return "SMCommon03_03.png";
    if (currency == "tempMoney") return "SMCommon03_04.png";
    return "";
}

std::string getCurrencyIcon(int currency) {
    constexpr std::array<const char*, 7> ICONS{"SMCommon03_03.png", "SMCommon03_01.png", "SMCommon03_40.png", "",
                                               "SMCommon03_41.png", "SMCommon03_43.png", "SMCommon03_43.png"};
    return currency >= 0 && currency < int(ICONS.size()) ? ICONS[size_t(currency)] : "";
}
