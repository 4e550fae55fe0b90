#include "dialogs/rules.h"

#include "runtime/texts.h"
#include "ui/view.h"

namespace {
constexpr double BETWEEN_RULES = 6;
constexpr double LOWEST = 110, HIGHEST = 320;  // lowest and greatest height of the text area; a longer text scrolls

class RulesView : public View {
public:
    explicit RulesView(const std::vector<std::string>& lines) : View("SMGui01.25", "RuleTip") {
        play("Timeline2");
        if (!lines.empty()) child<Label>("heading")->set(lines.front());  // the first line is the name of the feature

        // The rules are placed one below the other, beginning at the upper edge.
        auto view = child<ScrollView>("view");
        auto rules = view->content()->add(make<Node>());
        double height = BETWEEN_RULES;
        for (size_t i = 1; i < lines.size(); ++i) {
            auto rule = rules->add(at(loadLayout("SMGui01.25", "rule"), {0, -height}, {0, 0}))->child<Label>("text");
            rule->set(lines[i]);
            height += rule->size.h + BETWEEN_RULES;
        }
        const double more = std::clamp(height, LOWEST, HIGHEST) - view->size.h;
        stretchWindow(*child("body"), view->position.y, more);
        view->size.h += more;
        view->setContentSize({view->size.w, std::max(height, view->size.h)});
        rules->position.y = view->content()->size.h;
    }
};
}  // namespace

void ShowRuleTip(int number) { openView<RulesView>(textLines("rules", number)); }
