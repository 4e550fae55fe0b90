// Anger and the statistics of a fighter.
#include <numeric>

#include "battle/rules/world.h"

namespace {

double sum(const std::array<double, 8>& totals) { return std::accumulate(totals.begin(), totals.end(), 0.); }

}  // namespace

void Card::addAnger(double amount) {
    const double change = amount * (1 - (stat.AngerRecovery + statActive.AngerRecovery) / 10000);
    Anger += change;
    // The anger is only limited in the direction in which it changes, because it may have been set beyond its range.
    if (change < 0) Anger = std::max(Anger, 0.);
    if (change > 0) Anger = std::min(Anger, MaxAnger);
}

void Card::addAngerType(AngerType event) {
    const double gains[] = {0, 0, AngerData.attack, AngerData.critical, AngerData.gethit, AngerData.gethitCritical};
    world->addEnsignAnger(gains[event], *this);
}

double Card::getTotalDamaged() const { return sum(statistics.damaged); }
double Card::getTotalHealed() const { return sum(statistics.healed); }
double Card::getTotalDamage() const { return sum(statistics.damage); }
double Card::getTotalHeal() const { return sum(statistics.heal); }
