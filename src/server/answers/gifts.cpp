// Gifts that a player can claim: for signing in, for recharging, for completed tasks of the guide, and for gift codes.
#include "heroes/card_record.h"
#include "items/code_words.h"
#include "modes/mode_rewards.h"
#include "profile/army_record.h"
#include "profile/event_flags.h"
#include "quests/sign_month.h"
#include "quests/sign_rewards.h"
#include "runtime/game_clock.h"
#include "runtime/plain_text.h"
#include "server/answers.h"
#include "server/answers/puzzle.h"
#include "server/answers/tasks.h"
#include "server/server.h"
#include "server/strength.h"
#include "shop/recharge_table.h"

namespace {

// ---- Daily sign-in

// The town's calendar pays today's reward a second time to VIP players.
void signDouble(Request& request) {
    ServerPlayer& player = request.player;
    const SignMonth month = signMonthOf(player.basic.read(), request.now);
    const int64_t day = month.lastFreeDay();
    request.need(month.isGetToday && day > 0 && !player.event(COOL_SIGN_DOUBLE));
    request.need(player.vipLevel() >= SignData[day].need.at(1), VIP_TOO_LOW_TO_SIGN);
    player.today(COOL_SIGN_DOUBLE);
    request.reward(SignData[day].rewards);
}

// Signs the player in for the next day of the month's calendar. The first sign-in of a game day is free. Further ones
// make up for missed days and cost diamonds.
void sign(Request& request) {
    if (request.integer(1, 0) == 1) return signDouble(request);
    BasicRecord& basic = *request.player.basic;
    // If the clock was set back, the player can't sign in again before the day of their last sign-in.
    request.need(gameDayOf(basic.SignTime) <= gameDayOf(request.now));
    const SignMonth month = signMonthOf(basic, request.now);
    request.need(month.canSign());
    const int64_t day = month.signedDays() + 1, bit = int64_t(1) << (day - 1);
    if (month.isGetToday) request.payDiamonds(month.price());
    basic.SignMask1 = month.SignMask1 | bit;
    basic.SignMask2 = month.SignMask2 | (month.isGetToday ? bit : 0);
    basic.SignTime = request.now;
    request.reward(SignData[day].rewards);
}

void sevenSign(Request& request) {
    BasicRecord& basic = *request.player.basic;
    int64_t day = 1;
    while (basic.SevenMask >> (day - 1) & 1) ++day;
    request.need(day <= SevenSignData.size() &&
                 (basic.SevenTime == 0 || gameDayOf(basic.SevenTime) < gameDayOf(request.now)));
    request.needPlaces(SevenSignData[day].rewards);
    basic.SevenMask |= int64_t(1) << (day - 1);
    basic.SevenTime = request.now;
    request.reward(SevenSignData[day].rewards);
}

// ---- Gifts for recharging and for VIP levels

void firstRecharge(Request& request) {
    int64_t& taken = request.player.event(COOL_FIRST_RECHARGE, COOLDOWN_INFI).value();
    request.need(request.player.basic.read().Recharge > 0 && taken == 0);
    taken = 1;
    ++request.server.shared().of<WorldNotes>().firstGifts;
    request.reward(FirstRechargeGift[1].rewards);
}

void vipGift(Request& request) {
    const int64_t level = request.integer(1);
    request.need(level >= VipLevelMin && level <= VipLevelMax, ERROR_INDEX);
    int64_t& taken = request.player.event(COOL_VIP_GIFT + level, COOLDOWN_INFI).value();
    request.need(request.player.vipLevel() >= level && taken == 0);
    const RewardTier& gift = VipGift[level];
    request.payDiamonds(gift.need.size() > 1 ? gift.need[1] : 0);
    taken = 1;
    request.extra["VipLevel"] = level;
    request.reward(gift.rewards);
}

void monthCard(Request& request) {
    const int64_t card = request.integer(1);
    request.need(card == 1 || card == 2, ERROR_INDEX);
    request.need(claimMonthCard(request, int(card)));
}

// ---- Gift boxes for completed tasks of the guide, which players claim in a fixed order
void guideBox(Request& request) {
    auto& flag = request.player.event(COOL_ROOKIE_REWARD, COOLDOWN_INFI).Flag;
    const RewardTier& box = GuideRewardTab[flag[GUIDE_BOXES_TAKEN] + 1];
    request.need(!box.rewards.empty() && box.needs() <= flag[GUIDE_TASKS_DONE]);
    ++flag[GUIDE_BOXES_TAKEN];
    request.reward(box.rewards);
}

// ---- Gift codes

bool meets(const ServerPlayer& player, const CodeCondition& condition) {
    const CooldownRecord* tower = player.events.read(COOL_TOWER_BEST);
    return condition.isMet(player.basic.read(), player.armies.read(ArmyType_Normal)->fightStrenth,
                           ensignOf(player)->Level, tower ? tower->value() : 0);
}

struct CodeNotes {
    std::vector<int64_t> used;  // the numbers of the gift codes that the player has used
    static void registerKeys(Keys<CodeNotes>& keys) { keys.registerKey("codeWords", &CodeNotes::used); }
};

void redeem(Request& request) {
    const std::string code = readableText(request.text(1));
    if (puzzle::redeemPuzzleCode(request, code)) return;
    const auto word = std::ranges::find(CODE_WORDS, code);
    const int64_t n = word - CODE_WORDS.begin() + 1, goods = FIRST_CODE_GOODS + n - 1;
    request.need(word != CODE_WORDS.end(), ERR_NO_REWARD_CODE);
    auto& used = request.player.notes.of<CodeNotes>().used;
    request.need(std::find(used.begin(), used.end(), n) == used.end(), ERR_CODE_WORD_USED);
    request.need(request.player.goodsCount(goods) > 0, ERR_NO_REWARD_CODE);
    if (const CodeCondition* condition = codeCondition(n); condition && !meets(request.player, *condition)) {
        request.code = ERR_CODE_WORD_NOT_YET;
        request.extra["limitInfo"] = condition->text;
        return;
    }
    used.push_back(n);
    request.payGoods(goods, 1);
    request.reward(CodeWordRewards[n].rewards);
}

}  // namespace

void loadGiftAnswers() {
    answer(SYS_BASIC, "Sign", sign);
    answer(SYS_BASIC, "SevenSign", sevenSign);
    answer(SYS_BASIC, "GetFirstRechargeReward", firstRecharge);
    answer(SYS_BASIC, "GetVipGiftReward", vipGift);
    answer(SYS_BASIC, "GetMonthCardReward", monthCard);
    answer(SYS_BASIC, "getGuideRewardBox", guideBox);
    answer(SYS_BASIC, "VertifyRewardCode", redeem, BOTH_GAMES);
}
