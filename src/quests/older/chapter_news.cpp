#include "quests/older/chapter_news.h"

#include "engine/audio.h"
#include "engine/director.h"
#include "engine/label.h"
#include "engine/sprite.h"
#include "home/town/buildings.h"
#include "home/town/town_screen.h"
#include "modes/campaign/campaign_keys.h"
#include "modes/campaign/campaign_rules.h"
#include "quests/older/local_progress.h"
#include "runtime/openers.h"
#include "ui/confirm.h"
#include "ui/modal.h"
#include "ui/view.h"

namespace {

// ---- Announcements of new features

struct ModuleNews {
    const char *picture, *name, *text;
};
// clang-format off
constexpr std::array<ModuleNews, 12> MODULE_NEWS{{
    {"TXUI26_08", "成就",     "挑战自我，成就更强"},
    {"TXUI26_13", "商店",     "想要的材料都在商店里"},
    {"TXUI26_09", "地城",     "收集魔镜碎片，召唤魔化名将"},
    {"TXUI26_09", "地城",     "收集魔镜碎片，召唤魔化名将"},
    {"TXUI26_10", "竞技场",   "是时候和玩家PK了"},
    {"TXUI26_11", "扫荡",     "省时省力快速获得材料"},
    {"TXUI26_03", "每日任务", "每日任务，奖励丰厚"},
    {"TXUI26_12", "试炼",     "挑战副本获取丰厚奖励"},
    {"TXUI26_07", "龙魂",     "快速提升全体武将战力"},
    {"TXUI26_07", "好友",     "好友组团一起玩"},
    {"TXUI26_07", "远征",     "远征币产出主要场所"},
    {"TXUI26_07", "无尽之塔", "挑战极限，获取稀有资源"},
}};

// The number NN of the picture QVUI21_NN.png that marks a stage.
const std::map<int64_t, int> FEATURE_TAGS{
    {100104, 68}, {100106, 78}, {100201, 79}, {100203, 80}, {100204, 81}, {100207, 82}, {100209, 69}, {100301, 89},
    {100303, 83}, {100305, 90}, {100306, 84}, {100308, 74}, {100309, 85}, {100312, 91}, {100315, 86}, {100403, 88},
};
// clang-format on

class ModuleOpenView : public View {
public:
    ModuleOpenView(int module, std::function<void()> then) : View("QVGui21.37"), module(module), then(std::move(then)) {
        on("seen", &View::close);
        if (module < 1 || module > int(MODULE_NEWS.size())) return;
        const ModuleNews& news = MODULE_NEWS[size_t(module - 1)];
        child<Sprite>("picture")->show(news.picture + std::string(".png"));
        child<Label>("name")->set(news.name);
        child<Label>("text")->set(news.text);
    }

    void close() override {
        noteModuleOpen(module);
        remove();
        if (then) then();
    }

private:
    void opened() override { playEffect("level_up"); }

    const int module;
    const std::function<void()> then;
};

// ---- The buttons that explain the dungeons and the seal

class DungeonHintView : public View {
public:
    DungeonHintView() : View("QVGui21.40", "QVGui21.40") {
        on("leave", &View::close);
        on("toDungeons", [this] { close(), QVMenu0101_03(); });
    }

private:
    void opened() override { play(whyBuildingIsShut(Building_DXC).empty() ? "Timeline2" : "Timeline1"); }
};

}  // namespace

void ShowModuleOpenLayer(Node& map, std::function<void()> then, int module) {
    constexpr double APPEARS = .5, COVERED = 2;
    if (hasSeenModuleOpen(module)) {
        if (then) then();
        return;
    }
    coverFor(map, APPEARS + COVERED);
    map.after(APPEARS, [&map, then, module] { map.add(make<ModuleOpenView>(module, then), WINDOWS); });
}

void showFeatureTag(Node& stageCell, int64_t mission) {
    const auto tag = FEATURE_TAGS.find(mission);
    if (tag == FEATURE_TAGS.end() || !CheckIsNewRookie() || mission < frontierMission()) return;
    stageCell.add(loadLayout("QVGui21.34"))
        ->child<Sprite>("feature")
        ->show("QVUI21_" + std::to_string(tag->second) + ".png");
}

NodePtr makeChapterHints() {
    constexpr int64_t LAST_HINTED_CHAPTER = 4;
    auto hints = make<View>("QVGui21.39");
    hints->visible = chapterOfMission(frontierMission()) <= LAST_HINTED_CHAPTER;
    hints->child<Button>("dungeons")->enabled = chapterOfMission(frontierMission()) > 1;
    hints->on("dungeonHint", [] { openView<DungeonHintView>(); });
    hints->on("QVMenu2139_01", [] { ShowJustTip("龙魂玉玺在白起手中，他镇守着行军的第3400关！"); });
    return hints;
}

void loadChapterNews() {
    bindOpener("ShowModuleOpenLayer", [](const Words& values) {
        ShowModuleOpenLayer(*director().scene(), {}, int(wordNumber(values, 1, 1)));
    });
}
