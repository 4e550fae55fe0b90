// The union's six dice. Each player has five draws per day. The reward depends on how many dice show a three; those
// keep their face when the others are rolled again.
#pragma once

void showLuckyDice();
