// The town's mail screen.
#pragma once

void gui48Init();
