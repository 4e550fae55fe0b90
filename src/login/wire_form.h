// The numbers by which two builds have to agree: of messages, operations and the records' keys.
#pragma once

#include "host/value.h"

// As the version check tells it: {operations, keys, digest}. Numbers only grow, so the counts tell the older build.
const Value& ownWireForm();
// What a player reads whose game doesn't fit a server of that form; "" if it does.
std::string misfitWith(const Value& form);
