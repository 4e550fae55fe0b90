// A union's three kinds of red packets: the leader hands them out, and each member opens one of each a day.
#pragma once

void showRedPackets();
