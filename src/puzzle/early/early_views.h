// What the screens of travellers and pieces have in common.
#pragma once

#include "puzzle/early/early_requests.h"
#include "ui/view.h"

namespace puzzle {

std::string priceText(Price price);  // a price with its currency's icon, for rich labels
bool affords(Price price);           // true if the player can pay; if not, opens the store on the currency's page
std::string levelText(int64_t level);

// A scene with purses and the total combat power. Closing it leads to the map.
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
    bool maySend();  // true once, until the request is refused or lost

private:
    TimerId waiting = 0;
};

// A burst over a bar that has grown, and a flash at its new end.
void showLevelUp(Node& over, const Progress& bar);

}  // namespace puzzle
