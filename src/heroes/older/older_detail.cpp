#include "heroes/older/older_detail.h"

#include "dialogs/get_way.h"
#include "dialogs/stat_lists.h"
#include "heroes/hero_detail_parts.h"
#include "heroes/hero_looks.h"
#include "heroes/older/destiny.h"
#include "heroes/older/development.h"
#include "heroes/older/fragment_tip.h"
#include "heroes/older/hero_list.h"
#include "heroes/older/hero_soul.h"
#include "heroes/older/raise_looks.h"
#include "heroes/readiness.h"
#include "heroes/stat_sum.h"
#include "home/town/buildings.h"
#include "items/equipment/item_mgr.h"
#include "items/older/forge.h"
#include "items/package_mgr.h"
#include "modes/campaign/campaign_keys.h"
#include "net/channels.h"
#include "profile/basic_info.h"
#include "profile/feature_gates.h"
#include "quests/older/lessons.h"
#include "runtime/declared.h"
#include "runtime/openers.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

constexpr int64_t STRENGTHEN_STAGE = 1004, LEVELS_STAGE = 1012;

enum OlderDetailTab { EQUIPMENT = 1, SKILLS, ATTRIBUTES };
// The tab that the screen opens with: `EQUIPMENT` or `SKILLS`, whichever was shown last.
Declared<OlderDetailTab> equipOrSkill{EQUIPMENT};

// Returns the picture of a hero's position. The front row has one for attackers and one for defenders.
const char* positionIcon(const CardRow& hero) {
    if (hero.PosType == 2) return "QVUI06_15.png";
    if (hero.PosType == 3) return "QVUI06_16.png";
    return hero.CardType == 1 ? "QVUI06_14.png" : "QVUI06_13.png";
}

class OlderDetailView : public HeroPage {
public:
    explicit OlderDetailView(const OlderHero& hero)
        : HeroPage("QVGui06", "win06Table.gamelayer", hero.uuid), shown(hero) {
        on("QVMenu06_01", &View::close);
        on("QVMenu06_02", [this] { *equipOrSkill = EQUIPMENT, inPanel = false, refresh(); });
        on("QVMenu06_03", [this] { *equipOrSkill = SKILLS, inPanel = false, refresh(); });
        on("QVMenu06_04", &OlderDetailView::strengthen);
        on("QVMenu06_05", [this] { inPanel = true, clearRows("panel"), refresh(); });
        on("QVMenu06_07", [this] { shown.replace(); });
        on("QVMenu06_08", [this] { shown.withdraw(); });
        on("QVMenu06_09", &OlderDetailView::starUp);
        on("QVMenu06_10", [this] { leaf(-1); });
        on("QVMenu06_11", [this] { leaf(1); });
        on("QVMenu06_12", [this] {
            if (record()) gui0603Init(uuid);
        });
        on("QVMenu06_13", [this] { inPanel = false, refresh(); });
        on("QVMenu06_14", &OlderDetailView::openSkills);
        on("GotoEquipLvUp", &OlderDetailView::openForge);
        on("QVMenu06_20", [this] {
            // The catalogue also shows heroes that the player has, perhaps with more stars.
            const CardRecord* own = record() ? record() : GetCardMgr().getUnit(GetCardUUIDWithDataId(card().ID));
            showCardChipsTip(own ? own->DataID : card().ID, own);
        });
        on("QVMenu06_21", [this] { close(), openHeroSoul(uuid); });
        on("showOff", [this] {
            for (auto& node : child("figure")->children())
                if (auto figure = std::dynamic_pointer_cast<Figure>(node)) showOff(*figure, card());
        });
        watch(GetCardMgr());
        watch(GetItemMgr());
        watch(GetPackageMgr());
        fill(StrengthenRefreshCallback, &View::refresh);
    }

    void refresh() override {
        fillMain();
        showFigure();
        child("main")->visible = !inPanel;
        child("panel")->visible = inPanel;
        child("ways")->visible = child("tabs")->visible = !shown.catalogue;
        child("find")->visible = shown.catalogue;
        child("dungeon")->visible = bool(shown.replace);
        const bool leafs = !listed.empty() && !shown.catalogue && !shown.replace;
        for (const char* arrow : {"previous", "following"}) child(arrow)->visible = leafs;
        for (const char* button : {"starUp", "refine"}) child<Button>(button)->enabled = record();
        if (inPanel) fillPanel();
    }

    void follow(int64_t before, int64_t now) {
        if (uuid != before || shown.catalogue || shown.replace) return;
        uuid = now;
        refresh();
    }

private:
    // Returns the hero's record. A hero of the catalogue is shown with the initial values.
    CardRecord progress() {
        if (const CardRecord* hero = record()) return *hero;
        CardRecord fresh{.DataID = shown.dataId, .Level = 1, .Quality = 1};
        fresh.SkillLv.fill(1);
        return fresh;
    }
    const CardRow& card() { return *Repository.Card[progress().DataID]; }

    // ---- The main part of the hero's page

    void fillDestiny() {
        const auto values = record() ? record()->ChartValue : [this] {
            std::array<int64_t, 6> own{};
            std::copy(card().ChartValue.begin(), card().ChartValue.end(), own.begin());
            return own;
        }();
        const int kind = std::max(getCardChartByTab(values), 1);
        child<Sprite>("chart")->show(GetCardChartFlag(kind));
        child<Sprite>("chartName")->show(GetCardChartNameFlag(kind));
        for (size_t i = 0; i < values.size(); ++i) {
            auto bar = child<Progress>("chart" + std::to_string(i + 1));
            bar->part = std::clamp(double(values[i]) / 100, 0., 1.);
            bar->child<Label>("text")->set(std::to_string(values[i]));
        }
    }

    void fillFateNames() {
        constexpr Colour COMPLETE{253, 127, 255, 255}, OPEN{148, 192, 218, 255};
        for (int slot = 1; slot <= 6; ++slot) {
            auto label = child<Label>("fate" + std::to_string(slot));
            auto fate = Repository.Fate[card().FateID[size_t(slot - 1)]];
            label->set(fate->Name);
            label->colour = GetCardMgr().GetFatePossession(uuid, slot, card().ID).satisfied ? COMPLETE : OPEN;
        }
    }

    void fillEquipment() {
        const CardRecord hero = progress();
        for (int n = 1; n <= OLDER_SLOTS; ++n) {
            auto slot = child<Button>("slot" + std::to_string(n));
            const ItemRecord& piece = olderPiece(hero.ItemID[size_t(n - 1)]);
            showOlderPiece(*slot->child<Plate>("icon"), piece);
            slot->child<Label>("words")->set(Repository.Item[firstOlderPiece(n)]->Name);
            slot->child("rises")->visible = getItemIsCanLvUp(piece.UUID);
            slot->child("ready")->visible = getItemIsCanQualityUp(piece.UUID) || getItemIsCanStarUp(piece.UUID) ||
                                            getItemIsCanSuitLvUp(piece.UUID, hero.Level, hero.UUID);
            showQualityPips(*slot->child("pips"), piece.Quality + 1);
            slot->handler = "GotoEquipLvUp";
        }
    }

    void fillSkillSlots() {
        const CardRecord hero = progress();
        for (size_t i = 0; i < 6; ++i) {
            auto slot = child<Button>("slot" + std::to_string(i + 1));
            const bool open = int(i) < card().Star;
            auto skill = Repository.Skill[card().SkillID[i]];
            slot->child("rises")->visible = slot->child("ready")->visible = false;
            slot->child<Plate>("icon")->setLevel("");
            slot->child<Plate>("icon")->setStars(0);
            slot->child<Plate>("icon")->show(open && skill ? skill->Icon : "glyph:padlock");
            slot->child<Label>("words")->set(open ? "Lv." + std::to_string(hero.SkillLv[i])
                                                  : std::to_string(i + 1) + "星解锁");
            showQualityPips(*slot->child("pips"), 1);
            slot->handler = "QVMenu06_14";
        }
    }

    void fillStarProgress() {
        const bool top = getCardStar(card().ID) >= 6;
        const StarUpReady next = UpStarSatisfied(card().ID + 100000);
        auto bar = child<Progress>("starProgress");
        bar->part = top ? 1 : next.needed ? std::min(double(next.held) / double(next.needed), 1.) : 0;
        bar->child<Label>("text")->set(top ? "满星" : std::to_string(next.held) + "/" + std::to_string(next.needed));
    }

    void fillMain() {
        const CardRecord hero = progress();
        const StatValues sum = GetCardMgr().GetCardStatus(uuid, card().ID);
        auto name = child<Label>("name");
        name->set(nameWithQuality(hero.DataID, hero.Quality));
        name->colour = GetCardNameColorFlag(int(hero.Quality));
        child<Stars>("stars")->count = card().Star;
        child<Label>("level")->set("Lv." + std::to_string(hero.Level));
        child<Sprite>("country")->show(GetCardCountryWithFlag(card().Country));
        child<Sprite>("job")->show(GetCardJobFlag(card().CardType));
        child<Sprite>("tier")->show("QVCommon13_0" + std::to_string(GetCardShowQuality(int(hero.Quality)).tier) +
                                    ".png");
        child<Sprite>("position")->show(positionIcon(card()));
        child<Label>("jobName")->set(GetCardPosType(card().PosType) + std::string(" · ") +
                                     CardJobNameIamgeFlag(card().CardType));
        child<Label>("aptitude")->set("资质:" + card().Color);
        child<Label>("strength")->set(GetCardMgr().GetCardFightStrenth(uuid, card().ID));
        child<Label>("attack")->set(int64_t(withPct(sum.Attack, sum.AttackPct)));
        child<Label>("defence")->set(int64_t(withPct(sum.Defence, sum.DefencePct)));
        child<Label>("hp")->set(int64_t(withPct(sum.MaxHP, sum.MaxHPPct)));
        auto soul = child<Button>("soul");
        soul->visible = !shown.replace;
        HideNodeWithChannel(CHANNEL_ANDROID_AUDIT, soul);
        soul->enabled = hero.Level >= OpenLv_Soul && record();
        soul->setText(hero.Soul ? "武魂" + std::to_string(std::min<int64_t>(hero.Soul / 9 + 1, 5)) + "阶" : "武魂");
        fillDestiny();
        fillFateNames();
        fillStarProgress();
        selectTab("tab", inPanel ? int(ATTRIBUTES) : *equipOrSkill);
        if (*equipOrSkill == EQUIPMENT) fillEquipment();
        else fillSkillSlots();
    }

    // Shows the hero's figure, which plays all its animations in turn. It is drawn a little smaller, so that raised
    // arms stay below the ribbon.
    void showFigure() {
        auto place = child("figure");
        if (place->tag == card().ID) return;
        place->tag = card().ID;
        place->removeChildren();
        auto figure = place->add(GetCardSprite(card().ID, 1.0));
        figure->play("Standby", true);
        figure->every(3, [figure = figure.get(), size = figure->scale, turn = 0]() mutable {
            constexpr std::array WAYS{"Celebrate", "Standby", "Walk", "Standby"};
            constexpr double CHEERING = .86;
            const int way = turn++ % int(WAYS.size());
            figure->scale = size * (way == 0 ? CHEERING : 1);
            figure->play(WAYS[size_t(way)], true);
        });
    }

    // ---- The panel with detailed attributes, fates and skills

    double fillNumbers(Node& part) {
        const StatValues sum = GetCardMgr().GetCardStatus(uuid, card().ID);
        auto line = [](const char* name, const std::string& value) {
            return "[sky]" + std::string(name) + "：[/]" + value;
        };
        const std::vector<std::string> lines{
            line("战力", std::to_string(GetCardMgr().GetCardFightStrenth(uuid, card().ID))),
            line("等级", std::to_string(progress().Level)),
            line("资质", card().Color),
            line("攻击", std::to_string(int64_t(withPct(sum.Attack, sum.AttackPct)))),
            line("防御", std::to_string(int64_t(withPct(sum.Defence, sum.DefencePct)))),
            line("生命", std::to_string(int64_t(withPct(sum.MaxHP, sum.MaxHPPct)))),
            line("暴击率", percentText(sum.CriticalRdm)),
            line("抗暴击率", percentText(sum.DeCriticalRdm)),
            line("格挡率", percentText(sum.ResistRdm)),
            line("破击几率", percentText(sum.DeResistRdm)),
            line("格挡效果", percentText(sum.Resist)),
            line("伤害率", percentText(sum.Damage)),
            line("免伤率", percentText(sum.DeDamage)),
            line("暴击伤害", percentText(sum.Critical)),
        };
        for (size_t i = 0; i < lines.size(); ++i) part.child<Label>("stat" + std::to_string(i + 1))->set(lines[i]);
        return part.size.h;
    }

    double fillFates(Node& part) {
        constexpr double TITLE = 24;
        return setPartHeight(part, stackTexts(part, fateTexts(uuid, card()), TITLE) + 3);
    }

    // Lists a hero's six skills with their texts. Skills that need more stars are shown at level 1.
    double fillSkillTexts(Node& part) {
        constexpr std::array KINDS{"普通攻击", "主动技能", "几率触发", "被动属性"};
        const CardRecord hero = progress();
        auto best = Repository.Card[card().ID + (6 - card().Star) * 100000];
        std::vector<std::string> texts;
        for (int slot = 0; slot < 6; ++slot) {
            const bool open = slot < card().Star;
            const int first = (open ? card() : *best).SkillID[size_t(slot)];
            auto skill =
                first ? Repository.Skill[first + (open ? std::max<int64_t>(hero.SkillLv[size_t(slot)], 1) - 1 : 0)]
                      : Row<SkillRow>();
            if (!skill) continue;
            const std::string n = std::to_string(texts.size() + 1);
            part.child<Plate>("icon" + n)->show(skill->Icon);
            part.child("icon" + n)->grey = !open;
            texts.push_back((open ? "[#ffce24]" : "[ash]") + skill->Name + "[/] [sky]" +
                            KINDS[size_t(std::clamp(skill->SkillType, 0, 3))] +
                            (open ? "" : "（" + std::to_string(slot + 1) + "星解锁）") + "[/]\n" + skill->Note);
        }
        constexpr double TITLE = 24, BESIDE_ICON = 40;
        const double height = stackTexts(part, texts, TITLE) + 3;
        for (size_t row = 1; row <= 6; ++row) {
            auto text = part.child("row" + std::to_string(row)), icon = part.child("icon" + std::to_string(row));
            text->position.x = BESIDE_ICON;
            icon->position.y = text->position.y;
            icon->visible = row <= texts.size();
        }
        return setPartHeight(part, height);
    }

    // Fills a part of the panel: attributes, fates or skills. Returns the part's height.
    double fillPart(Node& part, int row) {
        return row == 1 ? fillNumbers(part) : row == 2 ? fillFates(part) : fillSkillTexts(part);
    }

    void fillPanel() {
        static constexpr std::array PARTS{"numbers", "fates", "skills"};
        std::array<double, PARTS.size()> heights;
        for (size_t i = 0; i < PARTS.size(); ++i)
            heights[i] = fillPart(*loadLayout("QVGui06.04", PARTS[i]), int(i) + 1);
        auto table = child<TableView>("panel");
        table->count = [] { return int(PARTS.size()); };
        table->rowSize = [heights](int row) { return Size{308, heights[size_t(row - 1)]}; };
        table->row = [](int row, const NodePtr& old) -> NodePtr {
            if (old && old->name == PARTS[size_t(row - 1)]) return old;
            auto part = loadLayout("QVGui06.04", PARTS[size_t(row - 1)]);
            part->name = PARTS[size_t(row - 1)];
            return part;
        };
        table->fill = [this](Node& part, int row) { fillPart(part, row); };
        table->reload();
    }

    // ---- What taps on the page's buttons do

    void leaf(int by) {
        std::erase_if(listed, [](int64_t id) { return !GetCardMgr().getUnit(id); });
        const auto place = std::ranges::find(listed, uuid) - listed.begin() + by;
        if (place < 0 || place >= std::ssize(listed)) return;
        uuid = listed[size_t(place)];
        clearRows("panel");
        refresh();
    }

    void strengthen() {
        const int64_t stage = normalFrontier(), hero = uuid;
        if (stage < STRENGTHEN_STAGE) return showTip("通关征战第一章第三关后开启武将强化");
        RunRookieAtferMn();
        const DevelopmentTab tab = lessonIsAt(LESSON_STAR_UP)                              ? DEVELOP_STARS
                                   : lessonIsAt(LESSON_SKILL_UP)                           ? DEVELOP_SKILLS
                                   : lessonIsAt(LESSON_QUALITY_UP) || stage < LEVELS_STAGE ? DEVELOP_QUALITY
                                                                                           : DEVELOP_LEVELS;
        openDevelopment(tab, hero, whileOpen(&View::close));
    }

    void openForge(int slot) {
        RunRookieAtferMn();
        if (shown.catalogue) return;
        GotoEquipLvUp(slot, uuid);
        if (whyBuildingIsShut(Building_ZBQG).empty()) close();
    }

    void openSkills(int slot) {
        if (slot <= card().Star && !shown.catalogue) openDevelopment(DEVELOP_SKILLS, uuid, whileOpen(&View::close));
    }

    void starUp() {
        if (!record()) return;
        const StarUpReady next = UpStarSatisfied(card().ID + 100000);
        if (!next.material) showTip("星级已满");
        else if (next.ready) openDevelopment(DEVELOP_STARS, uuid);
        else ShowGetWay(next.material, next.needed);
    }

    const OlderHero shown;
    // The heroes that the arrows lead to. The list may close before this page does: a page above has a menu that leads
    // to the bag, which closes the list.
    std::vector<int64_t> listed = listedHeroes();
    bool inPanel = shown.catalogue;  // true while the detailed attributes are shown
};

}  // namespace

void win06_init(const OlderHero& hero) {
    const CardRecord* owned = GetCardMgr().getUnit(hero.uuid);
    if (Repository.Card[owned ? owned->DataID : hero.dataId]) openView<OlderDetailView>(hero);
}

void closeOlderDetail() { closeView<OlderDetailView>(); }

void followInDetail(int64_t before, int64_t now) {
    if (auto page = findView<OlderDetailView>()) page->follow(before, now);
}

void loadOlderDetail() {
    // Opens a hero's page. The arguments are the mode, the hero's id or data id, three values that lists use, and
    // whether the hero is shown as in the catalogue.
    bindOpener("win06_init", [](const Words& values) {
        constexpr int64_t FIRST_DATA_ID = 50000000;
        const int64_t id = wordNumber(values, 2, 1001);
        const std::string view = word(values, 6);
        win06_init({.uuid = id < FIRST_DATA_ID ? id : 0,
                    .dataId = id < FIRST_DATA_ID ? 0 : id,
                    .catalogue = !view.empty() || id >= FIRST_DATA_ID});
    });
}
