// All operations that the server answers, and what it does by itself.
#pragma once

#include "runtime/repository.h"
#include "server/request.h"

constexpr int64_t HOUR = 3600;

// Registers the answers of every system once. Each feature adds its file here.
void loadAnswers();

// The answer to an operation that changes and tells nothing.
inline void acknowledge(Request&) {}

// Called after each successful operation: it may end a step of the guide.
void guideStep(Request& request);
// Called after each successful operation: others hear of great deeds.
void tellDeeds(const Request& request);
void beginGuide(ServerPlayer& player);  // he has named himself
void reachStep(ServerPlayer& player, int64_t step);

// An operation that the server itself carries out for a player after each login, such as the reward for the time away.
void everyLogin(SystemId system, const std::string& operation, AnswerFunction function, Audience audience = CARD_GAME);
struct Greeting {
    SystemId system;
    std::string operation;
};
const std::vector<Greeting>& greetings();
