// The town's bag. It shows goods by kind, and how each is used or where it is needed.
#pragma once

void gui20Init();
