// The daily tasks and achievements, with their chests.
#pragma once

void QuestLayer_init();
