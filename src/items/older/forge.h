// The town's forge: four screens under one bar of tabs, each about one piece of one hero.
#pragma once

#include "heroes/card_record.h"
#include "heroes/older/hero_strip.h"
#include "items/older/older_pieces.h"
#include "ui/view.h"

enum ForgeTab { FORGE_ENHANCE = 1, FORGE_STARS, FORGE_WASH, FORGE_NAMING };

// What the four share: the strip of heroes, the hero among his six plates, the tabs, and the head of the chosen piece.
class ForgeView : public View {
public:
    void refresh() override;

protected:
    // `screen` is the number in the names of its layout and handlers, "09".
    ForgeView(ForgeTab tab, const std::string& screen, int slot);

    const CardRecord& hero() const;
    int job() const { return Repository.Card[hero().DataID]->CardType; }
    const ItemRecord& piece() const { return olderPiece(hero().ItemID[size_t(slot - 1)]); }

    virtual void showPanel() = 0;
    virtual bool hasPoint(int64_t) const { return false; }  // on the plate of that piece
    virtual bool serves() const { return true; }            // else choosing this piece leads to the first tab
    virtual void chosen() {}                                // another piece is shown

    void chooseTab(ForgeTab wanted);
    // The base attributes, beside those that the piece will have; alone where that is none.
    void showAttributes(const std::optional<ItemRecord>& next);
    // The materials, and the gold coins on the button of that name. Without a price there is no further step, and the
    // layout's words `full` say so in its place.
    void showPrice(const std::optional<ForgePrice>& price, const std::string& button);
    void showMoney(int64_t money, const std::string& button);
    // False, with a way to what is missing, unless the player can pay.
    static bool canPay(const ForgePrice& price);
    // Fills the slot of a request that raises the shown piece: a flash with these words and the gains, or the refusal.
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
    std::vector<ForgePrice::Material> propInfo;  // what the material cells show
};

// False, with a toast, while the forge is shut. Else it closes an open one, and makes that hero the chosen one, or the
// first of the list.
bool enterForge(int64_t hero);

// Slots count from 1; 0 is the first.
void gui10Init(int slot, int64_t hero);  // stars
void gui12Init(int slot, int64_t hero);  // washing
void gui14Init(int slot, int64_t hero);  // naming
// The screen on which that piece of his can gain something.
void GotoEquipLvUp(int slot, int64_t hero);

// One of a hero's pieces at a time, with the names of all six.
void gui11Init(int64_t hero, int slot);
// The twelve suit steps with their bonuses.
void gui1403Init(int64_t hero);

struct ForgeVisit {
    bool isCanGoToCard = true;  // all four screens show the way to the hero's own development
};
inline Declared<ForgeVisit> gui09Data;
