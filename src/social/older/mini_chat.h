// The town's small box with the latest chat messages. A tap opens the chat window.
#pragma once

#include "engine/node.h"

NodePtr miniChat();
