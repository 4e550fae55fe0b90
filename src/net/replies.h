// Handles most answers of the server: shows why an operation was refused, or calls the function that a screen has set
// for the answer.
//
//   inline Slot<Value> HandleUpLevelCallback;
//   registerReplies<cardMgr>({{"upLevel", &HandleUpLevelCallback, {{1, "勋章不足"}}}});
#pragma once

#include "host/value.h"
#include "runtime/slot.h"

// The type of function that a request may take to handle its answer.
using Answered = std::function<void(const Value& extra)>;

// Shows a text to the player. `ui/` sets this function at startup.
inline std::function<void(const std::string& words)> tellPlayer;

struct Reply {
    const char* operation;
    Slot<Value>* slot = nullptr;
    std::map<int64_t, const char*> texts;  // the texts of known error codes
    const char* other = "错误代码:";       // the text before all other error codes
    std::function<void()> after;           // called if the server has accepted the operation
    std::function<void()> refusal;         // called if the server has refused the operation
    std::function<void()> always;          // called first after every answer of the server
};

// Returns true for any error code except 0, and shows its text as a toast.
bool refused(int64_t error, const std::map<int64_t, const char*>& texts = {}, const char* other = "错误代码:");
// Returns true for a refusal whose answer contains its own text in `error`, and shows the text as a toast. Such an
// answer is a refusal even with the code 0.
bool refusedInWords(int64_t error, const Value& extra);

void answerReply(const Reply& reply, int64_t error, const Value& extra);

template <class Unit>
void registerReplies(const std::vector<Reply>& replies) {
    for (const Reply& reply : replies)
        Unit::registerNotify(reply.operation,
                             [reply](int64_t error, const Value& extra, auto*) { answerReply(reply, error, extra); });
}
