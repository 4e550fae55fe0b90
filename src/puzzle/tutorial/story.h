// The story of the match-3 mode: the opening cut-scenes, the picture book of the splash, and the talks on the map.
#pragma once

class Node;

namespace puzzle {

// ---- cut_scenes.cpp. Both functions show the next scene of the story

void CGAnimation();        // the last scene leads into the first level
void ReviewCGAnimation();  // the last scene leads back to the map
void ResetCGAnimation();
std::string GetNetTipWords();

// ---- splash.cpp

void playSplashAnimation(Node& parent, std::function<void()> callback);

// ---- dialogues.cpp

struct DialogueLine {
    std::string icon, speaker;  // the speaker's portrait and name
    std::string Timeline;       // the speaker's mood
    std::string Dialogue;
};
using DialogueList = std::map<int64_t, std::vector<DialogueLine>>;  // by level
const DialogueList& Dialogue_List1();                               // for a level that has just opened
const DialogueList& Dialogue_List2();                               // for when the ship has arrived there

// `completion` is called when the dialogue has closed, or at once if the level has none.
void playDialogue(int64_t wayPoint, bool firstList, std::function<void()> completion = {});

}  // namespace puzzle
