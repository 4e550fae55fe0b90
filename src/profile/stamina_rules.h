// The rules of stamina and skill points, for client and server: how they regenerate, and their prices.
#pragma once

// Seconds until a point of stamina regenerates, and the length of the two periods in which nothing costs stamina.
constexpr int64_t STAMINA_RECV_TIME = 300;
constexpr int64_t STAMINA_INFINITE_TIME = 2400;      // length of the free period
constexpr int64_t STAMINA_BUY_INFINITE_TIME = 3600;  // length of the period that is bought

constexpr int64_t GAME_MAX_STAMINA = 50;  // stamina in the bottle that refills it
constexpr int64_t Max_SkillExp = 20;      // skill points regenerate up to this number

// The price of a full refill in the match-3 mode, in diamonds.
constexpr int64_t staminaRefillPrice(bool ios) { return ios ? 140 : 120; }
