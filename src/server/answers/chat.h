// The chat: the world's channel, those of the unions, and the server's news.
#pragma once

#include "host/value.h"

class Server;
struct PlayerProfile;

// News for everybody, by the number of its text: `tellNews(server, 100039, {"主公甲", 3})`.
void tellNews(Server& server, int64_t noticeId, Value data);
// A line for the members of the speaker's union.
void sayToUnion(Server& server, const PlayerProfile& speaker, const std::string& text);
void forgetUnionChat(Server& server, int64_t unionId);
