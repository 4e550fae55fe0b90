// Sets up the match-3 mode's early screens at the start.
#include "engine/director.h"
#include "login/launcher.h"
#include "puzzle/early/early_requests.h"
#include "puzzle/early/early_screens.h"
#include "runtime/openers.h"
#include "social/friend_list.h"

namespace puzzle {

void loadEarlyScreens() {
    loadEarlyRequests();
    bindOpener("win09_init", [](const Words& values) { win09_init(int(wordNumber(values, 1))); });
    bindOpener("win10_init", [](const Words&) { win10_init(); });
    bindOpener("win26_init", [](const Words&) { win26_init(); });
    // Opens a question about the player's first friend. The opener's value is the kind of question.
    bindOpener("win01_4_init", [](const Words& values) {
        const auto friends = getAllSocials();
        win01_4_init(FriendQuestion(std::clamp<int64_t>(wordNumber(values, 1), GIVE_POWER, ACCEPT_BATTLE)),
                     friends.empty() ? getMyCommonSocialData() : friends.front());
    });
    // Advertises the card game if no list of games to advertise was downloaded.
    bindOpener("login17Init", [](const Words&) {
        const Value& loaded = remoteConfig.AdvertisementGameList;
        const Value own = Value::array({{{"pic", "Early.poster"}, {"pro", 100}, {"app_id_ios", AppStoreID}}});
        login17Init(*director().scene(), loaded.empty() ? own : loaded);
    });
}

}  // namespace puzzle
