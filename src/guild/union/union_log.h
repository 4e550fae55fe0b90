// A union's log: records of "/b", a time, "/t" and a text in which the capitals A to L stand for phrases.
#pragma once

std::string decodeUnionLog(const std::string& coded);

struct UnionLogRow {
    bool isDay = false;
    std::string time, text;  // "09:05" and what happened; a day has only its date as the text
};
// The rows of a decoded log, the newest first, each day under its date: "03月05日" if `padded`, else "3月5日".
std::vector<UnionLogRow> handleMessageAndSort(const std::string& log, bool padded);

struct UnionLogPiece {
    enum Kind { Plain, Name, Number };
    std::string text;
    Kind kind = Plain;
    bool operator==(const UnionLogPiece&) const = default;
};
// A record's text with its names and numbers set apart.
std::vector<UnionLogPiece> getMessageSegments(const std::string& text);
