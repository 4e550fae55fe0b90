// The simulated player's country war: salary, developing a city, the march to a border, and an attack across it.
#include "battle/result_upload.h"
#include "guild/war/war_map.h"
#include "guild/war/war_news.h"
#include "guild/war/war_rules.h"
#include "quests/guide/guide_steps.h"
#include "tools/balance/habits.h"

namespace {

// The country war's map as the server last sent it.
struct WarFront {
    Value cities;
    int64_t camp;
    int stands;

    bool isOwn(int city) const { return integer(field(at(cities, city), "country")) == camp; }
    // A neighbouring city that may be attacked from `city`, or 0.
    int targetFrom(int city) const {
        for (int other = 1; other <= WAR_CITIES; ++other)
            if (areNeighbours(city, other) && !isOwn(other) && !isCampHome(other)) return other;
        return 0;
    }
};

// Joins the country war. Returns none between two wars, and while the player is busy with the guide's first tasks.
std::optional<WarFront> enterWar(Player& player) {
    player.errand = "country war";
    if (player.basic().RookieStep <= STEP_CLAIM_ARENA || !player.tries(SYS_BASIC, "joinCountryWar")) return {};
    warNews->take(player.answer);  // the player's office counts in the fight
    return WarFront{field(player.answer, "infos"), player.flags(COOL_COUNTRYWAR_COUNTRY)[0],
                    int(player.flags(COOL_COUNTRYWAR_CITY)[0])};
}

}  // namespace

void marchToTheFront(Player& player) {
    const auto front = enterWar(player);
    if (!front) return;
    player.tries(SYS_BASIC, "getCountryWarDailySalary", COOL_COUNTRYWAR_DAILYSALARY);
    while (player.tries(SYS_BASIC, "countryWarDig", front->stands)) {
    }
    if (front->targetFrom(front->stands)) return;
    for (int city = 1; city <= WAR_CITIES; ++city)
        if (front->isOwn(city) && front->targetFrom(city) && player.tries(SYS_BASIC, "countryWarMove", city)) return;
}

int64_t attackInWar(Player& player) {
    const auto front = enterWar(player);
    if (!front) return 0;
    while (player.tries(SYS_BASIC, "countryWarDig", front->stands)) {
    }
    if (const int target = front->targetFrom(front->stands); player.tries(SYS_BASIC, "countryWarReadyGo", target)) {
        GameScene world(CombatTypeCountryWar);
        const bool won = player.fight(world);
        player.askWith(SYS_BASIC, "countryWarUpload", reportOf(world, target, won, 0));
    }
    for (size_t task = 1; task <= WAR_TASKS.size(); ++task)
        while (player.tries(SYS_BASIC, "getCountryWarTaskReward", task)) {
        }
    return integer(field(player.ask(SYS_BASIC, "getAllCityInfo"), "selfRank"));
}
