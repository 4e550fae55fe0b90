// What most answers of the server do: show why an operation was refused, or call the function that its screen has left.
//
//   inline Slot<Value> HandleUpLevelCallback;
//   registerReplies<cardMgr>({{"upLevel", &HandleUpLevelCallback, {{1, "勋章不足"}}}});
#pragma once

#include "host/value.h"
#include "runtime/slot.h"

// For requests that are given the function for their answer.
using Answered = std::function<void(const Value& extra)>;

// Tells the player something in a sentence. `ui/` fills it in at the start.
inline std::function<void(const std::string& words)> tellPlayer;

struct Reply {
    const char* operation;
    Slot<Value>* slot = nullptr;
    std::map<int64_t, const char*> texts;  // of codes that have one
    const char* other = "错误代码:";       // stands before all others
    std::function<void()> after;           // what else a success changes
    std::function<void()> refusal;         // what a refusal leads to
    std::function<void()> always;          // before all of that
};

// True, with its text as a toast, for any code but 0.
bool refused(int64_t error, const std::map<int64_t, const char*>& texts = {}, const char* other = "错误代码:");
// The same for answers that bring their own words in `error`, which also refuse with the code 0.
bool refusedInWords(int64_t error, const Value& extra);

void answerReply(const Reply& reply, int64_t error, const Value& extra);

template <class Unit>
void registerReplies(const std::vector<Reply>& replies) {
    for (const Reply& reply : replies)
        Unit::registerNotify(reply.operation,
                             [reply](int64_t error, const Value& extra, auto*) { answerReply(reply, error, extra); });
}
