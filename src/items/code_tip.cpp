#include "items/code_tip.h"

#include "heroes/card_mgr.h"
#include "items/code_words.h"
#include "modes/mode_rewards.h"
#include "profile/army_mgr.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "shop/redeem_code.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

class CodeTipView : public View {
public:
    explicit CodeTipView(int64_t goods)
        : View("SMGui01.28", "SMGui01.28"),
          word(CODE_WORDS[size_t(goods - FIRST_CODE_GOODS)]),
          condition(codeCondition(goods - FIRST_CODE_GOODS + 1)) {
        on("redeem", &CodeTipView::redeem);
    }

    void refresh() override {
        child<Label>("word")->set(word);
        child<Label>("condition")->set(condition ? condition->text : "无");
        child<Label>("condition")->colour = colourOf(isMet() ? "jade" : "red");
    }

private:
    bool isMet() const {
        const ArmyRecord* army = GetArmyMgr().getUnit(ArmyType_Normal);
        return !condition || condition->isMet(GetBasicInfo().unit, army ? army->fightStrenth : 0, GetEnsignLevel(),
                                              valueOfEvent(COOL_TOWER_BEST));
    }

    void redeem() {
        if (!isMet()) return showTip(condition->text);
        close();
        SMGui0129Init(word);
    }

    const std::string word;
    const CodeCondition* const condition;
};

}  // namespace

void ShowCodeTip(int64_t goods) {
    if (goods < FIRST_CODE_GOODS || goods >= FIRST_CODE_GOODS + int64_t(CODE_WORDS.size()))
        return showTip("密令数据有误，ID:" + std::to_string(goods));
    openView<CodeTipView>(goods);
}

void closeCodeTip() { closeView<CodeTipView>(); }
