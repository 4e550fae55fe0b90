// The home dungeons.
#include "server/answers.h"

namespace {
// Ends a dungeon's running kill for diamonds, once a day each.
void cutTime(Request& request) {
    constexpr int64_t PAID_FROM = 9991109;  // step of the second guide, which shows it for nothing
    const int64_t index = request.integer(1), now = request.now;
    request.need(index >= 1001 && index <= 1006 && request.player.dungeons.has(index), ERROR_INDEX);
    int64_t& used = request.player.today(COOL_DUNGEON_CUT_TIME).Flag[size_t(index - 1001)];
    const DungeonRecord& dungeon = *request.player.dungeons.read(index);
    request.need(used == 0 && dungeon.EnemyIndex != 0 && dungeon.EnemyEndTime > now);
    if (request.player.basic.read().RookieStepNew >= PAID_FROM) request.payDiamonds(index <= 1003 ? 50 : 100);
    used = 1;
    request.player.dungeons[index].EnemyEndTime = now;
    request.extra = {{"dungeonIndex", index}, {"localEndTime" + std::to_string(index), now}};
}
}  // namespace

void loadDungeonAnswers() { answer(SYS_DUNGEON, "cutTime2", cutTime); }
