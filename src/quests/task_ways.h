// Where a daily task or an achievement is done.
#pragma once

// Leads there from the main screen, as far as the gates on the way let the player pass.
using TaskWay = std::function<void()>;
TaskWay wayToTask(int64_t task);  // none for one that has no place
