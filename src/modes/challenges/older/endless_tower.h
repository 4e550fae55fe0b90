// The town's endless tower.
#pragma once

void gui46Init();
