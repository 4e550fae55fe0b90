// The dialogues of the older lessons: friends and enemies speak in turn, and their words are typed out. The lines stand
// in assets/data/texts/story.txt.
#pragma once

struct StoryOptions {
    int firstLine = 1, lastLine = 0;  // 0: to its end
    double seconds = 0;               // after which each line gives way by itself, and not to a tap
    bool force = false;               // also for a player of the live guide, who otherwise sees and gets nothing
};

// In place of the one that is being told, whose `done` is dropped. `done` is called after the last line; at once where
// there is none.
void ShowDialogTips(int64_t dialogue, std::function<void()> done, StoryOptions options = {});
void closeStoryBubble();  // without `done`
bool storyIsTold();
