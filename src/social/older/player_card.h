// The window of another player. From here the player can send an application for friendship, or write to a friend.
#pragma once

struct PlayerCardInfo {
    int64_t playerId = 0;
    std::string playerName, unionName, PersonalWords;
    int64_t faceImage = 0, RoleLV = 0;
};
void gui0107Init(const PlayerCardInfo& player);
