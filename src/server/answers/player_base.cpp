// Changes of the player's name and portrait.
#include "puzzle/puzzle_player.h"
#include "quests/older/lesson_marks.h"
#include "runtime/plain_text.h"
#include "runtime/repository.h"
#include "server/answers.h"
#include "server/answers/lessons.h"
#include "server/server.h"
#include "shop/prices.h"

namespace {
bool takeName(Request& request, const std::string& name) {
    return whyNoName(name, PLAYER_NAME).empty() && request.server.takeName(request.player.id, name);
}

std::string randomName(Server& server) {
    auto& ids = Repository.Robotnames.ids();
    auto any = [&] { return Repository.Robotnames[ids[size_t(server.roll(0, int64_t(ids.size()) - 1))]]; };
    std::string surname = any()->surname;
    return surname + (server.chance(0.5) ? any()->MenName : any()->WomenName);
}

void setPlayerName(Request& request) {
    ServerPlayer& player = request.player;
    const BasicRecord& basic = player.basic.read();
    const bool first = isUnnamed(basic), withFace = !request.argument(2).is_null();
    std::string name = request.text(1);
    if (withFace) {
        int64_t face = request.integer(2);
        request.need(face >= 1 && face <= 10, ERROR_INDEX);
        player.base->faceImage = face;
    }
    // A new player's first name is free, and so is the first change. In the match-3 mode, all changes are free.
    if (!first && !puzzle::isPuzzlePlayer(basic) && (withFace || !player.base.read().playerName.empty())) {
        if (player.event(COOL_CHANGE_NAME)) request.payDiamonds(RENAME_PRICE);
        player.event(COOL_CHANGE_NAME, COOLDOWN_INFI);
    }
    if (!takeName(request, name)) {
        // The first screen doesn't wait for the answer to a new player's name. So a name that is refused is replaced by
        // a random one.
        request.need(first && !withFace, PLAYER_NAME_ERROR);
        request.extra["refusedName"] = name;
        do name = randomName(request.server);
        while (!takeName(request, name));
    }
    player.base->playerName = name;
    if (first && puzzle::isPuzzlePlayer(player.basic.read())) {
        player.basic->RookieStep = 1001;  // the match-3 mode has no guide, so this step never changes
    } else if (first && !withFace) {
        beginGuide(player);
        request.player.push(SYS_BASIC, "setRookie");
    } else if (first) {
        beginLessons(player);
    }
}

void setFaceImage(Request& request) {
    int64_t face = request.integer(1);
    request.need(face >= 1 && face <= 10, ERROR_INDEX);
    request.player.base->faceImage = face;
}
}  // namespace

void loadPlayerBaseAnswers() {
    answer(SYS_PLAYER, "SetPlayerName", setPlayerName, BOTH_GAMES);
    answer(SYS_PLAYER, "SetFaceImage", setFaceImage, BOTH_GAMES);
}
