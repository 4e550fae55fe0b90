// One operation of a player on its way through the server: arguments, checks, prices, rewards, the answer.
//
//   void buyFund(Request& request) {
//       if (request.player.vipLevel() < 3) request.refuse();
//       request.payDiamonds(1000);
//       request.player.events[COOL_FUND_BUY].value() = 1;
//   }
//
// A refusal undoes everything. All changes of records are told to the client by themselves.
#pragma once

#include "runtime/coin.h"
#include "runtime/reward_table.h"
#include "server/player.h"

class Server;

constexpr int64_t BAG_FULL = -11;  // the refusal that the offer to take pieces apart follows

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

    // ---- Arguments, counted from 1. One that is missing or of another kind refuses the operation, unless `otherwise`
    // is given.
    int64_t integer(int n) const;
    int64_t integer(int n, int64_t otherwise) const { return ::integer(argument(n), otherwise); }
    std::string text(int n) const;
    const Value& table(int n) const;
    const Value& argument(int n) const { return at(arguments, n); }

    // ---- The answer
    Value extra = Value::object();  // read by the client's handler
    int64_t code = 0;
    // The record that the operation's own entry brings; without it the one that the first argument names.
    std::optional<int64_t> own;
    bool silent = false;  // only what has changed is told
    // It only says again what an earlier answer said, and counts for no task, guide step or news.
    bool repeated = false;
    [[noreturn]] void refuse(int64_t code = ERROR_KNOWN, const std::string& text = "") const {
        throw Refusal{code, text};
    }
    void need(bool holds, int64_t code = ERROR_KNOWN) const {
        if (!holds) refuse(code);
    }

    // ---- Prices. Each refuses the operation where the player has too little.
    void payDiamonds(int64_t amount);
    void payMoney(int64_t amount) { pay(&BasicRecord::Money, amount, ERROR_NOTENOUGH_MONEY); }
    void pay(int64_t BasicRecord::*currency, int64_t amount, int64_t code = ERROR_KNOWN);
    void payGoods(int64_t goods, int64_t count);
    void payCoin(const coin& amount);

    // Refuses what would lose pieces of equipment, and offers to take some apart.
    void needPlaces(int64_t pieces);

    // ---- Rewards, given to the player and listed in `rewardTab`
    void reward(const Reward& reward);
    void reward(const std::vector<Reward>& rewards);  // of a RewardTable
    void rewardCoin(const coin& amount);
    void rewardDrop(int64_t drop);
    void sumUpRewards();  // after many claims in one: each currency and goods is listed once

private:
    friend class Server;
    // Makes the refusal its answer, once the changes are undone.
    void answerWith(const Refusal& refusal);
    // All that it has changed, and last its own entry.
    Value entries() const;

    const Value arguments;
    bool bagWasFull = false;
};

using AnswerFunction = void (*)(Request&);
// The two games keep their stages, heroes and purses in the same records, at prices of their own. So whoever plays the
// one is refused the operations of the other.
enum Audience { CARD_GAME, PUZZLE_GAME, BOTH_GAMES };
// What an operation does. Each system's file registers its own; answers.cpp lists the files.
void answer(SystemId system, const std::string& operation, AnswerFunction function, Audience audience = CARD_GAME);
AnswerFunction answerTo(int64_t system, int64_t operation);
// Null also for an operation that isn't of this player's game.
AnswerFunction answerFor(const ServerPlayer& player, int64_t system, int64_t operation);

// Called before a player's first request of a game day, and at 05:00 for those who play.
using DailyChange = void (*)(Server& server, ServerPlayer& player);
void everyDay(DailyChange change);
const std::vector<DailyChange>& dailyChanges();

// Called when a player has been read from disk, for what other builds have left in his records. What it changes is
// written only with the next change of that record.
void everyLoad(void (*fit)(ServerPlayer& player));
const std::vector<void (*)(ServerPlayer&)>& loadChanges();

// Called once a second while somebody plays.
void whilePlayed(void (*act)(Server& server));
const std::vector<void (*)(Server&)>& pastimes();

// What `Server::later` starts.
using TimedChange = void (*)(Server& server, ServerPlayer& player, const Value& about);
void onTime(const std::string& name, TimedChange change);
TimedChange timedChange(const std::string& name);  // null for a name that this build doesn't know
