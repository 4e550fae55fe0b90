#include "net/unanswered.h"

void UnansweredOperations::sent(int64_t system, int64_t operation) {
    operations.push_back({system, operation, std::exchange(nextIsAwaited, false)});
}

void UnansweredOperations::answered(int64_t system, int64_t operation) {
    const auto found = std::ranges::find_if(
        operations, [&](const Sent& one) { return one.system == system && one.operation == operation; });
    if (found != operations.end()) operations.erase(operations.begin(), found + 1);
}

bool UnansweredOperations::areAwaited() const { return std::ranges::any_of(operations, &Sent::awaited); }

bool UnansweredOperations::include(int64_t system) const {
    return std::ranges::find(operations, system, &Sent::system) != operations.end();
}
