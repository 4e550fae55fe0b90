// The chat of the world.
#pragma once

#include "host/value.h"

class Server;

// News for everybody, by the number of its text: `tellNews(server, 100039, {"主公甲", 3})`.
void tellNews(Server& server, int64_t noticeId, Value data);
