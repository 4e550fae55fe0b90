// The town's forge: four screens with a common row of tabs. Each is about one piece of a hero's equipment.
#pragma once

#include "heroes/older/hero_page.h"
#include "heroes/older/hero_strip.h"
#include "items/older/older_pieces.h"

enum ForgeTab { FORGE_ENHANCE = 1, FORGE_STARS, FORGE_WASH, FORGE_NAMING };

// The parts that all four screens have: the strip of heroes, the selected hero with six pieces, the tabs, and the
// selected piece.
class ForgeView : public HeroPage {
public:
    void refresh() override;

protected:
    // `screen` is the number in the names of the screen's layout and handlers, such as "09".
    ForgeView(ForgeTab tab, const std::string& screen, int slot);

    int job() const { return Repository.Card[hero().DataID]->CardType; }
    const ItemRecord& piece() const { return olderPiece(hero().ItemID[size_t(slot - 1)]); }

    virtual void showPanel() = 0;
    virtual bool hasPoint(int64_t) const { return false; }  // true if the piece's button gets a red point
    // False if this tab can't be used for the piece; the first tab then opens.
    virtual bool serves() const { return true; }
    virtual void chosen() {}  // called when another piece was selected

    void chooseTab(ForgeTab wanted);
    // Shows the piece's base attributes, and beside them those that it will have, if `next` is given.
    void showAttributes(const std::optional<ItemRecord>& next);
    // Shows the price of an improvement: the materials, and the gold coins on a button. Without a price the piece can't
    // be improved any further, and the layout's text `full` is shown instead.
    void showPrice(const std::optional<ForgePrice>& price, const std::string& button);
    void showMoney(int64_t money, const std::string& button);
    // Returns whether the player can pay. If not, shows where to get what is missing.
    static bool canPay(const ForgePrice& price);
    // Waits for the answer to a request that improves the piece. Then shows `success` with the gains, or the text of a
    // refusal.
    void await(Slot<int64_t, Value>& answer, const std::string& success, std::map<int64_t, const char*> refusals,
               std::function<void()> then = {});

    int slot;

private:
    void choose(int64_t hero, int slot);
    void showHero();
    void showTabs();
    void celebrate(const std::string& words, const ItemRecord& before);

    ForgeTab tab;
    std::shared_ptr<CardTableView> strip;
    std::vector<ForgePrice::Material> propInfo;  // the materials that the forge's cells show
};

// Opens the forge with a hero selected, or with the first hero of the list. Returns false and shows a toast if the
// forge is closed.
bool enterForge(int64_t hero);

// Open a tab of the forge. Slots count from 1; 0 means the first.
void gui10Init(int slot, int64_t hero);  // the tab that raises a piece's stars
void gui12Init(int slot, int64_t hero);  // the tab that rolls new extra attributes
void gui14Init(int slot, int64_t hero);  // the tab that raises a piece's suit level
// Opens the tab on which the piece can be improved.
void GotoEquipLvUp(int slot, int64_t hero);

// Opens the window with the details of a hero's pieces, one at a time.
void gui11Init(int64_t hero, int slot);
// Opens the window with the twelve suit steps, which are bonuses for wearing three or six pieces of the same suit
// level.
void gui1403Init(int64_t hero);

struct ForgeVisit {
    bool isCanGoToCard = true;  // whether the screens show the button that leads to the hero's own screen
};
inline Declared<ForgeVisit> gui09Data;
