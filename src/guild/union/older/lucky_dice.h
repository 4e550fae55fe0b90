// The union's six dice: five draws a day, paid by how many show a three. Those stay when the others are rolled again.
#pragma once

void showLuckyDice();
