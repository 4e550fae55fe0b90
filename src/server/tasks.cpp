#include "server/tasks.h"

#include "quests/task_ids.h"
#include "runtime/game_clock.h"

void countTask(ServerPlayer& player, int64_t id, int64_t amount) {
    TaskRecord* task = player.tasks.find(id);
    if (!task) return;
    if (id < AchieveChestTaskID && gameDayOf(task->Time) < gameDayOf(serverNow())) {
        task->Have = task->Count = 0;
        task->Time = serverNow();
    }
    task->Have += amount;
}
