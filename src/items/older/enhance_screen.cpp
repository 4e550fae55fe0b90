#include "items/older/enhance_screen.h"

#include "items/older/forge.h"
#include "quests/older/lessons.h"
#include "ui/confirm.h"
#include "ui/toast.h"

namespace {

class EnhanceView : public ForgeView {
public:
    explicit EnhanceView(int slot) : ForgeView(FORGE_ENHANCE, "09", slot) {
        on("QVMenu09_05", [this] { raiseLevel(false); });
        on("QVMenu09_06", [this] { RunRookieAtferMn(), raiseLevel(true); });
        on("QVMenu09_08", [this] { RunRookieAtferMn(), raiseQuality(); });
    }

    void close() override {
        ForgeView::close();
        RunRookieAtferMn();
    }

private:
    void leadOn() {
        constexpr double EFFECT_SECONDS = 1.4;
        after(EFFECT_SECONDS, [] { tellLesson(LessonEvent::PieceRaised); });
    }

    bool hasPoint(int64_t worn) const override { return getItemIsCanQualityUp(worn); }

    void showPanel() override {
        const bool atCap = needsQuality(piece()), topQuality = piece().Quality >= ItemMaxQualitily;
        const bool atTop = atCap && topQuality;
        ItemRecord next = piece();
        ++(atCap ? next.Quality : next.Level);
        showAttributes(atTop ? std::nullopt : std::optional(next));
        child("levels")->visible = !atCap;
        child("quality")->visible = atCap;
        showPrice(atTop   ? std::nullopt
                  : atCap ? std::optional(getItemQualityUpMaterrialAndMoney(piece()))
                          : ForgePrice(),
                  "qualityUp");
        showMoney(levelPrice(piece(), piece().Level + 1).money, "levelUp");
        showMoney(levelPrice(piece(), getItemCurrQualityMaxLv(piece())).money, "toCap");
        child("levelReady")->visible = getItemIsCanLvUp(piece().UUID);
        child("capReady")->visible = getItemIsCanLvUpToMax(piece().UUID);
        child("qualityReady")->visible = getItemIsCanQualityUp(piece().UUID);
        child<Progress>("progress")->part = double(piece().Level) / double(getItemCurrQualityMaxLv(piece()));
        child<Label>("advice")->set(atTop ? "这件装备已臻化境"
                                    : atCap
                                        ? "升品后等级上限提高到" + std::to_string(getItemCurrQualityMaxLv(next)) + "级"
                                        : "升到" + std::to_string(getItemCurrQualityMaxLv(piece())) +
                                              (topQuality ? "级后臻于化境" : "级后可以升品"));
    }

    void raiseLevel(bool toCap) {
        if (needsQuality(piece()) ||
            !canPay(levelPrice(piece(), toCap ? getItemCurrQualityMaxLv(piece()) : piece().Level + 1)))
            return;
        await(toCap ? handleLvUpToMax : handleLvUp, "升级成功", {{FORGE_TOP_LEVEL, "装备已经是最高等级"}},
              [this] { leadOn(); });
        (toCap ? LvUpToMax : LvUp)(piece().UUID);
    }

    void raiseQuality() {
        if (!needsQuality(piece())) return;
        if (!canPay(getItemQualityUpMaterrialAndMoney(piece()))) return;
        await(handleQualityUp, "升品成功", {{FORGE_TOP_QUALITY, "装备已经是最高品质"}}, [this] { leadOn(); });
        QualityUp(piece().UUID);
    }
};

}  // namespace

void gui09Init(int slot, int64_t hero, bool canGoToHero) {
    if (!enterForge(hero)) return;
    gui09Data->isCanGoToCard = canGoToHero;
    openView<EnhanceView>(slot);
}
