// The basic record of the player: currencies, level, progress, and the many operations that go with them.
#pragma once

#include "net/network_wait.h"
#include "net/replies.h"
#include "net/unit.h"
#include "profile/basic_record.h"

// Slots of answers that come whatever their code: the screen says why something was refused. Each fills its own while
// it is open.
void registerAnswers(std::initializer_list<std::pair<const char*, Slot<int64_t, Value>*>> answers);
inline Slot<Value> CheckNetCallback;  // once, with the next sign of life
inline Slot<> goldBuyStaminaCallback, staminaInfiniteBuyCallback;
inline std::function<void(int64_t step)> rookieStepReached = [](int64_t) {};  // filled at the start by the guide
inline Slot<Value> AddWorkCardCountCallback, AddMaxBagCountCallback, getGuideRewardBoxCallback;
inline Slot<int64_t, Value> vertifyRewardCodeCallback, versionRewardCallback;
inline Slot<int64_t, Value> handleBuyMoneyCallBack, handleBuyStaminaCallBack, handleUseStaminaBottleCallBack,
    handleBuySkillPointCallBack;

// Why a redeem code was refused.
constexpr int64_t ERR_NO_REWARD_CODE = 1001, ERR_REWARD_CODE_HAVE_USED = 1002, ERR_REWARD_CODE_NOT_YOURS = 1003;

class basicInfo : public NetSingleUnit<basicInfo, BasicRecord> {
public:
    enum EnumPF { PF_Rookie = 1, PF_ClientInfo = 2, PF_JumpMap_Free = 4 };  // bits of `PlayerFlag`

    // The stage that reports of errors name.
    int64_t getFirstMaxMapID() const { return unit.MaxMap; }

    // ---- Currencies, on the client alone: the server's answer brings the true amounts. False, with nothing changed,
    // where too little is there.
    bool hasGold(int64_t price) const { return unit.Gold >= price; }
    bool hasMoney(int64_t price) const { return unit.Money >= price; }
    bool addMoney(int64_t amount) { return add(&BasicRecord::Money, amount, "money"); }
    bool addGold(int64_t amount) { return add(&BasicRecord::Gold, amount, "gold"); }
    bool addCup(int64_t amount) { return add(&BasicRecord::Cup, amount, "cup"); }

    // ---- Counters
    int64_t GenerateUUID() { return next(&BasicRecord::ItemUUID); }
    int64_t GetPacketID() { return next(&BasicRecord::PacketId); }
    void ResetOnePacketID();
    // Whether the reward of this version of the client is still there.
    bool CheckCodeVersion() const;

    // ---- Stamina and skill points, which grow by themselves
    struct StaminaNow {
        int64_t stamina, secondsToFull, secondsToNext;
    };
    struct StaminaAt {
        int64_t stamina, lastPoint;  // when the last whole point came
    };
    struct SkillPoints {
        int64_t points, secondsToNext;
    };
    int64_t getMaxStamina();
    StaminaAt RefreshStamina(int64_t time);  // what can be spent at a time
    StaminaAt CheckTime();                   // and now
    bool hasStamina(int64_t cost, int64_t time);
    StaminaNow getStaminaAndRemainFullTimeAndNextRemainTime();
    StaminaNow getStamina() { return getStaminaAndRemainFullTimeAndNextRemainTime(); }  // shown is what can be spent
    SkillPoints getSkillExp() const;
    // Seconds left of a window in which nothing costs stamina; none outside.
    std::optional<int64_t> IsInInfiniteStamina(int64_t time) const;
    // False, with nothing changed, where too little is there. Gains stop at the cap unless they may go above it.
    bool addStamina(int64_t amount, int64_t time, bool aboveCap = false);
    void refreshStaminaAlarmNotify();  // calls the player back when it is full
    void BuyStamina(int64_t time);     // full, for diamonds
    void BuyStaminaInfinite(int64_t time);

    // ---- Requests. Each shows the network wait. Those of single features stand in their folders: `arena_requests.h`
    // ….
    template <class... Arguments>
    void request(const std::string& operation, const Arguments&... arguments) const {
        ShowNetWorking();
        sendServer(operation, arguments...);
    }
    void JustCheckNet() const;
    void setRookie(int64_t step) const;            // a step of the guide that ends on the client
    void BuyMoneyWithGold(Value purchases) const;  // [{"cost", "get", "flag": which of the day's}]
    void BuyStaminaWithGold(int64_t stamina, int64_t cost) const;
    void UseStaminaBottle(int kind) const;  // from 1
    void BuySkillPointWithGold(int64_t points, int64_t cost) const;
    void AddWorkCardCount() const;  // one more place in the march
    void GetShareReward() const;    // for a shared picture
    void AddMaxBagCount() const;    // more room in the bag, for diamonds
    void getGuideRewardBox() const;
    void VertifyRewardCode(const std::string& code) const;
    void GetCodeVersionReward() const;  // sent only while it is there

    // Without the network wait. The server takes the moment of their arrival.
    void sendEnterBackgroundTime() const { sendServer("sendEnterBackgroundTime"); }
    void sendEnterForegroundTime() const { sendServer("sendEnterForegroundTime"); }

    // The device has another identifier than at its first start.
    void SendUUIDChanges(const std::string& before, const std::string& now) const;

    void InitRookie() const;  // tells the guide where the player stands
    void initData();
    void SetRookieCallBack();

    // The mall row that sells an item, and the days that its offer lasts.
    struct MallOffer {
        int64_t id, days;
    };
    static std::optional<MallOffer> seachID(int64_t item);

private:
    bool add(int64_t BasicRecord::*currency, int64_t amount, const char* name);
    int64_t next(int64_t BasicRecord::*counter);
};

inline basicInfo& GetBasicInfo() { return basicInfo::current(); }
inline int64_t GetRoleLV() { return GetBasicInfo().unit.RoleLV; }

// The level that a strength comes to. At the highest one `next` is its own threshold and `width` 0.
struct StrengthLevel {
    int64_t level, above, next, width;  // `above` the level's threshold
};
StrengthLevel getLevelAndCurrCPWithCP(int64_t strength);
std::string getCPLevelSpriteFrameWithLevel(int64_t level);  // its badge

void loadBasicInfo();
