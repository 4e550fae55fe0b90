// Dialogues over the map: an introduction to the rescue missions, and three stories about a caged pet.
#include "engine/action.h"
#include "puzzle/level_run.h"
#include "puzzle/map/map_view.h"
#include "puzzle/map/popups.h"
#include "puzzle/windows/windows.h"

namespace puzzle {
namespace {

struct GuidePage {
    int speaker;  // the speaker's side: 1 left, 2 right
    const char* words;
    double reading = .3;  // seconds before a tap turns this page
};

void giveMapBack() {
    if (const auto map = findView<MapView>()) map->gui27OnintLastCallBack();
}

class MapGuideView : public View {
public:
    // A dialogue over the map. Its last page stays open if `ended` is empty.
    MapGuideView(std::vector<GuidePage> pages, Then ended)
        : View("Gui27.51", "mapGuide", false), pages(std::move(pages)), ended(std::move(ended)) {
        on("nextPage", &MapGuideView::nextPage);
        on("XCmenuhomepageSelector27_147", [this] { close(), giveMapBack(), PuzzleGui20Init(); });
    }

    void liftRescueButton(Vec2 inScene) {
        child("dim")->visible = child("lifted")->visible = true;
        child("lifted")->position = toLocal(inScene);
    }

private:
    void opened() override { showPage(); }

    void showPage() {
        const GuidePage& now = pages[page];
        child<Label>("words")->set(now.words);
        for (int speaker : {1, 2})
            child("speaker" + std::to_string(speaker))->run(scaleTo(.15, speaker == now.speaker ? 1.1 : .75));
        child("goOn")->visible = false;
        if (page + 1 < pages.size() || ended) after(now.reading, [this] { child("goOn")->visible = true; });
    }

    void nextPage() {
        if (!child("goOn")->visible) return;
        if (++page < pages.size()) return showPage();
        close();
        ended();
    }

    const std::vector<GuidePage> pages;
    const Then ended;
    size_t page = 0;
};

void tellStory(int64_t wayPoint, std::vector<GuidePage> pages, const Then& afterwards = giveMapBack) {
    const auto map = findView<MapView>();
    if (!map) return;
    openView<MapGuideView>(std::move(pages), [sign = Ref<Node>(map->showGuideSign(wayPoint)), afterwards] {
        if (sign) sign->run(jumpBy(.6, {}, 12, 2));
        afterwards();
    });
}

}  // namespace

NodePtr MapView::showGuideSign(int64_t wayPoint) {
    moveship(wayPoint - 2, true);
    return marks->add(at(loadLayout("Gui27", "sign"), placeBeside(wayPoint, -48)));
}

void showRescueGuider() {
    const auto map = findView<MapView>();
    if (!map) return;
    openView<MapGuideView>(std::vector<GuidePage>{{1, "不好啦！有七只萌宠被困在前面的关卡里了！"},
                                                  {2, "每天救出一只，就有大笔蓝钻和道具作为谢礼。"},
                                                  {1, "点击“救援”，看看今天要救谁吧！"}},
                           Then())
        ->liftRescueButton(map->middleOf("rescues"));
}

void showPlay3To4Guider() {
    tellStory(1005,
              {{1, "听，前面有谁在哭？", 1},
               {2, "是我们的伙伴！沙尘暴一来，小恶魔就把它关进了笼子。", 1.5},
               {1, "每闯过一关，我们就离它更近一步。", 1.5},
               {2, "别耽搁了，向第4关出发！", 1}},
              [] { popUpGateWayView(std::min<int64_t>(1004, GetMaxMap())); });
}

void showPlay40Guider() {
    tellStory(1045, {{2, "穿过时光隧道，这里就是木星的地界了。"},
                     {1, "小恶魔跑得真快，又把伙伴关在了路边。"},
                     {2, "每十关点亮一枚星标，四枚就能合成木星钥匙。"},
                     {1, "等着我们，马上就来救你！"}});
}

void showPlay80Guider() {
    tellStory(1085, {{1, "水星到了，好大的雾啊。"},
                     {2, "雾里还有一只笼子！这里的小恶魔更狡猾了。"},
                     {1, "星星不够时，就回头把老关卡打到三星吧。"},
                     {2, "集齐水星钥匙，继续前进！"}});
}

}  // namespace puzzle
