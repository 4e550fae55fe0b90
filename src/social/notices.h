// Notices that the server sends to all players.
#pragma once

#include "engine/geometry.h"
#include "host/value.h"
#include "runtime/declared.h"

// A part of a notice in one colour. A notice is a line of such parts.
struct NoticeRun {
    std::string text;
    Colour colour;
};
using Notice = std::vector<NoticeRun>;

// Returns the text of a piece of news by its number; empty if the number has no text or values are missing.
Notice receiveNotice(int64_t id, const Value& data);
// Reads a list of {text, colour}. A colour is a number of `ColorTable`, or red, green and blue.
Notice noticeRuns(const Value& runs);

// Adds a notice to the line of news. In the town, a `priLv` of 1 shows it over windows, too.
void queueNotice(const Notice& notice, int priLv = 0);
// Adds a notice that the server has sent: a record with `msg`, or with `NoticeID` and `data`, and with `count`.
void notifiedByServer(const Value& notice);
// Reads a text of the form "return {…}" with plain values. Returns nothing for any other text. No code in the text is
// ever run.
std::optional<Value> parseNotice(std::string_view text);

// The notices that wait to scroll over the town. The first one is running.
struct MovingNotice {
    Notice strTab;
    int priLv = 0;
    // The time at which the notice will have crossed the screen. It is set once the notice is running, so that the
    // notice continues at the right place after a change of scene.
    std::optional<double> endTime;
};
inline Declared<std::deque<MovingNotice>> moveNoticeTable;
