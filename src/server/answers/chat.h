// The chat: the world channel, the unions' channels, and the server's news.
#pragma once

#include "host/value.h"

class Server;
struct PlayerProfile;

// Sends a news line to all players. `noticeId` is the number of its text: `tellNews(server, 100039, {"主公甲", 3})`.
void tellNews(Server& server, int64_t noticeId, Value data);
// Sends a chat line to all members of the speaker's union.
void sayToUnion(Server& server, const PlayerProfile& speaker, const std::string& text);
void forgetUnionChat(Server& server, int64_t unionId);
