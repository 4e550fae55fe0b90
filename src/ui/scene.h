// Scenes and their music. One scene runs at a time; each is built from a layout.
#pragma once

#include "engine/node.h"

// The scenes, loading screens and dialog layers that exist now, by name.
extern std::map<std::string, Ref<Node>> SceneTable;
extern std::string g_CurrMusicFileName;  // the file of the current music; "" until music plays

// Replaces the running scene by the one of that name. `built` receives the new scene before it is shown. Nothing
// happens if the name has no layout.
void switchScene(const std::string& name, const std::function<void(Node& scene)>& built = {});
// Replaces the running scene by a view: `showScene("homeScene", make<TownView>())`.
void showScene(const std::string& name, const NodePtr& view, const std::function<void(Node& scene)>& built = {});

void startMusic(const std::string& scene);  // starts the music of that scene, unless it plays already

// The scene that follows the running loading screen. Messages that arrive during loading are shown there.
inline Ref<Node> sceneToCome;

inline bool InRotationScene = false;  // true while the country war's map is shown, which is turned by -90 degrees
