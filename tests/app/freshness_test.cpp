// Tests the check for screens that are out of date (app/freshness.h): it must notice one.
#include "app/freshness.h"

#include "tests/game_test.h"

namespace {

struct PurseView : View {
    explicit PurseView(bool watches) : View("QVTips04", "purse") {
        for (const char* button : {"QVTips0401", "QVTips0402"}) on(button, &View::close);
        if (watches) watch(GetBasicInfo());
    }
    void refresh() override { child<Label>("medals")->set(basic().Cup); }
    static BasicRecord& basic() { return GetBasicInfo().unit; }
};

TEST_F(GameTest, AScreenThatIsOutOfDateRaisesAnError) {
    enterGame();
    for (const bool watches : {true, false}) {
        openView<PurseView>(watches);
        pass(3);
        EXPECT_EQ(game.takeErrors(), std::vector<std::string>{});
        PurseView::basic().Cup += 5;
        GetBasicInfo().UpdateToFile();
        pass(3);
        const auto errors = game.takeErrors();
        ASSERT_EQ(errors.size(), watches ? 0 : 1);
        if (!watches) EXPECT_EQ(errors[0], "QVTips04.xml is out of date: it showed 5 in place of 10");
    }
}

}  // namespace
