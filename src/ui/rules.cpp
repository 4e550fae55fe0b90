#include "ui/rules.h"

#include "engine/widgets.h"
#include "runtime/texts.h"
#include "ui/window_stack.h"

void ShowRuleTip(int number) {
    auto window = openWindow("SMGui01.25", "RuleTip");
    window->play("Timeline2");
    std::vector<std::string> lines = textLines("rules", number);
    if (!lines.empty()) {  // the first one is the feature's name
        window->child<Label>("heading")->set(lines.front());
        lines.erase(lines.begin());
    }
    std::string text;
    for (auto& line : lines) text += (text.empty() ? "" : "\n") + line;
    auto view = window->child<ScrollView>("view");
    auto words = window->child<Label>("text");
    words->set(text);
    const double height = std::max(words->measure().h + 8, view->size.h);
    view->setContentSize({view->size.w, height});
    words->position = {4, height - 4};
}
