// Parts that the match-3 mode's screens of travellers and of equipment share.
#pragma once

#include "puzzle/early/early_requests.h"
#include "ui/view.h"

namespace puzzle {

std::string priceText(Price price);  // a price with its currency's icon, for rich labels
bool affords(Price price);           // true if the player can pay; if not, opens the store on the currency's page
std::string levelText(int64_t level);

// A scene that shows the player's currencies and total combat power. Closing it leads to the map.
class EarlyScene : public View {
public:
    EarlyScene(const std::string& layout, const std::string& name);
    void close() override;

protected:
    virtual void showBalances();
};

// A question whose answer costs something. It sends one request at a time, so that a second tap never pays again.
class PayQuestion : public View {
public:
    PayQuestion(const std::string& layout, const std::string& name);

protected:
    bool maySend();  // true if the question may send its request now; then false until the request is refused or lost

private:
    TimerId waiting = 0;
};

// Shows that a progress bar has grown: a burst over the bar, and a flash at the bar's new end.
void showLevelUp(Node& over, const Progress& bar);

}  // namespace puzzle
