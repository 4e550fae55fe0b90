// Four heroes who walk along the town's street. Two of them stop and talk whenever they meet.
#pragma once

#include "engine/node.h"

class Figure;

class Walkers : public Node {
public:
    Walkers();

private:
    void createCardMoveAm();
    void sendPairOff();
    void talk();
    void showBubbleTips(const Node& speaker, const char* text, double seconds);

    std::array<std::shared_ptr<Figure>, 4> heroSpTable;
    // True from the moment when the two talking heroes meet until the first of them has reached the end of the way.
    bool isExistBubble_Card1_Card2 = false;
};
