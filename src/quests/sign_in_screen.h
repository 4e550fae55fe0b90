// The sign-in: a reward for each day of the month.
#pragma once

void DailyCheckLayer_init();
