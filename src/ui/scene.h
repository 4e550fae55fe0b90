// Scenes: one at a time, each built from its layout, with its music.
#pragma once

#include "engine/node.h"

// Live scenes, loading screens and dialog layers by name.
extern std::map<std::string, Ref<Node>> SceneTable;
extern std::string g_CurrMusicFileName;  // "" until something plays

// Replaces the running scene. `built` gets the new one before it is shown. A name without a layout changes nothing.
void switchScene(const std::string& name, const std::function<void(Node& scene)>& built = {});
// The same for a scene that is a view: `showScene("homeScene", make<TownView>())`.
void showScene(const std::string& name, const NodePtr& view, const std::function<void(Node& scene)>& built = {});

void startMusic(const std::string& scene);  // the scene's own, unless that plays already

// Where the running loading screen leads to: what is said meanwhile can only be read there.
inline Ref<Node> sceneToCome;

inline bool InRotationScene = false;  // the country-war map is shown, which is turned by -90 degrees
