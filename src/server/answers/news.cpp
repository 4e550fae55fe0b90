// Sends news lines to all players when a player draws a rare hero, raises a hero far, clears a tower floor or finds
// rare equipment, and when the fight against the world boss begins.
#include "heroes/card_record.h"
#include "modes/mode_rewards.h"
#include "runtime/game_clock.h"
#include "server/answers.h"
#include "server/answers/chat.h"
#include "server/server.h"

namespace {

enum News {
    TOWER_FLOOR_10 = 100002,  // news about a cleared tower floor 10; the next two numbers are for the floors 20 and 30
    HERO_DRAWN = 100005,
    HERO_RAISED,
    MONTH_CARD,               // news about a bought month card; the next number is for the supreme month card
    MULTIPLE_DRAWN = 100021,  // news about a drawn reward multiplier of 3; the next two numbers are for 5 and 7
    BOSS_OPEN = 100025,
    PIECE_FOUND = 100038,
    HERO_ADVANCED,
};

struct Deed {
    SystemId system;
    const char* operation;
    void (*tell)(const Request& request, const std::string& name);
};

int64_t extraNumber(const Request& request, const char* key) { return integer(field(request.extra, key)); }

const Deed DEEDS[] = {
    {SYS_BASIC, "towerUpload",
     [](const Request& r, const std::string& name) {
         const int64_t floor = extraNumber(r, "floor");
         if (flag(field(r.extra, "finished")) && floor % 10 == 0 && floor <= 30)
             tellNews(r.server, TOWER_FLOOR_10 + floor / 10 - 1, Value::array({name}));
     }},
    {SYS_BASIC, "Buy",
     [](const Request& r, const std::string& name) {
         const int64_t row = extraNumber(r, "index");
         if (row == 1 || row == 2) tellNews(r.server, MONTH_CARD + row - 1, Value::array({name}));
     }},
    {SYS_INSTANCE, "FBRefresh",
     [](const Request& r, const std::string& name) {
         const int64_t multiple = extraNumber(r, "maxMultiple");
         if (multiple >= 3) tellNews(r.server, MULTIPLE_DRAWN + (multiple - 3) / 2, Value::array({name, r.integer(1)}));
     }},
    {SYS_CARD, "StarUp",
     [](const Request& r, const std::string& name) {
         const int64_t hero = r.player.cards.read(r.integer(1))->DataID, star = hero / 100000 % 10;
         if (star >= 5) tellNews(r.server, HERO_RAISED, Value::array({name, hero, star}));
     }},
    {SYS_CARD, "Advance",
     [](const Request& r, const std::string& name) {
         tellNews(r.server, HERO_ADVANCED, Value::array({name, r.player.cards.read(r.integer(1))->Advanced}));
     }},
    {SYS_PACKAGE, "lucky",
     [](const Request& r, const std::string& name) {
         // The text about a drawn three-star hero speaks of ten draws, so it is only sent after ten draws at once.
         const bool tenDraws = r.integer(2) > 1;
         for (const Value& card : given(r.extra, CARD))
             if (const int64_t hero = integer(at(card, 1)), star = hero / 100000 % 10;
                 star == 4 || (star == 3 && tenDraws))
                 tellNews(r.server, HERO_DRAWN, Value::array({name, hero, star}));
     }},
};

// Tells all players about rare pieces of equipment that a player's request has brought.
void tellPieces(const Request& request, const std::string& name) {
    for (const Value& piece : given(request.extra, EQUIP))
        if (auto row = Repository.Item[integer(at(piece, 1))]; row->Quality >= 5)
            tellNews(request.server, PIECE_FOUND, Value::array({name, row->Quality, row->Star}));
}

struct NewsNotes {
    int64_t bossAnnounced = 0;  // the game day on which the world boss was last announced
    static void registerKeys(Keys<NewsNotes>& keys) { keys.registerKey("bossAnnounced", &NewsNotes::bossAnnounced); }
};

void announceBoss(Server& server) {
    const int64_t today = gameDayOf(serverNow());
    if (calendarOf(serverNow()).hour != 12 || server.shared().read<NewsNotes>().bossAnnounced == today) return;
    server.shared().of<NewsNotes>().bossAnnounced = today;
    tellNews(server, BOSS_OPEN, Value::array());
}

}  // namespace

void tellDeeds(const Request& request) {
    const std::string& name = request.player.base.read().playerName;
    if (request.code != 0 || name.empty()) return;
    for (const Deed& deed : DEEDS)
        if (deed.system == request.system && deed.operation == request.operation) deed.tell(request, name);
    tellPieces(request, name);
}

void loadNews() { whilePlayed(announceBoss); }
