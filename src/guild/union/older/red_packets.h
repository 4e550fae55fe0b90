// A union's three kinds of red packets. The leader hands them out, and each member can open one of each kind per day.
#pragma once

void showRedPackets();
