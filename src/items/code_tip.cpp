#include "items/code_tip.h"

#include "items/code_words.h"
#include "items/package_mgr.h"
#include "shop/redeem_code.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

class CodeTipView : public View {
public:
    explicit CodeTipView(int64_t goods)
        : View("SMGui01.28", "SMGui01.28"),
          goods(goods),
          word(CODE_WORDS[size_t(goods - FIRST_CODE_GOODS)]),
          condition(codeCondition(goods - FIRST_CODE_GOODS + 1)) {
        on("redeem", &CodeTipView::redeem);
    }

    void refresh() override {
        child<Label>("word")->set(word);
        child<Label>("condition")->set(condition ? condition->text : "无");
        child<Label>("condition")->colour = colourOf(meetsCodeCondition(goods) ? "jade" : "red");
    }

private:
    void redeem() {
        if (!meetsCodeCondition(goods)) return showTip(condition->text);
        close();
        SMGui0129Init(word);
    }

    const int64_t goods;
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
