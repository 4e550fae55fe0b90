// The story of the match-3 mode: the opening cut-scenes, the picture book of the splash, and the talks on the map.
#pragma once

class Node;

namespace puzzle {

// ---- cut_scenes.cpp. Each shows the next scene, or after the last one leads on.

void CGAnimation();        // … into the first level
void ReviewCGAnimation();  // … back to the map
void ResetCGAnimation();
std::string GetNetTipWords();

// ---- splash.cpp

void playSplashAnimation(Node& parent, std::function<void()> callback);

// ---- dialogues.cpp

struct DialogueLine {
    std::string icon, speaker;  // the portrait, and his name
    std::string Timeline;       // his mood
    std::string Dialogue;
};
using DialogueList = std::map<int64_t, std::vector<DialogueLine>>;  // by way point
const DialogueList& Dialogue_List1();                               // when it is first reached
const DialogueList& Dialogue_List2();                               // when the ship has arrived there

// `completion` runs once the dialogue has closed, or at once where there is none.
void playDialogue(int64_t wayPoint, bool firstList, std::function<void()> completion = {});

}  // namespace puzzle
