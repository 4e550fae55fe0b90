// Four heroes who stroll along the street of the town. Two of them stop for a talk whenever they meet.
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
    bool isExistBubble_Card1_Card2 = false;  // from their meeting until the first has reached the end of his beat
};
