// The story as a picture book of ten pages. They are the templates of PuzzleSplash.xml.
#include "engine/action.h"
#include "engine/audio.h"
#include "puzzle/tutorial/story.h"
#include "runtime/user_default.h"
#include "ui/scene.h"
#include "ui/view.h"

namespace puzzle {

namespace {

struct SplashPage {
    const char* layout;
    const char* music;
    double musicDelay;
    bool loops;
    bool automatic;  // the page turns without a tap
    bool turns;      // the page disappears behind an animation of a turning page; otherwise it disappears at once
    double buttonDelay = 0;  // seconds until the button appears; 0 if it comes when the page has opened
};
// clang-format off
constexpr std::array<SplashPage, 10> SPLASH_PAGES{{
    {"Gui31",    "VRLN_Start01.mp3", .1,  true,  false, true},
    {"Gui32",    "VRLN_Start02.mp3", .1,  true,  false, true, 3},
    {"Gui33",    "VRLN_Start03.mp3", 2.5, false, false, true},
    {"Gui34",    "VRLN_Start04.mp3", 0,   false, true,  false},
    {"Gui35",    nullptr,            0,   false, true,  false},
    {"Gui35.02", nullptr,            0,   false, true,  false},
    {"Gui35.01", nullptr,            0,   false, false, true},
    {"Gui36",    "VRLN_Start05.mp3", .1,  false, false, true},
    {"Gui37",    "VRLN_Start06.mp3", .2,  false, false, true},
    {"Gui38",    "VRLN_Start07.mp3", .8,  false, true,  true},
}};
// clang-format on

class Splash : public View {
public:
    explicit Splash(std::function<void()> callback) : View("PuzzleSplash"), callback(std::move(callback)) {
        on("next", &Splash::turnPage);
    }

private:
    static constexpr int Z_FIRST_PAGE = 15, Z_TURN = 20;

    void opened() override {
        if (GetIsEffectOn()) setEffectVolume(.5);
        showPage();
    }
    void closed() override { restoreVolume(); }
    static void restoreVolume() { setEffectVolume(GetIsEffectOn() ? 1 : 0); }

    // Shows a page of the picture book. Each page lies beneath the one before, and appears when that one is removed.
    void showPage() {
        const SplashPage& rule = SPLASH_PAGES[index];
        page = add(loadLayout(file, rule.layout), Z_FIRST_PAGE - int(index));
        page->play("open");
        const double opening = page->seconds("open");
        if (rule.automatic) after(opening, [this] { turnPage(); });
        else
            after(rule.buttonDelay > 0 ? rule.buttonDelay : opening, [this] {
                button = page->add(at(loadLayout(file, "Gui31.02"), {258, 32}));
            });
        if (!rule.music) return;
        latestWithMusic = &rule;
        after(rule.musicDelay, [this] {
            // Forgets which music is playing, so that the next scene starts its own music again.
            g_CurrMusicFileName.clear();
            if (GetIsMusicOn()) playMusic(latestWithMusic->music, latestWithMusic->loops);
        });
    }

    void turnPage() {
        if (button) button->remove();
        double seconds = 0;
        if (SPLASH_PAGES[index].turns) {
            if (page->has("close")) page->play("close");
            const auto turn = add(loadLayout(file, "Gui31.03"), Z_TURN);
            seconds = turn->seconds("Default Timeline");
            turn->run(sequence({delay(seconds), removeSelf()}));
            page->run(sequence({delay(seconds / 2), removeSelf()}));
        } else {
            page->remove();
        }
        if (++index < SPLASH_PAGES.size()) return showPage();
        restoreVolume();
        after(seconds, [this] { remove(); });
        if (callback) callback();
    }

    const std::function<void()> callback;
    size_t index = 0;
    Ref<Layout> page, button;
    const SplashPage* latestWithMusic = nullptr;
};

}  // namespace

void playSplashAnimation(Node& parent, std::function<void()> callback) {
    parent.add(make<Splash>(std::move(callback)), WINDOWS);
}

}  // namespace puzzle
