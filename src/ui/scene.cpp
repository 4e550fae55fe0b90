#include "ui/scene.h"

#include "engine/audio.h"
#include "engine/director.h"
#include "engine/layout.h"
#include "host/log.h"
#include "runtime/screen_adapt.h"
#include "runtime/user_default.h"

std::map<std::string, Ref<Node>> SceneTable;
std::string g_CurrMusicFileName;

namespace {
// clang-format off
const std::map<std::string, const char*> SceneFiles{
    {"cardsScene",           "Gui09"    },
    {"check2Sence",          "Gui18"    },
    {"choiceScene",          "QVGui21"  },
    {"combatCountryWarScene", "SMGui100" },
    {"combatScene",          "SMGui01"  },
    {"countryWarScene",      "SMGui50"  },
    {"gateCheckScene",       "Gui28"    },
    {"gateScene",            "QVGui01"  },
    {"levelUpScene",         "Gui20"    },
    {"loadScene",            "Login_01" },
    {"specialScene",         "QVSpecial"},
    {"storeHouseScene",      "Gui16"    },
};
// clang-format on

// clang-format off
const std::map<std::string, const char*> MusicFiles{
    {"loadScene",            "BgmCity.mp3"    },
    {"homeScene",            "QV_BgmCity1.mp3"},
    {"gateScene",            "QV_BgmCity1.mp3"},
    {"fightScene",           "QV_BgmCity1.mp3"},
    {"choiceScene",          "QV_BgmCity1.mp3"},
    {"combatScene",          "QV_BgmCity1.mp3"},
    {"combatInsance",        "QV_Title1.mp3"  },
    {"combatCountryWarScene", "QV_Title1.mp3"  },
    {"countryWarScene",      "QV_Title1.mp3"  },
};
// clang-format on
}  // namespace

void startMusic(const std::string& scene) {
    auto music = MusicFiles.find(scene);
    if (music == MusicFiles.end() || music->second == g_CurrMusicFileName || !GetIsMusicOn()) return;
    g_CurrMusicFileName = music->second;
    playMusic(music->second);
}

void switchScene(const std::string& name, const std::function<void(Node&)>& built) {
    auto file = SceneFiles.find(name);
    if (file == SceneFiles.end()) return dlog("onEnterScene [%s] file not exist...", name.c_str());
    showScene(name, loadLayout(file->second), built);
}

void showScene(const std::string& name, const NodePtr& view, const std::function<void(Node&)>& built) {
    dlog("switchScene %s", name.c_str());
    auto scene = make<Node>();
    scene->name = name;
    scene->add(view);
    computeScreenAdapt();
    sceneNewReplaceAdpat(*scene);

    if (auto running = director().scene()) SceneTable.erase(running->name);
    SceneTable[name] = scene;
    startMusic(name);
    director().run(scene);
    if (built) built(*scene);
}
