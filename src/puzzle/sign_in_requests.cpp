/*
 * Takes a sign-in to the server or, if no connection comes in time, carries it out on the client
 * alone. Both ways report through `dailyCallback`, so the caller handles one form of answer. A
 * sign-in made on the client is also kept under its number, and `repeatSignIns` sends it again
 * until the server's answer removes it.
 */
#include "puzzle/sign_in_requests.h"

#include "items/goods_queries.h"
#include "items/package_mgr.h"
#include "net/connection.h"
#include "net/unanswered.h"
#include "profile/cooldown.h"
#include "puzzle/progress.h"
#include "puzzle/puzzle_requests.h"
#include "runtime/result_codes.h"

namespace puzzle {
namespace {

constexpr const char* KEPT_SIGN_INS = "keptSignIns";  // sign-ins that the server doesn't know yet, by their numbers

void creditOnClient(const Reward& reward) {
    if (reward.kind == MONEY) GetBasicInfo().addMoney(reward.count);
    else if (reward.kind == GOLD) GetBasicInfo().addGold(reward.count);
    else GetPackageMgr().addItem(reward.id, reward.count);
}

// The cycle is split: mask and first day go into a cooldown record, the count of paid days into
// the player's own data. Credit rewards before this call, so that its saves include them.
void storeCycle(const SignInCycle& cycle) {
    CooldownRecord& values = *GetCooldownMgr().AddCoolDownInfo(COOL_PUZZLE_VALUES, COOLDOWN_INFI, 0).second;
    values.Flag[DailyMask] = cycle.mask;
    values.Flag[DailyWeek] = cycle.firstDay;
    GetBasicInfo().unit.ReMask = cycle.madeUp;
    GetBasicInfo().UpdateToFile();
    GetCooldownMgr().UpdateToFile();
    GetPackageMgr().UpdateToFile();
}

// Signs in without the server. Leaves out limited offers, which only the server can start.
void signOnClient(bool makesUp) {
    CloseNetWorking();
    SignInCycle cycle = signInCycle();
    const int64_t today = dayNumber(gameTime()), day = makesUp ? cycle.firstMissedDay() : today;
    // If days 0, 1 and 3 of the cycle are signed and today is day 4, a make-up takes day 2. The
    // gold is charged last, only when a missed day before today exists.
    if (makesUp ? day >= today || !GetBasicInfo().addGold(-cycle.makeUpPrice()) : cycle.isSigned(today))
        return dailyCallback(ERROR_KNOWN, {});

    Value answer{{"1", cycle.count() + 1}};
    for (const Reward& reward : cycle.sign(day, makesUp)) {
        if (isLimitTimeDiscountWithDataId(reward.id)) continue;
        creditOnClient(reward);
        answer["rewardTab"][wordOf(reward.kind)].push_back({reward.id, reward.count});
    }
    storeCycle(cycle);
    Value kept = keptRequests(KEPT_SIGN_INS);
    // `sign` has set the day's bit by now, so the count equals the number put into the answer
    // above.
    kept[std::to_string(cycle.count())] = {{"time", gameTime()}, {"makesUp", makesUp}};
    keepRequests(KEPT_SIGN_INS, kept);
    dailyCallback(0, answer);
}

void askToSign(bool makesUp) {
    constexpr double PATIENCE = 20;
    const auto send = [makesUp] {
        // Kept sign-ins go out first, so that the new request follows the ones made before it.
        repeatSignIns();
        GetBasicInfo().request(makesUp ? "DailyWorkFix" : "DailyWork");
    };
    if (CheckNetConnected()) return send();
    ShowNetWorking();
    // Shared by both functions below. Once the client has signed by itself, a late connection must
    // not send the same sign-in as a new request.
    const auto isSigned = std::make_shared<bool>();
    const auto sendUnlessSigned = [=] {
        if (!*isSigned) send();
    };
    replayWhenConnected(PATIENCE, {sendUnlessSigned, [=] { *isSigned = true, signOnClient(makesUp); }});
}

void keptSignInAnswered(int64_t, const Value& extra, const BasicRecord*) {
    Value kept = keptRequests(KEPT_SIGN_INS);
    kept.erase(std::to_string(integer(at(extra, 1))));
    keepRequests(KEPT_SIGN_INS, kept);
}

}  // namespace

void sendDailyRequest() { askToSign(false); }
void sendDailyFixRequest() { askToSign(true); }

// If a sign-in arrives twice the server counts it once, because it comes with its number.
void repeatSignIns() {
    if (!CheckNetConnected()) return;
    const Value kept = keptRequests(KEPT_SIGN_INS);
    // Counting upwards sends them in the order in which they were made; as text keys, "10" would
    // come before "2".
    for (int64_t n = 1; n <= SIGN_IN_DAYS; ++n)
        if (const Value& one = at(kept, n); !one.is_null())
            GetBasicInfo().sendServer(flag(field(one, "makesUp")) ? "DailyFix" : "Daily", n,
                                      integer(field(one, "time")));
}

void loadSignInRequests() {
    repeatedRequests.push_back(repeatSignIns);
    registerAnswers({{"DailyWork", &dailyCallback}, {"DailyWorkFix", &dailyCallback}});
    // These answers bypass `dailyCallback`, because the player got the rewards when the client
    // signed.
    for (const char* told : {"Daily", "DailyFix"}) basicInfo::registerNotify(told, keptSignInAnswered);
}

}  // namespace puzzle
