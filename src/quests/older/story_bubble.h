// The dialogues of the town's lessons. Friends and enemies speak in turn, and their words are typed out. The lines are
// in assets/data/texts/story.txt.
#pragma once

struct StoryOptions {
    int firstLine = 1, lastLine = 0;  // the lines to show; a last line of 0 means the end of the dialogue
    double seconds = 0;               // seconds after which the next line follows by itself; taps are then ignored
    bool force = false;  // also show the dialogue to players of the main screen's guide, who otherwise don't see it
};

// Shows a dialogue. It replaces a running one, whose `done` is then never called. `done` is called after the last line,
// or at once if the dialogue has no lines.
void ShowDialogTips(int64_t dialogue, std::function<void()> done, StoryOptions options = {});
void closeStoryBubble();  // closes the dialogue without calling `done`
bool storyIsTold();
