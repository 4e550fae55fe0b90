// Notices are pages of coloured text. Players read them on the login screen and in the town.
#pragma once

#include "host/value.h"
#include "runtime/text.h"

struct NoticeLine {
    std::vector<TextSegment> parts;  // the parts of the line, side by side
    int64_t h = 0;                   // the line's row, from 0; the last line has the highest number
};
using NoticePage = std::vector<NoticeLine>;

// Reads a notice from JSON text; none if the text is invalid.
std::optional<NoticePage> readNotice(const Value& text);

enum NoticeKind { SERVER_OPENING = 1, SERVER_MERGE };
// Opens a notice in a window over the running scene. `closed` is called once when the window has gone for any reason.
void showNotice(const NoticePage& notice, int kind = SERVER_OPENING, std::function<void()> closed = {},
                const std::string& title = "");

// The notices that are part of the game.
NoticePage GetNoticeStr();
NoticePage GetMergeServerNoticeStr();
