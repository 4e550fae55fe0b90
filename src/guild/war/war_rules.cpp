#include "guild/war/war_rules.h"

#include "guild/war/offices.h"
#include "runtime/repository.h"

int officeOfMerit(int64_t merit) {
    int office = COUNTRY_OFFICES;
    while (office > 1 && Repository.Office[CountryWarOfficeList(office - 1).num]->Record <= merit) --office;
    return office;
}

int officeOfDefender(int attackers) {
    return std::min(attackers + 1 + 5 * (COUNTRY_OFFICES - attackers) / (COUNTRY_OFFICES - 1), COUNTRY_OFFICES);
}
