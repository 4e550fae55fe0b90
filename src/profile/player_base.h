// The player's name and portrait.
#pragma once

#include "engine/sprite.h"
#include "net/unit.h"
#include "profile/player_base_record.h"
#include "runtime/slot.h"

// Called after a change of name or portrait. The screens fill these while they are open.
inline Slot<Value> SetPlayerNameCallBack, SetFaceImageCallBack;

class playerBase : public NetSingleUnit<playerBase, PlayerBaseRecord> {
public:
    int64_t GetPlayerId() const;
    const std::string& GetPlayerName() const { return unit.playerName; }
    void SetPlayerName(const std::string& name) { unit.playerName = name; }
    int64_t GetFaceImage() const { return unit.faceImage; }
    void SetFaceImage(int64_t face) { unit.faceImage = face; }

    void sendSetPlayerName(const std::string& name, std::optional<int64_t> face = {}) const;
    void sendSetFaceImage(int64_t face) const;
    // Sends a new player's name and portrait. `repeatFirstName` sends them again if the server hasn't answered them.
    void sendFirstName(const std::string& name, int64_t face) const;
    void repeatFirstName() const;

    void SetPlayerNameCallBack(int64_t error, const Value& extra);
    void SetFaceImageCallBack(int64_t error, const Value& extra);
};

inline playerBase& GetPlayerBase() { return playerBase::current(); }
inline int64_t GetRegistTime() { return GetPlayerBase().unit.registTime; }

// Returns the picture of a system portrait, such as "Player_001.jpg". 0 returns the first one.
std::string getSysytemAvatarSpriteFrameWithIndex(int64_t face);
// Shows a player's portrait from the chat service, or else the system portrait `face`. By default it shows the player's
// own portrait.
void SetAvatar(Sprite& sprite, int64_t playerId = 0, std::optional<int64_t> face = {});

void loadPlayerBase();
