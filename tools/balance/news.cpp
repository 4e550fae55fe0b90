#include "tools/balance/news.h"

#include "heroes/card_record.h"
#include "heroes/hero_constants.h"
#include "home/hangup_record.h"
#include "items/equipment/item_record.h"
#include "modes/campaign/conquest_rules.h"
#include "modes/challenges/trial_rules.h"
#include "quests/achievement_steps.h"
#include "quests/task_record.h"
#include "server/line_ups.h"

std::vector<std::string> possessions(const Player& player) {
    std::vector<std::string> all;
    auto add = [&](const auto&... words) {
        std::ostringstream line;
        (line << ... << words);
        all.push_back(line.str());
    };
    const ServerPlayer& own = player.records();
    for (const CardRecord* hero : heroesOf(own))
        add(Repository.Card[hero->DataID]->Name, " with ", getCardStar(hero->DataID), " stars");
    for (auto& [uuid, piece] : own.items.all())
        if (!piece.isOlder()) add("equipment of colour ", Repository.Item[piece.DataID]->Quality);
    for (auto& [id, task] : own.hangups.all())
        if (task.level > 0) add(Repository.HangUp[id]->Name);
    for (int city = 1; city <= furthestOpenCity(player.basic()); ++city) add("city ", city);
    for (int64_t boss = BOSS_KEY + 1; boss < player.basic().MaxMarch; ++boss)
        add("the prize of guard boss ", boss - BOSS_KEY);
    for (int family = 1; family <= TRIAL_FAMILIES; ++family)
        for (int level = 1; level <= trialLevels(family) && own.instances.read(trialId(family, level))->Level > 0;
             ++level)
            add(trialFamilyName(family), " ", level);
    add("dragon soul of grade ", own.cards.read(DRAGON_SOUL)->DataID % 100);
    for (int chain = 0; auto first = Repository.Achieve[AchieveID(chain)]; ++chain)
        for (int64_t step = 0; first->LastID && step < own.tasks.read(AchieveID(chain))->Count; ++step)
            add(first->Name, " ", step + 1);
    return all;
}
