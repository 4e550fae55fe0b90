// What the server tells all players in the rolling line.
#pragma once

#include "engine/geometry.h"
#include "host/value.h"
#include "runtime/declared.h"

// A line of coloured texts.
struct NoticeRun {
    std::string text;
    Colour colour;
};
using Notice = std::vector<NoticeRun>;

// The words of news that come by their number; none for a number without a text, or where values are missing.
Notice receiveNotice(int64_t id, const Value& data);
// A list of {text, colour}, the colour being a number of `ColorTable` or red, green and blue.
Notice noticeRuns(const Value& runs);

// Puts it behind those that wait for the rolling line. In the town `priLv` 1 lets it run over windows too.
void queueNotice(const Notice& notice, int priLv = 0);
// Queues a notice: a record with `msg` or `NoticeID` and `data`, and `count`.
void notifiedByServer(const Value& notice);
// Reads "return {…}", a table of plain values. Nothing for any other text: no expression is ever run.
std::optional<Value> parseNotice(std::string_view text);

// Those that wait to scroll over the town; the first is the one that runs.
struct MovingNotice {
    Notice strTab;
    int priLv = 0;
    std::optional<double> endTime;  // once it has begun: after a change of scene it goes on where it would be
};
inline Declared<std::deque<MovingNotice>> moveNoticeTable;
