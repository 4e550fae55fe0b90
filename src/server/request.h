// A player's request on the server: its arguments, checks, prices, rewards and answer.
//
//   void buyFund(Request& request) {
//       if (request.player.vipLevel() < 3) request.refuse();
//       request.payDiamonds(1000);
//       request.player.events[COOL_FUND_BUY].value() = 1;
//   }
//
// A refusal undoes all changes. Changed records are sent to the client by themselves.
#pragma once

#include "runtime/coin.h"
#include "runtime/reward_table.h"
#include "server/player.h"

class Server;

constexpr int64_t BAG_FULL = -11;  // the code of a refusal after which the client offers to take equipment apart

class Request {
public:
    Request(Server& server, ServerPlayer& player, SystemId system, std::string operation, Value arguments)
        : server(server),
          player(player),
          system(system),
          operation(std::move(operation)),
          now(serverNow()),
          arguments(std::move(arguments)) {}

    Server& server;
    ServerPlayer& player;
    const SystemId system;
    const std::string operation;
    const int64_t now;

    // ---- Arguments, counted from 1
    // Each of these functions returns an argument of the request. It refuses the request if the argument is missing or
    // has another type, unless `otherwise` is given.
    int64_t integer(int n) const;
    int64_t integer(int n, int64_t otherwise) const { return ::integer(argument(n), otherwise); }
    std::string text(int n) const;
    const Value& table(int n) const;
    const Value& argument(int n) const { return at(arguments, n); }

    // ---- The answer to the request
    Value extra = Value::object();  // additional values of the answer, for the client's handler
    int64_t code = 0;
    // The answer has one entry for the operation itself, which contains the changes of one record. This is the record's
    // id. If it isn't set, the request's first argument names the record.
    std::optional<int64_t> own;
    bool silent = false;  // the answer contains changed records, but no entry for the operation
    // The answer only repeats an earlier one, so the request doesn't count for tasks, guide steps and news.
    bool repeated = false;
    [[noreturn]] void refuse(int64_t code = ERROR_KNOWN, const std::string& text = "") const {
        throw Refusal{code, text};
    }
    void need(bool holds, int64_t code = ERROR_KNOWN) const {
        if (!holds) refuse(code);
    }
    void needName() const;  // refuses players who haven't chosen a name yet, because others would see an empty one

    // ---- Taking prices from the player. Each function refuses the request if the player has too little
    void payDiamonds(int64_t amount);
    void payMoney(int64_t amount) { pay(&BasicRecord::Money, amount, ERROR_NOTENOUGH_MONEY); }
    void pay(int64_t BasicRecord::*currency, int64_t amount, int64_t code = ERROR_KNOWN);
    void payGoods(int64_t goods, int64_t count);
    void payCoin(const coin& amount);

    // Refuses the request if the bag has no room for so many pieces of equipment. The client then offers to take some
    // apart.
    void needPlaces(int64_t pieces);
    void needPlaces(const std::vector<Reward>& rewards);  // the same for the equipment among these rewards

    // ---- Rewards, given to the player and listed in `rewardTab`
    // Equipment also comes into a full bag. Call `needPlaces` first if the player must make room for it instead.
    void reward(const Reward& reward);
    void reward(const std::vector<Reward>& rewards);  // gives several rewards, such as those of a `RewardTable`
    void rewardCoin(const coin& amount);
    void rewardDrop(int64_t drop);
    // Gives what the player finds by chance and no screen has promised. Equipment is lost if the bag is full, and the
    // player is told so.
    void rewardLoot(const std::vector<Reward>& loot);
    void sumUpRewards();  // lists each kind of reward only once in the answer

private:
    friend class Server;
    // Makes a refusal the request's answer. Call it after the changes were undone.
    void answerWith(const Refusal& refusal);
    // Returns the complete answer: an entry for each changed record, and last the entry with the result of the request.
    Value entries() const;

    const Value arguments;
    bool bagWasFull = false;
};

using AnswerFunction = void (*)(Request&);
// Which players can use an operation. The card game and the match-3 mode use the same records for stages, heroes and
// currencies, but have prices of their own. So a player of one game can't use the operations of the other.
enum Audience { CARD_GAME, PUZZLE_GAME, BOTH_GAMES };
// Registers the function that answers an operation. Each file in answers/ registers its own; answers.cpp lists the
// files.
void answer(SystemId system, const std::string& operation, AnswerFunction function, Audience audience = CARD_GAME);
AnswerFunction answerTo(int64_t system, int64_t operation);
// Returns the function that answers an operation. Returns null if there is none, or if the operation belongs to the
// game that this player doesn't play.
AnswerFunction answerFor(const ServerPlayer& player, int64_t system, int64_t operation);

// Registers a function that runs for each player once a game day: at 05:00 if they are online, or else before their
// next request.
using DailyChange = void (*)(Server& server, ServerPlayer& player);
void everyDay(DailyChange change);
const std::vector<DailyChange>& dailyChanges();

// Registers a function that runs after each reconnection of a player. It sends news that the client may have missed.
void everyReconnection(void (*tell)(Server& server, ServerPlayer& player));
const std::vector<void (*)(Server&, ServerPlayer&)>& missedNews();

// Registers a function that runs when a player was loaded from disk, and adapts records from other builds. A record
// that it changes is stored only with the record's next change.
void everyLoad(void (*fit)(ServerPlayer& player));
const std::vector<void (*)(ServerPlayer&)>& loadChanges();

// Registers a function that runs once a second while anybody is online.
void whilePlayed(void (*act)(Server& server));
const std::vector<void (*)(Server&)>& pastimes();

// Registers a function that `Server::later` can schedule by its name. The name is stored with the world, so the
// function also runs after a restart of the server.
using TimedChange = void (*)(Server& server, ServerPlayer& player, const Value& about);
void onTime(const std::string& name, TimedChange change);
TimedChange timedChange(const std::string& name);  // returns null if there is no such function
