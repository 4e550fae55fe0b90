// The numbers by which stamina and skill points grow and are sold, for client and server alike.
#pragma once

// Seconds: a point of stamina, and the two windows in which nothing costs any.
constexpr int64_t STAMINA_RECV_TIME = 300;
constexpr int64_t STAMINA_INFINITE_TIME = 2400;      // the granted one
constexpr int64_t STAMINA_BUY_INFINITE_TIME = 3600;  // the bought one

constexpr int64_t GAME_MAX_STAMINA = 50;  // in the bottle that fills it
constexpr int64_t Max_SkillExp = 20;      // skill points grow no further

// Diamonds for the puzzle mode's full refill.
constexpr int64_t staminaRefillPrice(bool ios) { return ios ? 140 : 120; }
