// Registers the server's answers to all operations of the client, and the functions that the server runs by itself.
#pragma once

#include "runtime/repository.h"
#include "server/request.h"

constexpr int64_t HOUR = 3600;

// Registers the functions that answer the clients' operations. Each file in answers/ has a function for this, which is
// called here.
void loadAnswers();

// Answers an operation that changes nothing.
inline void acknowledge(Request&) {}

// Called after each successful operation. Ends the current step of the guide, the tutorial for new players, if the
// operation does what the step asks for.
void guideStep(Request& request);
// Called after each successful operation. Tells all players if the player has achieved something rare.
void tellDeeds(const Request& request);
void beginGuide(ServerPlayer& player);  // starts the tutorial after the player has chosen a name
void reachStep(ServerPlayer& player, int64_t step);

// Registers an operation that the server itself runs for a player after each login, such as the reward for the time
// away.
void everyLogin(SystemId system, const std::string& operation, AnswerFunction function, Audience audience = CARD_GAME);
struct Greeting {
    SystemId system;
    std::string operation;
};
const std::vector<Greeting>& greetings();
