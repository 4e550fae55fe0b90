// The forge's second tab, which raises a piece's stars.
#include "heroes/card_mgr.h"
#include "items/older/enhance_screen.h"
#include "items/older/forge.h"
#include "ui/toast.h"

namespace {

class PieceStarView : public ForgeView {
public:
    explicit PieceStarView(int slot) : ForgeView(FORGE_STARS, "10", slot) {
        on("QVMenu10_01", &PieceStarView::raise);
        on("QVMenu10_02", [this] { chooseTab(FORGE_WASH); });
    }

private:
    bool hasPoint(int64_t worn) const override { return getItemIsCanStarUp(worn); }

    void showPanel() override {
        constexpr std::array HINTS{"三星以上装备激活新属性、洗练新功能", "四星激活新的附加属性", "五星激活新的附加属性",
                                   "通过洗练可获得更高属性加成"};
        const bool atTop = starOfPiece(piece()) >= ItemMaxStar;
        ItemRecord next = piece();
        if (!atTop) ++next.DataID;
        showAttributes(atTop ? std::nullopt : std::optional(next));
        child("next")->visible = !atTop;
        child<Stars>("nextStars")->count = starOfPiece(next);
        child<Label>("advice")->set(HINTS[size_t(getExtraAttributeNum(piece()))]);
        child("toWash")->visible = getExtraAttributeNum(piece()) > 0;
        showPrice(atTop ? std::nullopt : std::optional(getItemStarUpMaterrialAndMoney(piece())), "starUp");
        child("starReady")->visible = getItemIsCanStarUp(piece().UUID);
    }

    void raise() {
        if (!canPay(getItemStarUpMaterrialAndMoney(piece()))) return;
        await(handleStarUp, "升星成功", {{FORGE_TOP_STAR, "装备已经是最高星级"}});
        StarUp(piece().UUID);
    }
};

}  // namespace

void gui10Init(int slot, int64_t hero) {
    if (!enterForge(hero)) return;
    const CardRecord* pupil = untaughtPupil();
    if (!pupil) return void(openView<PieceStarView>(slot));
    gui09Init(1, pupil->UUID);
    showTip("请先为" + Repository.Card[pupil->DataID]->Name + "的武器升品");
}
