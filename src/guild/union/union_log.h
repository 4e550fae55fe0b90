// Reads a union's log. Each record consists of "/b", a time, "/t" and a text, in which the capital letters A to L stand
// for phrases.
#pragma once

std::string decodeUnionLog(const std::string& coded);

struct UnionLogRow {
    bool isDay = false;
    std::string time, text;  // the time, such as "09:05", and the text; for a day, the text is its date
};
// Returns the rows of a decoded log, the newest first. Each day begins with its date: "03月05日" if `padded` is set,
// else "3月5日".
std::vector<UnionLogRow> handleMessageAndSort(const std::string& log, bool padded);

struct UnionLogPiece {
    enum Kind { Plain, Name, Number };
    std::string text;
    Kind kind = Plain;
    bool operator==(const UnionLogPiece&) const = default;
};
// Splits a record's text into parts, so that names and numbers can be highlighted.
std::vector<UnionLogPiece> getMessageSegments(const std::string& text);
