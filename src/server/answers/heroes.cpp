// Raising heroes and the dragon soul, which helps them in fights. Also choosing which heroes march from stage to stage.
#include "heroes/readiness.h"
#include "heroes/rest_rules.h"
#include "heroes/spare_copies.h"
#include "home/town/dungeon_rules.h"
#include "profile/army_record.h"
#include "quests/guide/guide_steps.h"
#include "server/answers.h"
#include "server/answers/idle_growth.h"
#include "server/answers/older_heroes.h"
#include "server/line_ups.h"
#include "server/server.h"

namespace {

CardRecord& namedHero(Request& request, int64_t unknown = ERROR_INDEX) {
    CardRecord* hero = request.player.cards.find(request.integer(1));
    request.need(hero && !isEnsign(hero->DataID), unknown);
    return *hero;
}
int starOf(const CardRecord& hero) { return Repository.Card[hero.DataID]->Star; }

void upTempLevel(Request& request) {
    CardRecord& hero = namedHero(request);
    const int64_t levels = request.integer(2);
    request.need(levels >= 1 && levels <= CardMaxTempLevel - hero.TempLevel, ERROR_INDEX);
    countIdleGold(request.player, request.now);
    request.payCoin(getTempLevelupCost(starOf(hero), hero.TempLevel, levels));
    hero.TempLevel += levels;
}

// Raises a hero's level and takes medals for it. When the guide asks the player to buy one level, it costs at most the
// medals that they have. Otherwise a player who has spent their medals could never end this step. `skillLevelup` does
// the same with skill books.
void upLevel(Request& request) {
    CardRecord& hero = namedHero(request, NO_SUCH_HERO);
    const int64_t levels = request.integer(2);
    request.need(levels == 1 || levels == 10 || levels == 100, ERROR_INDEX);
    request.need(hero.Level + levels <= CardMaxLevel && Repository.Expend[hero.Level + levels], ERROR_INDEX);
    request.need(hero.marches() && request.player.basic.read().ReviveCount > 0);
    const int64_t medals = getLevelupCost(starOf(hero), hero.Level, levels), held = request.player.basic.read().Cup;
    const bool guided = levels == 1 && request.player.basic.read().RookieStep == STEP_MEDAL_LEVEL;
    request.pay(&BasicRecord::Cup, guided ? std::min(medals, held) : medals, TOO_LITTLE);
    hero.Level += levels;
}

void skillLevelup(Request& request) {
    CardRecord& hero = namedHero(request);
    int64_t& level = hero.SkillLv[0];
    const int64_t presses = request.integer(2, 1);
    request.need(presses >= 1 && presses <= CardMaxSkillLevel - level, ERROR_INDEX);
    for (int64_t from = level; from < level + presses; ++from) request.need(skillBooks(from) > 0);
    const bool guided = presses == 1 && request.player.basic.read().RookieStep == STEP_SKILL_LEVEL;
    const int64_t books = skillBooks(level, presses), held = request.player.goodsCount(SKILL_BOOK);
    request.need(guided || held >= books, TOO_LITTLE);
    request.payGoods(SKILL_BOOK, std::min(books, held));
    level += presses;
}

void starUp(Request& request) {
    CardRecord& hero = namedHero(request);
    if (isTopStar(hero.DataID) || !Repository.Card[hero.DataID + 100000])
        request.refuse(TOP_STAR_REACHED, "已达到最高星级");
    if (request.player.basic.read().RookieStep != STEP_STAR_UP) {
        const int64_t price = starUpPrice(hero.DataID, hero.Level);
        if (request.player.basic.read().Gold < price) request.refuse(ERROR_NOTENOUGH_GOLD, "钻石不足");
        request.payDiamonds(price);
    }
    hero.DataID += 100000;
}

// Removes a hero, also from the dungeon where they work. The end of the running kill there doesn't change.
void giveUpHero(ServerPlayer& player, int64_t hero) {
    for (auto& [index, dungeon] : player.dungeons.all())
        if (auto slot = std::ranges::find(dungeon.CardID, hero); slot != dungeon.CardID.end())
            placeHero(player.dungeons[index], 0, slot - dungeon.CardID.begin() + 1, 0);
    forgetUnpaid(player, hero);
    player.cards.remove(hero);
}

// Advances a hero by one step, which makes them stronger in fights. The player needs enough soul stones for this. They
// keep the stones if they pay with diamonds and with copies of heroes who rest.
void advance(Request& request) {
    enum { STONES = 1, DIAMONDS };
    CardRecord& hero = namedHero(request);
    const int64_t mode = request.integer(2);
    request.need(mode == STONES || mode == DIAMONDS, ERROR_INDEX);
    auto row = Repository.Advanced[1000000 + hero.DataID % 1000 * 1000 + hero.Advanced + 1];
    request.need(row && starAllowsAdvance(hero.DataID, hero.Advanced));
    request.need(request.player.goodsCount(row->GoodsID) >= row->Number6, TOO_LITTLE);
    if (mode == STONES) {
        request.payGoods(row->GoodsID, row->Number6);
    } else {
        request.payDiamonds(row->Expend > 0 ? row->Expend : 100);
        for (size_t i = 0; i < row->CopyID.size(); ++i) {
            if (row->CopyID[i] == 0) continue;
            const ServerPlayer& player = request.player;
            const auto copies = spareCopies(player.cards.all(), player.items.all(),
                                            {player.armies.all(), player.dungeons.all()}, hero.UUID, row->CopyID[i]);
            request.need(int64_t(copies.size()) >= row->CopyNumber[i], TOO_LITTLE);
            std::vector<int64_t> given;
            for (int n = 0; n < row->CopyNumber[i]; ++n) given.push_back(copies[size_t(n)]->UUID);
            for (int64_t uuid : given) giveUpHero(request.player, uuid);
        }
    }
    ++hero.Advanced;
}

// Lets a hero march or rest. A hero who rests goes back to level 1 and returns the medals and skill books that were
// spent on them.
void setisWork(Request& request) {
    ServerPlayer& player = request.player;
    CardRecord& hero = namedHero(request);
    const int64_t rests = request.integer(2);
    request.need((rests == 0 || rests == 1) && hero.isWork != rests, ERROR_INDEX);
    if (rests == 0) {
        request.need(marchingHeroes(player) < player.basic.read().MaxWorkCard, MARCH_PLACES_TAKEN);
        request.need(marchingHeroes(player) < ARMY_PLACES, MARCH_IS_FULL);
        request.need(canMarch(player, hero.DataID));
        return joinMarch(player, hero);
    }
    request.need(marchingHeroes(player) > 1);
    const Refund refund = refundOf(hero, player.specialData.read(unpaidRecord(hero.UUID)));
    forgetUnpaid(player, hero.UUID);
    player.basic->Cup += refund.medals;
    if (refund.books > 0) player.addGoods(SKILL_BOOK, refund.books);
    hero.Level = hero.SkillLv[0] = 1;
    leaveMarch(player, hero);
}

// ---- Raising the dragon soul, which helps the heroes in fights

CardRecord& namedEnsign(Request& request) {
    CardRecord& ensign = request.player.cards[request.integer(1)];
    request.need(isEnsign(ensign.DataID), ERROR_INDEX);
    return ensign;
}

void flagLevel(Request& request) {
    CardRecord& ensign = namedEnsign(request);
    auto row = Repository.Expend[ensign.Level];
    request.need(ensign.Level < EnsignMaxLevel);
    if (!soulLevelIsFree(request.player.basic.read(), ensign.Level)) {
        request.need(bool(row));
        request.payGoods(row->GoodsID[0], row->Number[0]);
        request.payMoney(row->Money[0]);
    }
    ++ensign.Level;
}

// Tries to raise the dragon soul's grade. Each failure makes the next try more likely to succeed, until the day ends.
void flagQuality(Request& request) {
    CardRecord& ensign = namedEnsign(request);
    const int64_t grade = ensign.DataID % 100, limit = Repository.Flag[grade]->UpperLimit;
    auto row = Repository.Expend[grade];
    const bool guided = soulGradeIsFree(request.player.basic.read());
    request.need(row && grade < EnsignMaxGrade);
    if (!guided) {
        request.payGoods(row->GoodsID[1], row->Number[1]);
        request.payMoney(row->Money[1]);
    }
    int64_t& blessing = request.player.today(COOL_FLAG).value();
    const double chance = std::max(.1, limit > 0 ? double(blessing) / double(limit) : 1);
    const bool risen = guided || request.server.chance(chance);
    const int64_t gained = risen ? 0 : std::min((limit + 9) / 10, limit - blessing);
    blessing += gained;
    if (risen) {
        ++ensign.DataID;
        request.player.events.remove(COOL_FLAG);
    }
    request.extra = {{"flag", risen}, {"val", gained}};
}

void flagSkill(Request& request) {
    constexpr int64_t ACTIVE_SKILLS = 2;  // the dragon soul's other skills are passive
    CardRecord& ensign = namedEnsign(request);
    const int64_t slot = request.integer(2);
    request.need(slot >= 1 && slot <= ACTIVE_SKILLS, ERROR_INDEX);
    ensign.chosenSkill() = slot;
}

}  // namespace

void loadHeroAnswers() {
    answer(SYS_CARD, "upTempLevel", upTempLevel);
    answer(SYS_CARD, "upLevel", upLevel);
    answer(SYS_CARD, "skillLevelup", skillLevelup);
    answer(SYS_CARD, "StarUp", starUp);
    answer(SYS_CARD, "Advance", advance);
    answer(SYS_CARD, "setisWork", setisWork);
    answer(SYS_CARD, "flagLevel", flagLevel);
    answer(SYS_CARD, "flagQuality", flagQuality);
    answer(SYS_CARD, "flagSkill", flagSkill);
}
