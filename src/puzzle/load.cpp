// Registers the match-3 mode's rescue missions, rankings, payments and daily sign-ins at startup, and its screens of
// travellers, equipment and missions.
#include "puzzle/carrier_payment.h"
#include "puzzle/early/early_screens.h"
#include "puzzle/mission_mgr.h"
#include "puzzle/rankings.h"
#include "puzzle/sign_in_requests.h"

namespace puzzle {

void loadRecords() {
    loadMissionMgr();
    loadRankings();
    loadCarrierPayment();
    loadSignInRequests();
    loadEarlyScreens();
}

}  // namespace puzzle
