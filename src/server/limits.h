// Limits on what one connection, and all strangers together, can ask of the server. Each limit lies well above what the
// game itself sends.
//
// A stranger is a connection whose player hasn't logged in yet. Players behind a tunnel share one address, so no limit
// counts by address.
#pragma once

// ---- Strangers, whose player hasn't logged in yet
constexpr size_t STRANGERS_MESSAGE = 4 << 10;  // most bytes of a stranger's message; they are handled one at a time
constexpr int64_t LOGIN_SECONDS = 15;          // seconds until a stranger must have logged in or reconnected
constexpr int64_t BINDING_SECONDS = 300;       // time to log in while a guest is asked about moving to an account
constexpr size_t MOST_STRANGERS = 200;         // connections of strangers at once; a new one replaces the oldest
// How many passwords can wait for their hash, one for each connection. Connections that wait for this aren't replaced
// by new ones.
constexpr size_t PASSWORDS_WAITING = 200;
constexpr size_t LOGINS_KEPT = 4;        // logins of a player that the server remembers, one for each device
constexpr int WRONG_SESSIONS = 3;        // wrong session numbers before the connection ends
constexpr int NEW_PLAYERS_AT_ONCE = 40;  // how many players and accounts can be created at once
constexpr int NEW_PLAYERS_A_MINUTE = 1;  // how many players and accounts can be created a minute in the long run
constexpr int NEW_PLAYERS_A_CONNECTION = 5;
constexpr int64_t NAMELESS_KEPT = 7 * 86400;  // seconds after which players who have never chosen a name are deleted

// ---- Players who are logged in. Their requests take turns by the processor time used (`host/main_thread.h`)
constexpr size_t PLAYERS_MESSAGE = 64 << 10;  // most bytes of a logged-in player's message
constexpr int64_t MOST_PROFILES = 500;        // most players' profiles that one request can ask for
constexpr int REPORTS_A_DAY = 20;             // error reports of one player that get into the log
constexpr size_t REPORT_BYTES = 600;
constexpr size_t ANSWERS_KEPT = 8;        // a player's last answers, which are sent again after a broken connection
constexpr size_t MOST_APPLICATIONS = 50;  // most friend requests that wait for a player, and applications for a union
constexpr size_t RECEIPTS_KEPT = 200;     // receipts of a player's purchases that the server remembers
constexpr int64_t WORLD_CHAT_PAUSE = 5, FRIENDS_CHAT_PAUSE = 1;  // seconds between two chat lines of a player
constexpr int64_t WORLD_LINES_A_SECOND = 3, NEWS_A_SECOND = 10;  // most chat lines and news a second, for all players
constexpr int64_t LONGEST_SILENCE = 300;                         // seconds that a chat line can wait until it is sent

// ---- The log of a server that runs as a program of its own
constexpr int LOG_LINES_AT_ONCE = 300, LOG_LINES_A_MINUTE = 20;
constexpr size_t LOG_LINE_BYTES = 2000;

// ---- The web service
// The most connections and uploads at the same time; a new one replaces the oldest.
constexpr size_t WEB_CONNECTIONS = 300, WEB_UPLOADS = 10;
constexpr size_t WEB_HEADERS = 16 << 10, WEB_BODY = 4 << 20;
constexpr int WEB_HEADER_SECONDS = 2, WEB_BODY_SECONDS = 15, WEB_ANSWER_SECONDS = 600;
