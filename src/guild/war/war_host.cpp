/*
 * Runs the battle for a city as a scene and leads back to the main screen. SMGui100_init creates
 * the host, whose constructor sets up the fight, and hands its loader to the loading screen;
 * furnish adds the views of the battle. The host then waits for the answer to the upload of the
 * result. An answer brings up the result layer, while a refusal returns to the main screen after a
 * short pause.
 */
#include "guild/war/war_host.h"

#include "battle/result_upload.h"
#include "battle/view/battle_loading.h"
#include "battle/view/battle_view.h"
#include "battle/view/hero_bar.h"
#include "dialogs/loading.h"
#include "guild/war/war_news.h"
#include "home/main_scene.h"
#include "ui/scene.h"
#include "ui/view.h"

namespace {

void leaveWarBattle() { gotoMainScene(MissionType_March); }

class CountryWarResultLayer : public View {
public:
    explicit CountryWarResultLayer(bool won) : View("SMGui50.20") {
        blockTouches();
        on("SMGui5020_01", leaveWarBattle);
        play(won ? "Timeline1" : "Timeline3");
    }
    // Closing the layer by itself would leave the player in the finished battle, so this takes the
    // same way out as the button.
    void close() override { leaveWarBattle(); }
};

class WarHost : public View {
public:
    explicit WarHost(int city) : View("SMGui100") {
        constexpr double READING_TIME = 1.5;  // seconds to read the message that says why the fight can't begin
        CombatData data;
        data.wayPoint = city;
        // The fight is created here, before loading begins, because the loader and furnish both
        // use it.
        world = singleFight(CombatTypeCountryWar, std::move(data));
        world->missionID = 100001;
        stackAs("SceneTable.combatCountryWarScene", false);
        child<Label>("title")->set(warCityName(city) + std::string("之战"));
        // The server's `finish` decides whether the layer shows a victory or a defeat.
        fill(countryWarUploadCallback,
             [this](const Value& answer) { add(make<CountryWarResultLayer>(flag(field(answer, "finish")))); });
        fill(UploadRefused, [this] { after(READING_TIME, leaveWarBattle); });
    }

    std::function<double()> loader() {
        return GameScene_init([this] { return world; }, [this] { furnish(); });
    }

private:
    void furnish() {
        constexpr double ZOOM = 0.86;  // the scale of the picture at which both armies fit on the screen
        // The area is divided by the zoom so that the scaled picture fills the whole view: size /
        // 0.86 * 0.86 = size.
        child("battle")->add(make<BattleView>(world, Rect{0, 0, size.w / ZOOM, size.h / ZOOM}, ZOOM));
        child("heroBar")->add(make<HeroBar>(world));
        for (auto [side, name] : {std::pair{CardGroupFriend, "ours"}, {CardGroupEnemy, "theirs"}}) {
            auto bar = child<Progress>(name);
            const auto& army = world->currentCards[size_t(side)];
            // `all` is the size of the army when the bar is made, while the standing cards are
            // counted in each frame. With 3 of 12 cards alive, the bar is at 0.25. The army is
            // held by reference and belongs to `world`.
            bar->onFrame = [&army, &bar = *bar, all = double(army.size())](double) {
                const auto standing = std::ranges::count_if(army, [](const Card* card) { return !card->isDead(); });
                bar.part = double(standing) / all;
                bar.child<Label>("text")->set(int64_t(standing));
            };
        }
    }

    std::shared_ptr<GameScene> world;
};

}  // namespace

void SMGui100_init(int city) {
    // The former fight has to end before the host's constructor creates the new one.
    GameScene_end();
    auto host = make<WarHost>(city);
    showScene("combatCountryWarScene", host,
              [&](Node& scene) { loadingScene_init(host->loader(), scene.shared_from_this(), CombatTypeCountryWar); });
}
