// The rules of stamina and skill points, for client and server: how they regenerate, and their prices.
#pragma once

// Seconds until a point of stamina regenerates, and the length of the two periods in which nothing costs stamina.
constexpr int64_t STAMINA_RECV_TIME = 300;
constexpr int64_t STAMINA_INFINITE_TIME = 2400;      // seconds without stamina costs that are given for free
constexpr int64_t STAMINA_BUY_INFINITE_TIME = 3600;  // seconds without stamina costs that the player can buy

constexpr int64_t GAME_MAX_STAMINA = 50;  // the stamina that the biggest bottle gives
constexpr int64_t Max_SkillExp = 20;      // skill points regenerate up to this number

// The price of a full refill in the match-3 mode, in diamonds.
constexpr int64_t staminaRefillPrice(bool ios) { return ios ? 140 : 120; }
