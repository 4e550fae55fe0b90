// Registers the country war's screens at startup, so that tours and tests can open them by name.
#include "guild/war/war_host.h"
#include "guild/war/war_news.h"
#include "guild/war/war_screen.h"
#include "guild/war/war_windows.h"
#include "runtime/openers.h"

// Returns the nearest city of another camp, with or without a garrison.
static int sampleTarget(bool garrisoned) {
    int target = 1;
    for (int city = 1; city <= WAR_CITIES; ++city) {
        const auto [camp, garrison] = warNews->city(city);
        if (camp == myWarCamp() || (garrison > 0) != garrisoned) continue;
        if (target == 1 || getRightPath(myWarCity(), city).size() < getRightPath(myWarCity(), target).size())
            target = city;
    }
    return target;
}

// Opens the siege screen without a real siege, with as many players on each side as the city has. The server isn't
// involved.
static void showSampleSiege(Node& root) {
    const int city = sampleTarget(true);
    Value players = Value::array();
    for (int64_t id = 1; id <= warNews->city(city).playerCount; ++id) players.push_back({{"playerId", id}});
    Value reply{{"preparedPlayers", players}, {"defendPlayers", players}};
    for (const Value& one : at(warNews->ranks, myWarCamp()))
        reply["scoreInfos"].push_back(
            {{"country", myWarCamp()}, {"name", field(one, "name")}, {"score", field(one, "rank")}});
    CountryWarPrepareLayer_init(root, city, reply);
}

void loadWar() {
    auto overTheMap = [](const char* name, void (*open)(Node&)) {
        bindOpener(name, [open](const Words&) { enterCountryWar(open); });
    };
    overTheMap("CountryWarLayer_init", [](Node&) {});
    overTheMap("CountryWarListLayer_init", CountryWarListLayer_init);
    overTheMap("CountryWarTaskLayer_init", CountryWarTaskLayer_init);
    overTheMap("CountryWarOfficeLayer_init", CountryWarOfficeLayer_init);
    overTheMap("CountryWarOfficeLayerShop_init", CountryWarOfficeLayerShop_init);
    overTheMap("CountryWarPrepareLayer_init", showSampleSiege);
    overTheMap("SMGui100_init", [](Node&) { SMGui100_init(sampleTarget(false)); });
}
