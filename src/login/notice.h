// Notices: pages of coloured text that players read on the login screen and in the town.
#pragma once

#include "host/value.h"
#include "runtime/text.h"

struct NoticeLine {
    std::vector<TextSegment> parts;  // one behind the other
    int64_t h = 0;                   // its row, from 0; the last line has the largest
};
using NoticePage = std::vector<NoticeLine>;

// Reads the text form of a page. None for a text that isn't one.
std::optional<NoticePage> readNotice(const Value& text);

enum NoticeKind { SERVER_OPENING = 1, SERVER_MERGE };
// Opens a page in a window over the running scene. `closed` runs once when it has gone, however that came.
void showNotice(const NoticePage& notice, int kind = SERVER_OPENING, std::function<void()> closed = {},
                const std::string& title = "");

// The pages that the game brings with it.
NoticePage GetNoticeStr();
NoticePage GetMergeServerNoticeStr();
