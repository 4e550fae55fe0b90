// What the server tells all players in the rolling line.
#pragma once

#include "engine/geometry.h"
#include "host/value.h"

// A line of coloured texts.
struct NoticeRun {
    std::string text;
    Colour colour;
};
using Notice = std::vector<NoticeRun>;

// Queues a notice: a record with `msg` or `NoticeID` and `data`, and `count`.
void notifiedByServer(const Value& notice);
// Reads "return {…}", a table of plain values. Nothing for any other text: no expression is ever run.
std::optional<Value> parseNotice(std::string_view text);
