// All operations that the server answers, and what it does by itself.
#pragma once

#include "server/request.h"

// Registers the answers of every system once. Each feature adds its file here.
void loadAnswers();

// Called after each successful operation: it may end a step of the guide.
void guideStep(Request& request);

// What follows a player's data at each login, such as the reward for the time away.
using Greeting = void (*)(Server& server, ServerPlayer& player);
void everyLogin(Greeting greeting);
const std::vector<Greeting>& greetings();
