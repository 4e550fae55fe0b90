#include "guild/war/war_rules.h"

#include "guild/war/offices.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"

int officeOfMerit(int64_t merit) {
    int office = COUNTRY_OFFICES;
    while (office > 1 && Repository.Office[CountryWarOfficeList(office - 1).num]->Record <= merit) --office;
    return office;
}

int64_t nextWarShopRefresh(int64_t time) {
    Calendar next = calendarOf(time);
    next.hour = (next.hour / 6 + 1) * 6;
    next.min = next.sec = 0;
    return timeOf(next);
}
