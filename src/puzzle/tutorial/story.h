// The story of the match-3 mode: the opening cut-scenes, the picture book of the splash, and the talks on the map.
#pragma once

class Node;

namespace puzzle {

// ---- cut_scenes.cpp. Both functions show the next scene of the story

void CGAnimation();        // for new players: the last scene leads into the first level
void ReviewCGAnimation();  // for players who watch the story again: the last scene leads back to the map
void ResetCGAnimation();
std::string GetNetTipWords();

// ---- The picture book (splash.cpp)

void playSplashAnimation(Node& parent, std::function<void()> callback);

// ---- The dialogues on the map (dialogues.cpp)

struct DialogueLine {
    std::string icon, speaker;  // the speaker's portrait and name
    std::string Timeline;       // the speaker's mood
    std::string Dialogue;
};
using DialogueList = std::map<int64_t, std::vector<DialogueLine>>;  // the lines of each level's dialogue
const DialogueList& Dialogue_List1();                               // the dialogues for levels that have just opened
const DialogueList& Dialogue_List2();  // the dialogues for levels at which the ship has arrived

// `completion` is called when the dialogue has closed, or at once if the level has none.
void playDialogue(int64_t wayPoint, bool firstList, std::function<void()> completion = {});

}  // namespace puzzle
