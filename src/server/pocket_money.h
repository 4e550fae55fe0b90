// The server's side of pocket money. This is play money with which players buy products in the shop.
#pragma once

#include "server/player.h"
#include "shop/pocket_money.h"

inline int64_t& pocketMoney(ServerPlayer& player) {
    if (!player.event(COOL_POCKET_MONEY)) player.event(COOL_POCKET_MONEY, COOLDOWN_INFI).Flag = {POCKET_MONEY_AT_FIRST};
    return player.event(COOL_POCKET_MONEY)->value();
}

// Takes pocket money from a player. Returns false, and takes nothing, if the player has too little.
inline bool takePocketMoney(ServerPlayer& player, int64_t fen) {
    int64_t& money = pocketMoney(player);
    if (fen < 0 || money < fen) return false;
    money -= fen;
    return true;
}
