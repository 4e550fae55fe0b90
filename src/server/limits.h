// What a connection, and all strangers together, may ask of the server. Each bound lies well above what the game sends.
//
// A stranger is a connection whose player isn't in. Players behind a tunnel share one address, so no bound counts by
// it.
#pragma once

// ---- Strangers
constexpr size_t STRANGERS_MESSAGE = 4 << 10;  // bytes; one at a time
constexpr int64_t LOGIN_SECONDS = 15;          // until the world's login or the reconnection
constexpr int64_t BINDING_SECONDS = 300;       // while the player is asked whether his guest moves to an account
constexpr size_t MOST_STRANGERS = 200;         // the oldest gives way
constexpr size_t PASSWORDS_WAITING = 200;      // for their hash; one a connection, which then gives way to nobody
constexpr size_t LOGINS_KEPT = 4;              // of a player, one a device
constexpr int WRONG_SESSIONS = 3;              // before the connection ends
constexpr int NEW_PLAYERS_AT_ONCE = 40;        // made through logins; a registration counts, too
constexpr int NEW_PLAYERS_A_MINUTE = 1;        // once those are used up
constexpr int NEW_PLAYERS_A_CONNECTION = 5;
constexpr int64_t NAMELESS_KEPT = 7 * 86400;  // seconds; who hasn't even chosen a name

// ---- Players. They take turns by the processor time that they have used (`host/main_thread.h`).
constexpr size_t PLAYERS_MESSAGE = 64 << 10;  // bytes
constexpr int64_t MOST_PROFILES = 500;        // a question
constexpr int REPORTS_A_DAY = 20;             // of the client's errors, in the log
constexpr size_t REPORT_BYTES = 600;
constexpr size_t MOST_APPLICATIONS = 50;                         // for friendship, in one mailbox
constexpr size_t RECEIPTS_KEPT = 200;                            // of a player's purchases
constexpr int64_t WORLD_CHAT_PAUSE = 5, FRIENDS_CHAT_PAUSE = 1;  // seconds between two lines
constexpr int64_t WORLD_LINES_A_SECOND = 3, NEWS_A_SECOND = 10;  // of all players together
constexpr int64_t LONGEST_SILENCE = 300;                         // seconds that a line waits for its turn

// ---- The log of a server by itself
constexpr int LOG_LINES_AT_ONCE = 300, LOG_LINES_A_MINUTE = 20;
constexpr size_t LOG_LINE_BYTES = 2000;

// ---- The web service
constexpr size_t WEB_CONNECTIONS = 300, WEB_UPLOADS = 10;  // the oldest gives way
constexpr size_t WEB_HEADERS = 16 << 10, WEB_BODY = 4 << 20;
constexpr int WEB_HEADER_SECONDS = 2, WEB_BODY_SECONDS = 15, WEB_ANSWER_SECONDS = 600;
