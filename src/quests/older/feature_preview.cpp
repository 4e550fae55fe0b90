#include "quests/older/feature_preview.h"

#include "engine/label.h"
#include "engine/sprite.h"
#include "home/town/buildings.h"
#include "profile/basic_info.h"
#include "ui/view.h"

namespace {

int featuresReached() {
    return int(std::ranges::count_if(OpenNewModuleInfo, [](auto& feature) { return feature.level <= GetRoleLV(); }));
}

class FeaturePreviewView : public View {
public:
    explicit FeaturePreviewView(int firstRow)
        : View("QVGui37", "gui37Table.gamelayer"), cellIndex(firstRow ? firstRow : std::max(featuresReached(), 1)) {
        on("QVMenu37_01", &View::close);
    }

    void refresh() override {
        showRows("features", OpenNewModuleInfo.size(), fillFeature);
        auto list = child<TableView>("features");
        const double whole = list->content()->size.h, row = whole / double(OpenNewModuleInfo.size());
        list->scrollTo({0, std::clamp(row * (cellIndex - 1), 0., std::max(whole - list->size.h, 0.))});
    }

private:
    static void fillFeature(Node& node, int row) {
        const NewModule& feature = OpenNewModuleInfo[size_t(row - 1)];
        const bool isOpen = row <= featuresReached(), isNext = row == featuresReached() + 1;
        node.child<Panel>("ground")->style = isNext ? "row.selected" : "row";
        node.child<Sprite>("icon")->show(feature.Icon);
        node.child("icon")->grey = !isOpen && !isNext;
        node.child<Label>("name")->set(feature.Name);
        node.child<Label>("content")->set(feature.Content);
        node.child<Label>("level")->set(std::to_string(feature.level) + "级开启");
        node.child("open")->visible = isOpen;
        node.child("next")->visible = isNext;
    }

    const int cellIndex;
};

}  // namespace

void gui37Init(int firstRow) { openView<FeaturePreviewView>(firstRow); }
