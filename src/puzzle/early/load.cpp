// Registers the screens of travellers, equipment and missions at startup, so that tours and tests can open them by
// name.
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
    // Asks the player to confirm a request to their first friend. The argument is the kind of request.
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
