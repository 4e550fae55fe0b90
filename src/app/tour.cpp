#include "app/tour.h"

#include <charconv>
#include <fstream>
#include <sstream>

#include "engine/painter.h"
#include "net/player.h"
#include "runtime/openers.h"
#include "server/server.h"

namespace {
std::string joined(const Words& words, size_t from = 0, size_t to = std::string::npos) {
    std::string text;
    for (size_t i = from; i < std::min(to, words.size()); ++i) text += (text.empty() ? "" : " ") + words[i];
    return text;
}

std::optional<double> numberIn(const std::string& text) {
    double number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return number;
}

// Takes a number off the end of the words, if there is one and something stands before it.
std::optional<double> takeNumber(Words& words) {
    if (words.size() < 2) return {};
    auto number = numberIn(words.back());
    if (number) words.pop_back();
    return number;
}

// Takes "#2" off the end.
int takeTurn(Words& words) {
    if (words.size() < 2 || words.back()[0] != '#') return 1;
    auto turn = numberIn(words.back().substr(1));
    if (!turn) return 1;
    words.pop_back();
    return int(*turn);
}
}  // namespace

struct TourCommands {
    Tour& tour;
    Words words;

    double n(size_t i) {
        auto number = i < words.size() ? numberIn(words[i]) : std::nullopt;
        if (!number) throw std::invalid_argument("a number is missing");
        return *number;
    }
    bool say(bool good, const std::string& otherwise) { return good || tour.fail(otherwise); }
    bool driven(bool good) { return say(good, tour.driver.trouble); }

    bool tap() {
        int turn = takeTurn(words);
        return driven(tour.driver.tap(joined(words), turn));
    }
    bool hold() {
        auto seconds = takeNumber(words);
        return driven(tour.driver.hold(joined(words), seconds.value_or(1)));
    }
    bool touch() { return tour.driver.touch({n(0), n(1)}), true; }
    bool drag() { return tour.driver.drag({n(0), n(1)}, {n(2), n(3)}), true; }
    bool pinch() { return tour.driver.pinch({n(0), n(1)}, n(2)), true; }
    bool type() { return driven(tour.driver.type(joined(words))); }
    bool back() { return tour.driver.back(), true; }
    bool until() {
        auto seconds = takeNumber(words);
        return driven(tour.driver.until(joined(words), seconds.value_or(30)));
    }
    bool see() { return say(tour.driver.sees(joined(words)), "it can't be read"); }
    bool unseen() { return say(!tour.driver.sees(joined(words)), "it can be read"); }
    bool wait() { return tour.driver.pass(n(0)), true; }
    bool speed() { return tour.game.speed = n(0), true; }
    bool shot() { return say(Screen::capture(joined(words)), "the picture could not be written"); }
    bool open() {
        std::string name = words.empty() ? "" : words[0];
        if (!openScreen(name, Words(words.begin() + !words.empty(), words.end())))
            return tour.fail("no screen opens by that name; there are: " + joined(openerNames()));
        tour.driver.pass(0.5);  // it has opened when the next line comes
        return true;
    }

    // A record of a unit with many is named before the key: "mCardMgr 1001 Level".
    int64_t takeRecord() {
        auto record = words.size() > 2 ? numberIn(words[1]) : std::nullopt;
        if (record) words.erase(words.begin() + 1);
        return int64_t(record.value_or(0));
    }
    bool print() {
        int64_t record = takeRecord();
        NetAbstract* unit = words.size() == 2 ? g_client.player->unitNamed(words[0]) : nullptr;
        Value value = unit ? unit->value(words[1], record) : Value();
        if (value.is_null()) return tour.fail("there is no such value");
        std::printf("%s\n", value.is_string() ? value.get<std::string>().c_str() : value.dump().c_str());
        return true;
    }
    bool give() {
        int64_t record = takeRecord();
        if (words.size() < 3) throw std::invalid_argument("a value is missing");
        std::string text = joined(words, 2);
        auto number = numberIn(text);
        Value value = number ? (*number == std::floor(*number) ? Value(int64_t(*number)) : Value(*number)) : Value(text);
        Server& server = *tour.game.server;
        // A whole number may be meant for a text, such as idle gold.
        bool given = server.give(server.lastPlayer(), words[0], words[1], value, record) ||
                     server.give(server.lastPlayer(), words[0], words[1], text, record);
        tour.driver.pass(0.05);
        return say(given, "there is no such value, or no player yet");
    }
    bool server() {
        std::string order = joined(words);
        if (order == "stop") return tour.game.server->stop(), true;
        if (order == "start") return say(tour.game.server->start(), "it can't listen");
        throw std::invalid_argument("server stop, or server start");
    }
    bool net() {
        if (joined(words) != "cut") throw std::invalid_argument("net cut");
        return tour.game.server->dropConnections(), true;
    }
};

namespace {
const std::map<std::string, bool (TourCommands::*)()> COMMANDS{
    {"tap", &TourCommands::tap},     {"hold", &TourCommands::hold},   {"touch", &TourCommands::touch},
    {"drag", &TourCommands::drag},   {"pinch", &TourCommands::pinch}, {"type", &TourCommands::type},
    {"back", &TourCommands::back},   {"until", &TourCommands::until}, {"see", &TourCommands::see},
    {"not", &TourCommands::unseen},  {"wait", &TourCommands::wait},   {"speed", &TourCommands::speed},
    {"shot", &TourCommands::shot},   {"open", &TourCommands::open},
    {"print", &TourCommands::print}, {"give", &TourCommands::give},   {"server", &TourCommands::server},
    {"net", &TourCommands::net},
};
}

bool Tour::fail(const std::string& reason) {
    trouble = reason;
    return false;
}

bool Tour::run(const std::string& line) {
    std::istringstream stream(line);
    std::string command;
    if (!(stream >> command) || command[0] == '#') return true;
    Words words;
    for (std::string word; stream >> word;) words.push_back(word);
    auto found = COMMANDS.find(command);
    if (found == COMMANDS.end()) return fail("unknown command");
    try {
        TourCommands commands{*this, std::move(words)};
        return (commands.*found->second)();
    } catch (const std::invalid_argument& error) {
        return fail(error.what());
    }
}

bool Tour::follow(const std::string& file) {
    std::ifstream lines(file);
    if (!lines) {
        std::fprintf(stderr, "%s: can't be read\n", file.c_str());
        return false;
    }
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        if (run(line)) continue;
        std::fprintf(stderr, "%s:%d: %s\n  %s\nOn the screen:\n", file.c_str(), number, line.c_str(), trouble.c_str());
        for (auto& text : driver.texts()) std::fprintf(stderr, "  %s\n", text.c_str());
        return false;
    }
    return true;
}
