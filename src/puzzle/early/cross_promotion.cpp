// A poster that advertises another game, with a button that opens the game's page in the app store.
#include "engine/pictures.h"
#include "host/desktop.h"
#include "puzzle/early/early_screens.h"
#include "runtime/chance.h"
#include "ui/view.h"

namespace puzzle {
namespace {

int64_t weightOfGame(const Value& game) { return std::clamp<int64_t>(integer(field(game, "pro")), 0, 100); }

class PromotionView : public View {
public:
    PromotionView(const std::string& picture, const Value& app) : View("Login_17", "login17_Table.gameLayer") {
        on("Login_1701", [id = app.is_string() ? text(app) : app.dump()] { open_App_Store(id); });
        on("Login_1702", &View::close);
        child<Sprite>("poster")->show(picture);
    }
};

}  // namespace

const Value* advertisedGame(const Value& games, int64_t draw) {
    for (const Value& game : games)
        if ((draw -= weightOfGame(game)) <= 0) return &game;
    return nullptr;
}

void login17Init(Node& parent, const Value& games) {
    constexpr int ABOVE_ALL = 100;
    int64_t sum = 0;
    for (const Value& game : games) sum += weightOfGame(game);
    if (sum == 0) return;
    const Value& game = *advertisedGame(games, anyOf(1, std::min<int64_t>(sum, 100)));
    // The poster's picture is part of this game, or a file on the device.
    const std::string pic = text(field(game, "pic")), picture = pictureExists(pic) ? pic : "file:" + pic;
    if (pictureExists(picture)) parent.add(make<PromotionView>(picture, field(game, "app_id_ios")), ABOVE_ALL);
}

}  // namespace puzzle
