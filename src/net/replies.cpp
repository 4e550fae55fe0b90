#include "net/replies.h"

bool refused(int64_t error, const std::map<int64_t, const char*>& texts, const char* other) {
    if (error == 0) return false;
    auto text = texts.find(error);
    tellPlayer(text != texts.end() ? text->second : other + std::to_string(error));
    return true;
}

bool refusedInWords(int64_t error, const Value& extra) {
    const std::string words = text(field(extra, "error"));
    return words.empty() ? refused(error) : (tellPlayer(words), true);
}

void answerReply(const Reply& reply, int64_t error, const Value& extra) {
    if (reply.always) reply.always();
    if (refused(error, reply.texts, reply.other)) {
        if (reply.refusal) reply.refusal();
        return;
    }
    if (reply.slot) (*reply.slot)(extra);
    if (reply.after) reply.after();
}
