// The town's small box with the last lines of the chat. A tap opens the chat window.
#pragma once

#include "engine/node.h"

NodePtr miniChat();
