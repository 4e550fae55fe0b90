// The card of another player, from which he is asked to be a friend or, if he is one, written to.
#pragma once

struct PlayerCardInfo {
    int64_t playerId = 0;
    std::string playerName, unionName, PersonalWords;
    int64_t faceImage = 0, RoleLV = 0;
};
void gui0107Init(const PlayerCardInfo& player);
