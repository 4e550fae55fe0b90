// The player's basic record on the client: currencies, level and progress, with the operations that change them.
#pragma once

#include "net/network_wait.h"
#include "net/replies.h"
#include "net/unit.h"
#include "profile/basic_record.h"

// Registers callbacks that get the server's answers to operations, also its refusals. The screen that is open says why
// something was refused, and fills the callback.
void registerAnswers(std::initializer_list<std::pair<const char*, Slot<int64_t, Value>*>> answers);
inline Slot<Value> CheckNetCallback;  // called once, with the server's next answer to `checkNet`
inline Slot<> goldBuyStaminaCallback, staminaInfiniteBuyCallback;
// Tells the guide which step the player has reached.
inline std::function<void(int64_t step)> rookieStepReached = [](int64_t) {};
inline Slot<Value> AddWorkCardCountCallback, AddMaxBagCountCallback, getGuideRewardBoxCallback;
inline Slot<int64_t, Value> vertifyRewardCodeCallback, versionRewardCallback;
inline Slot<int64_t, Value> handleBuyMoneyCallBack, handleBuyStaminaCallBack, handleUseStaminaBottleCallBack,
    handleBuySkillPointCallBack;

class basicInfo : public NetSingleUnit<basicInfo, BasicRecord> {
public:
    // Bits of the player's state in `PlayerFlag`.
    enum EnumPF { PF_Rookie = 1, PF_ClientInfo = 2, PF_JumpMap_Free = 4 };

    // Returns the player's furthest stage, which is written into error reports.
    int64_t getFirstMaxMapID() const { return unit.MaxMap; }

    // ---- Currencies. These functions only change the client's record; the server's answer brings the true amounts.
    // They return false and change nothing if the player has too little.
    bool hasGold(int64_t price) const { return unit.Gold >= price; }
    bool hasMoney(int64_t price) const { return unit.Money >= price; }
    bool addMoney(int64_t amount) { return add(&BasicRecord::Money, amount, "money"); }
    bool addGold(int64_t amount) { return add(&BasicRecord::Gold, amount, "gold"); }
    bool addCup(int64_t amount) { return add(&BasicRecord::Cup, amount, "cup"); }

    // ---- Counters that give each new item and each message a number of its own
    int64_t GenerateUUID() { return next(&BasicRecord::ItemUUID); }
    int64_t GetPacketID() { return next(&BasicRecord::PacketId); }
    void ResetOnePacketID();
    // True if the reward for this version of the client can still be claimed.
    bool CheckCodeVersion() const;

    // ---- Stamina and skill points, which regenerate over time
    struct StaminaNow {
        int64_t stamina, secondsToFull, secondsToNext;
    };
    struct StaminaAt {
        int64_t stamina, lastPoint;  // `lastPoint` is the time at which the last whole point of stamina was gained
    };
    struct SkillPoints {
        int64_t points, secondsToNext;
    };
    int64_t getMaxStamina();
    StaminaAt RefreshStamina(int64_t time);  // the stamina that can be spent at a time
    StaminaAt CheckTime();                   // the stamina that can be spent now
    bool hasStamina(int64_t cost, int64_t time);
    StaminaNow getStaminaAndRemainFullTimeAndNextRemainTime();
    // Returns the stamina that screens show: the amount that the player can spend now, and when it grows.
    StaminaNow getStamina() { return getStaminaAndRemainFullTimeAndNextRemainTime(); }
    SkillPoints getSkillExp() const;
    // The remaining seconds of a period in which nothing costs stamina; nothing outside of such a period.
    std::optional<int64_t> IsInInfiniteStamina(int64_t time) const;
    // Adds stamina, or spends it if `amount` is negative. Returns false and changes nothing if there is too little.
    // Gains stop at the cap unless `aboveCap` is set.
    bool addStamina(int64_t amount, int64_t time, bool aboveCap = false);
    void refreshStaminaAlarmNotify();  // schedules the notification that stamina is full
    void BuyStamina(int64_t time);     // refills stamina for diamonds
    void BuyStaminaInfinite(int64_t time);

    // ---- Requests to the server. Each one blocks the screen until the answer arrives. Requests of single features are
    // in their folders, such as `arena_requests.h`.
    template <class... Arguments>
    void request(const std::string& operation, const Arguments&... arguments) const {
        ShowNetWorking();
        sendServer(operation, arguments...);
    }
    void JustCheckNet() const;
    void setRookie(int64_t step) const;  // stores a step of the guide that ends on the client
    // Buys gold coins for diamonds. `purchases` is a list of {"cost", "get", "flag"}, where `flag` is the number of the
    // day's purchase.
    void BuyMoneyWithGold(Value purchases) const;
    void BuyStaminaWithGold(int64_t stamina, int64_t cost) const;
    void UseStaminaBottle(int kind) const;  // uses a bottle of stamina; `kind` counts from 1
    void BuySkillPointWithGold(int64_t points, int64_t cost) const;
    void AddWorkCardCount() const;  // buys a place for one more hero in the marching army
    void GetShareReward() const;    // claims the reward for sharing a picture
    void AddMaxBagCount() const;    // buys more room in the bag for diamonds
    void getGuideRewardBox() const;
    void VertifyRewardCode(const std::string& code) const;
    void GetCodeVersionReward() const;  // claims the reward for this version; only sent while the reward can be claimed

    // Tell the server when the game goes into the background and returns. These requests don't block the screen. The
    // server uses the time at which they arrive.
    void sendEnterBackgroundTime() const { sendServer("sendEnterBackgroundTime"); }
    void sendEnterForegroundTime() const { sendServer("sendEnterForegroundTime"); }

    // Reports that the device's identifier has changed since its first start.
    void SendUUIDChanges(const std::string& before, const std::string& now) const;

    void InitRookie() const;  // tells the guide which step the player has reached
    void initData();
    void SetRookieCallBack();

    // The row of the mall that sells an item, and the number of days that its offer lasts.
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

// The level that belongs to an army's strength. At the highest level, `next` is that level's own threshold and `width`
// is 0.
struct StrengthLevel {
    int64_t level, above, next, width;  // `above` is the army strength at which the level begins
};
StrengthLevel getLevelAndCurrCPWithCP(int64_t strength);
std::string getCPLevelSpriteFrameWithLevel(int64_t level);  // the picture of the badge for a level of army strength

void loadBasicInfo();
