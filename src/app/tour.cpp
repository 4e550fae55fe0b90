#include "app/tour.h"

#include <fstream>
#include <iomanip>
#include <sstream>

#include "engine/director.h"
#include "engine/painter.h"
#include "engine/picture_check.h"
#include "engine/sideways.h"
#include "engine/widgets.h"
#include "home/town/town.h"
#include "host/clock.h"
#include "net/player.h"
#include "quests/guide/guide_switch.h"
#include "quests/older/story_bubble.h"
#include "runtime/game_clock.h"
#include "runtime/openers.h"
#include "runtime/text.h"
#include "server/player_profile.h"
#include "server/request.h"
#include "server/server.h"

namespace {

std::string joined(const Words& words, const char* between = " ") {
    std::string text;
    for (auto& word : words) text += (text.empty() ? "" : between) + word;
    return text;
}

// Reads a value in the form in which people write it: 500, true, [1,2], or else a text.
Value valueIn(const std::string& text) {
    Value value = Value::parse(text, nullptr, false);
    return value.is_discarded() ? Value(text) : value;
}

void findTappable(const NodePtr& node, std::vector<NodePtr>& found) {
    if (!node->visible || node->opacity < .02) return;
    if (node->touch && (node->touch->ended || dynamic_cast<Button*>(node.get()))) found.push_back(node);
    for (auto& child : node->children()) findTappable(child, found);
}

// True if a tap on something on the screen would have an effect.
bool somethingAnswersTaps() {
    std::vector<NodePtr> tappable;
    if (auto scene = director().scene()) findTappable(scene, tappable);
    return std::ranges::any_of(tappable, [](const NodePtr& node) {
        director().touchBegan(0, node->boundsInScene().centre());
        const bool taken = std::ranges::count(director().holders(0), node) > 0;
        director().touchCancelled(0);
        return taken;
    });
}

// Thrown for a command that can't be understood.
struct Misspelt : std::runtime_error {
    using runtime_error::runtime_error;
};
}  // namespace

// Runs one line of a tour, which is a script that plays the game. The struct holds the line's arguments and has a
// function for each command. A command returns the reason for its failure, or an empty text if it succeeded.
struct TourLine {
    Tour& tour;
    Words words;
    // True if the last argument was quoted; "第 2" is then a text, and the 2 isn't a separate argument.
    bool lastQuoted = false;

    Driver& driver = tour.driver;
    Server& server() const {
        if (!tour.game.server) throw std::runtime_error("the world didn't open");
        return *tour.game.server;
    }

    std::string driven(bool good) { return good ? "" : driver.trouble; }

    // ---- Arguments of a command
    double number(size_t i) {
        auto number = i < words.size() ? numberIn<double>(words[i]) : std::nullopt;
        if (!number) throw Misspelt(i < words.size() ? words[i] + " is no number" : "a number is missing");
        return *number;
    }
    std::string text() {
        if (words.empty()) throw Misspelt("words are missing");
        return joined(words);
    }
    // Removes the number behind a command's text, and returns it, or `otherwise` if there is none.
    double numberBehind(double otherwise) {
        if (words.size() < 2 || lastQuoted) return otherwise;
        auto number = numberIn<double>(words.back());
        if (number) words.pop_back();
        return number.value_or(otherwise);
    }
    // Removes a number such as "#2" behind a command's text, and returns it, or 1 if there is none.
    int turnBehind() {
        if (words.size() < 2 || lastQuoted || words.back()[0] != '#') return 1;
        auto turn = numberIn<double>(words.back().substr(1));
        if (turn) words.pop_back();
        return turn ? int(*turn) : 1;
    }
    // Reads a position in the game, which only fills the middle of a wide window.
    Vec2 place(size_t x) {
        const Rect game = sceneLiesOnSide() ? Rect{.w = Director::DESIGN.w} : director().overlay()->boundsInScene();
        return {game.x + number(x) * game.w / Director::DESIGN.w, number(x + 1)};
    }
    // Removes and returns the id of a record. It stands before the key for units with several records: "mCardMgr 1001
    // Level".
    int64_t record() {
        auto record = words.size() > 2 ? numberIn<double>(words[1]) : std::nullopt;
        if (record) words.erase(words.begin() + 1);
        return int64_t(record.value_or(0));
    }
    NetAbstract& unit() {
        if (words.size() < 2) throw Misspelt("a unit and a key are needed");
        NetAbstract* unit = g_client.player ? g_client.player->unitNamed(words[0]) : nullptr;
        if (!unit) throw Misspelt("the player's data has no unit " + words[0]);
        return *unit;
    }

    // ---- Commands of a tour
    std::string tap() {
        int turn = turnBehind();
        return driven(driver.tap(text(), turn));
    }
    std::string hold() {
        double seconds = numberBehind(1);
        int turn = turnBehind();
        return driven(driver.hold(text(), seconds, turn));
    }
    std::string touch() { return driver.touch(place(0)), ""; }
    std::string drag() { return driver.drag(place(0), place(2)), ""; }
    std::string pinch() { return driver.pinch(place(0), number(2)), ""; }
    std::string type() { return driven(driver.type(text())); }
    std::string back() { return driver.back(), ""; }
    std::string wander() { return driver.wander(int(number(0)), unsigned(number(1)), stdout), ""; }
    std::string until() {
        double seconds = numberBehind(30);
        return driven(driver.until(text(), seconds));
    }
    std::string see() { return driver.sees(text()) ? "" : "it can't be read"; }
    std::string unseen() { return driver.sees(text()) ? "it can be read" : ""; }
    std::string wait() { return driver.pass(number(0)), ""; }
    std::string later() { return tour.game.reopen(number(0) * 3600), ""; }
    std::string puzzleMode() { return tour.game.reopenAs(true), ""; }
    std::string atMoment() {
        constexpr std::array<std::string_view, 7> DAYS{"sun", "mon", "tue", "wed", "thu", "fri", "sat"};
        const auto day = words.size() == 2 ? std::ranges::find(DAYS, words[0]) : DAYS.end();
        unsigned hour = 0, minute = 0;
        if (day == DAYS.end() || std::sscanf(words[1].c_str(), "%2u:%2u", &hour, &minute) < 1 || hour > 23 ||
            minute > 59)
            throw Misspelt("a day from mon to sun and an hour such as 12 or 11:59 are needed");
        const double now = hostClock.now();
        const Calendar today = calendarOf(int64_t(now));
        const int64_t daysOn = day - DAYS.begin() - weekdayOf(int64_t(now));
        int64_t then = timeOf({today.year, today.month, today.day + daysOn, hour, minute});
        if (double(then) <= now) then += 7 * ONE_DAY_SEC;
        return tour.game.reopen(double(then) - now), "";
    }
    std::string speed() {
        if (number(0) <= 0) throw Misspelt("time runs forward only");
        return tour.game.speed = number(0), "";
    }
    std::string shot() {
        for (auto& flaw : pictureFlaws()) tour.flaws.push_back(text() + ": " + flaw);
        return !tour.takesPictures || Screen::capture(text()) ? "" : "the picture could not be written";
    }
    std::string guided() { return newPlayersSkipGuide = false, ""; }
    std::string town() { return startsInTown = true, ""; }
    std::string followUntil() {
        // Seconds to wait for the tutorial's next hint, which can include a whole fight.
        constexpr double PATIENCE = 240, STEP = .5;
        constexpr int MOST_TAPS = 100;
        words.erase(words.begin());
        const std::string goal = text();
        double waited = 0;
        for (int taps = 0; !driver.sees(goal); waited += STEP) {
            if (waited > PATIENCE || taps > MOST_TAPS) return "the guide doesn't lead to " + goal;
            driver.pass(STEP);
            if (!driver.sees(goal) && driver.untilGuided(0)) driver.followGuide(), ++taps, waited = 0;
        }
        return "";
    }
    std::string follow() {
        // Seconds until the tutorial's finger has arrived, and until a line of a story is complete.
        constexpr double SETTLES = 1.1, TYPED = 2;
        if (words.size() > 1 && words[0] == "until") return followUntil();
        // Waits again if a notice covers the tutorial's button for a moment.
        do {
            if (!driver.untilGuided()) return driver.trouble;
            driver.pass(storyIsTold() ? TYPED : SETTLES);
        } while (!driver.untilGuided(0));
        const std::string trouble = words.empty() ? "" : shot();
        return driver.followGuide(), trouble;
    }
    // Follows only the tutorial's finger, for as long as it takes. Meanwhile it checks the picture every second, and
    // fails if the player can't do anything for several seconds.
    std::string lead() {
        constexpr double LOOK = .25, SETTLES = 1.1, LONGEST_LOCK = 3 + 2 * LOOK;
        const double begin = hostClock.now(), seconds = numberBehind(30);
        double free = begin, looked = begin, pointed = 0;
        while (!driver.sees(text())) {
            driver.pass(LOOK);
            const double now = hostClock.now();
            if (now > begin + seconds) return "the guide doesn't lead there";
            if (!driver.untilGuided(0)) pointed = 0;
            else if (!pointed) pointed = now;
            else if (now >= pointed + SETTLES) driver.followGuide(), pointed = 0;
            if (driver.untilGuided(0) || somethingAnswersTaps()) free = now;
            if (now > free + LONGEST_LOCK) return "nothing could be done for three seconds";
            if (now < looked + 1) continue;
            looked = now;
            for (auto& flaw : pictureFlaws()) tour.flaws.push_back(flaw);
        }
        return "";
    }
    std::string open() {
        std::string name = words.empty() ? "" : words[0];
        if (!openScreen(name, Words(words.begin() + !words.empty(), words.end())))
            return "no screen opens by that name. There are: " + joined(openerNames(), ", ");
        driver.pass(0.5);  // waits until the screen is open
        return "";
    }
    std::string print() {
        NetAbstract& asked = unit();
        int64_t id = record();
        Value value = asked.value(words[1], id);
        if (value.is_null()) return words[0] + " has no such value";
        std::printf("%s\n", value.is_string() ? value.get<std::string>().c_str() : value.dump().c_str());
        std::fflush(stdout);
        return "";
    }
    std::string give() { return giveTo(server().lastPlayer()); }
    std::string giveTo(int64_t player) {
        unit();
        int64_t id = record();
        if (words.size() < 3) throw Misspelt("a value is missing");
        if (!player) return "no player has logged in yet";
        std::string text = joined(Words(words.begin() + 2, words.end()));
        // The server stores some numbers of a record as text, for example idle gold. So the command tries to set the
        // value as a number first, and then as text.
        if (!server().give(player, words[0], words[1], valueIn(text), id) &&
            !server().give(player, words[0], words[1], text, id))
            return "the server has no such value, or one of another kind";
        driver.hearOfGift();
        return "";
    }
    // Returns the unit that handles an operation on the server. A unit is one part of the player's data, such as the
    // heroes. If several units have the operation, the unit's name must be given: "mMapMgr.upload".
    const Records& unitOf(const ServerPlayer& player, std::string& operation) {
        std::string unit;
        if (size_t dot = operation.find('.'); dot != operation.npos) {
            unit = operation.substr(0, dot);
            operation.erase(0, dot + 1);
        }
        std::vector<const Records*> found;
        for (const Records* one : player.units)
            if ((unit.empty() || unit == one->name.object) && answerTo(one->name.system, cGetMessageCode(operation)))
                found.push_back(one);
        if (found.size() == 1) return *found[0];
        throw Misspelt(found.empty() ? "the server doesn't answer " + operation : "write its unit and a dot before it");
    }
    std::string other() {
        if (words.empty()) throw Misspelt("an operation is missing");
        ServerPlayer& player = server().standIn();
        std::string operation = words[0];
        words.erase(words.begin());
        if (operation == "give") return giveTo(player.id);
        int64_t expected = 0;
        if (words.size() >= 2 && words[words.size() - 2] == "=") {
            expected = int64_t(number(words.size() - 1));
            words.resize(words.size() - 2);
        }
        // After the command `later`, no player may have logged in yet. The world's first player is used then.
        const int64_t own = server().lastPlayer() ? server().lastPlayer() : server().population.real().front()->id;
        Value arguments = Value::array();
        for (std::string& word : words) {
            for (size_t at; (at = word.find("$me")) != word.npos;) word.replace(at, 3, std::to_string(own));
            arguments.push_back(valueIn(word));
        }
        const SystemId system = unitOf(player, operation).name.system;
        const int64_t code = server().actFor(player, system, operation, arguments).code;
        driver.pass(0.1);  // gives the client time to receive the change
        return code == expected ? "" : "the server answers him " + std::to_string(code);
    }
    std::string serve() {
        std::string what = text();
        if (what == "stop") return server().stop(), "";
        if (what != "start") throw Misspelt("it can stop or start");
        return server().running() || server().start() ? "" : "the server could not start";
    }
    std::string net() {
        if (text() != "cut") throw Misspelt("it can only be cut");
        return server().dropConnections(), "";
    }
};

namespace {
struct Command {
    const char* form;
    std::string (TourLine::*follow)();
};
// clang-format off
const std::map<std::string, Command> COMMANDS{
    {"at",     {"at WEEKDAY HOUR",             &TourLine::atMoment}},
    {"back",   {"back",                        &TourLine::back}},
    {"drag",   {"drag X Y X Y",                &TourLine::drag}},
    {"follow", {"follow [FILE], follow until WORDS", &TourLine::follow}},
    {"give",   {"give UNIT [ID] KEY VALUE",    &TourLine::give}},
    {"guided", {"guided",                      &TourLine::guided}},
    {"hold",   {"hold WORDS [#N] [SECONDS]",   &TourLine::hold}},
    {"lead",   {"lead WORDS [SECONDS]",        &TourLine::lead}},
    {"net",    {"net cut",                     &TourLine::net}},
    {"not",    {"not WORDS",                   &TourLine::unseen}},
    {"open",   {"open NAME [VALUES…]",         &TourLine::open}},
    {"other",  {"other OPERATION [VALUES…] [= CODE]", &TourLine::other}},
    {"pinch",  {"pinch X Y FACTOR",            &TourLine::pinch}},
    {"print",  {"print UNIT [ID] KEY",         &TourLine::print}},
    {"see",    {"see WORDS",                   &TourLine::see}},
    {"server", {"server stop|start",           &TourLine::serve}},
    {"shot",   {"shot FILE",                   &TourLine::shot}},
    {"later",  {"later HOURS",                 &TourLine::later}},
    {"puzzle", {"puzzle",                      &TourLine::puzzleMode}},
    {"speed",  {"speed N",                     &TourLine::speed}},
    {"tap",    {"tap WORDS [#N]",              &TourLine::tap}},
    {"touch",  {"touch X Y",                   &TourLine::touch}},
    {"town",   {"town",                        &TourLine::town}},
    {"type",   {"type WORDS",                  &TourLine::type}},
    {"until",  {"until WORDS [SECONDS]",       &TourLine::until}},
    {"wait",   {"wait SECONDS",                &TourLine::wait}},
    {"wander", {"wander STEPS SEED",           &TourLine::wander}},
};
// clang-format on
}  // namespace

std::string Tour::run(const std::string& line) {
    std::istringstream stream(line);
    std::string command;
    if (!(stream >> command) || command[0] == '#') return "";
    auto found = COMMANDS.find(command);
    if (found == COMMANDS.end()) {
        std::string names;
        for (auto& [name, known] : COMMANDS) names += " " + name;
        return "unknown command; there are:" + names;
    }
    TourLine words{*this, {}};
    for (std::string word; stream >> std::ws && !stream.eof();) {
        words.lastQuoted = stream.peek() == '"';
        stream >> std::quoted(word);
        words.words.push_back(word);
    }
    std::string trouble;
    try {
        trouble = (words.*found->second.follow)();
    } catch (const Misspelt& error) {
        return std::string(error.what()) + "; it is written: " + found->second.form;
    } catch (const std::exception& error) {
        return error.what();
    }
    if (auto errors = game.takeErrors(); trouble.empty() && !errors.empty())
        return "the game raised an error: " + errors[0];
    return trouble;
}

bool Tour::follow(const std::string& file) {
    std::ifstream lines(file);
    if (!lines) {
        std::fprintf(stderr, "%s: can't be read\n", file.c_str());
        return false;
    }
    int number = 0;
    bool flawless = true;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        std::string trouble = run(line);
        flawless &= flaws.empty();
        for (auto& flaw : std::exchange(flaws, {}))
            std::fprintf(stderr, "%s:%d: %s\n", file.c_str(), number, flaw.c_str());
        if (trouble.empty()) continue;
        std::fprintf(stderr, "%s:%d: %s\n  %s\nOn the screen:\n", file.c_str(), number, line.c_str(), trouble.c_str());
        for (auto& text : driver.texts()) std::fprintf(stderr, "  %s\n", text.c_str());
        return false;
    }
    return flawless;
}
