// The windows for drawing a new piece of equipment, and for improving, putting on and taking off a piece.
#include "puzzle/early/piece_panels.h"

#include "engine/audio.h"
#include "items/equipment/equipment_levels.h"
#include "items/equipment/item_record.h"
#include "net/connection.h"
#include "puzzle/early/early_views.h"
#include "puzzle/windows/parts.h"
#include "runtime/text.h"
#include "ui/toast.h"

namespace puzzle {
namespace {

const ItemRow& heldPiece(int64_t UId) {
    const ItemRecord* piece = myBelongings().piece(UId);
    return *Repository.Item[piece ? piece->DataID : 0];
}

const std::string& explained(int stats) { return Repository.Stats[stats]->Explain; }

void showPieceStats(Node& node, const ItemRow& piece) {
    node.child<Label>("baseStats")->set(explained(piece.BaseStatsID));
    node.child<Label>("stats")->set(explained(piece.StatsID));
}

void showPieceLevel(Node& node, const ItemRow& piece) {
    node.child<Label>("level")->set(levelText(piece.Level));
    node.child<Progress>("bar")->part = double(piece.Level) / ItemMaxLevel;
}

// ---- Drawing a new piece of equipment

// Shows the piece of equipment that the player has drawn: a box shakes and bursts, and then the result opens over it.
class DrawResultView : public View {
public:
    explicit DrawResultView(const Value& answer) : View("Gui10.4", "pnlItemGet") {
        on("XCmenuhomepageSelector10_12", &View::close);
        const ItemRow& piece = heldPiece(integer(field(answer, "UId")));
        const int64_t result = integer(field(answer, "result"));
        showPiece(*this, piece);
        child<Label>("title")->set(result == DRAWN_NEW      ? "获得新装备"
                                   : result == DRAWN_RAISED ? "装备升级"
                                                            : "获得金币");
        child("values")->visible = result != DRAWN_COINS;
        child("raised")->visible = result == DRAWN_RAISED;
        child("coins")->visible = result == DRAWN_COINS;
        child<Label>("money")->set(inCoins(integer(field(answer, "Money"))));
        showPieceStats(*this, piece);
        showPieceLevel(*this, piece);
        if (result != DRAWN_RAISED) return;
        const ItemRow& lower = *Repository.Item[piece.ID - 1];
        child<Label>("baseStats")->set(explained(lower.BaseStatsID) + " → " + getNumPart(explained(piece.BaseStatsID)));
        child<Label>("stats")->set(explained(lower.StatsID) + " → " + getNumPart(explained(piece.StatsID)));
    }

private:
    void opened() override {
        playEffect("ZP_box.mp3");
        play("shake", [this] {
            playEffect("star_up");
            play("open");
        });
    }
};

class DrawQuestion : public PayQuestion {
public:
    DrawQuestion(DrawKind kind, std::function<void(bool)> changed) : PayQuestion("Gui10.3", "pnlDraw") {
        on("XCmenuhomepageSelector10_10", [this, kind] {
            if (maySend()) sendItemGetRequest(kind);
        });
        on("XCmenuhomepageSelector10_11", &View::close);
        fill(itemGetCallback, [this, changed](const Value& answer) {
            const bool isNew = integer(field(answer, "result")) == DRAWN_NEW;
            if (isNew) newItemUIds->insert(integer(field(answer, "UId")));
            changed(isNew);
            close();
            openView<DrawResultView>(answer);
        });
        child<Label>("question")
            ->set(kind == DRAW_BOX ? "您确定要免费抽取装备吗？"
                  : kind == DRAW_MONEY ? "您确定要消耗" + std::to_string(ItemRandomCost.Money) + "金币抽取装备吗？"
                                       : "您确定要消耗" + std::to_string(ItemRandomCost.Gold) + "蓝钻抽取装备吗？");
    }
};

// ---- The details of one piece of equipment

class PieceLevelQuestion : public PayQuestion {
public:
    explicit PieceLevelQuestion(int64_t UId) : PayQuestion("Gui10.9", "pnlLvUpConfirm") {
        const Price price = levelUpPrice(heldPiece(UId));
        on("XCmenuhomepageSelector10_25", [=, this] {
            if (affords(price) && maySend()) sendItemLevelUpRequest(UId);
        });
        on("XCmenuhomepageSelector10_26", &View::close);
        child<Label>("question")->set("您确定要升级" + heldPiece(UId).Name + "吗？");
        child<Label>("price")->set(priceText(price));
    }
};

// Shows the strength that the player gains by putting on a piece of equipment, or loses by taking it off. The window
// closes by itself, and takes no touches.
class EquipResultView : public View {
public:
    EquipResultView(const ItemRow& piece, bool worn) : View("Gui10.8"), worn(worn) {
        showPieceStats(*this, piece);
        if (worn) return;
        for (const char* name : {"baseStats", "stats"}) {
            std::string words = child<Label>(name)->text;
            std::ranges::replace(words, '+', '-');
            child<Label>(name)->set(words);
            child<Label>(name)->colour = ::colourOf("rose");
        }
    }

private:
    void opened() override {
        playEffect("equip");
        play(worn ? "Timeline1" : "Timeline2", [this] { close(); });
    }

    const bool worn;
};

class PieceDetailView : public View {
public:
    PieceDetailView(int64_t UId, std::function<void()> changed) : View("Gui10.2", "pnlItemLvUp"), UId(UId) {
        on("XCmenuhomepageSelector10_04", [UId] { openView<PieceLevelQuestion>(UId); });
        on("XCmenuhomepageSelector10_05", [this] { equip(true); });
        on("XCmenuhomepageSelector10_06", &View::close);
        on("XCmenuhomepageSelector10_07", [this] { equip(false); });
        on("XCmenuhomepageSelector10_30", [] { showTip("功能暂未开放"); });
        fill(levelUpItemCallback, [this, changed] {
            changed();
            closeView<PieceLevelQuestion>();
            refresh();
            child("levelUpMark")->visible = true;
            showLevelUp(*this, *child<Progress>("bar"));
        });
        fill(equipItemCallback, [this, UId, changed] {
            changed();
            close();
            openView<EquipResultView>(heldPiece(UId), isWorn());
        });
    }

    void refresh() override {
        const ItemRow& piece = heldPiece(UId);
        showPiece(*this, piece);
        showPieceStats(*this, piece);
        showPieceLevel(*this, piece);
        child<Label>("note")->set(piece.Note);
        child<Label>("exclusive")
            ->set(piece.ExclusiveCard
                      ? Repository.Card[piece.ExclusiveCard]->Name + "专属：" + explained(piece.ExclusiveStatsID)
                      : "");
        child("levelUp")->child<Label>("price")->set(priceText(levelUpPrice(piece)));
        child<Button>("levelUp")->enabled = piece.Level < ItemMaxLevel;
        child("worn")->visible = child("takeOff")->visible = isWorn();
        child("equip")->visible = !isWorn();
    }

private:
    bool isWorn() const { return myBelongings().value(placeWorn(heldPiece(UId))) == UId; }

    void equip(bool on) {
        if (CheckNetConnected(true)) sendEquipItemRequest(on, UId);
    }

    const int64_t UId;
};

}  // namespace

void showPiece(Node& node, const ItemRow& piece) {
    constexpr std::array GRADES{"C", "B", "A", "S", "SS"};
    node.child<Plate>("icon")->show(piece.Icon);
    node.child<Label>("grade")->set(GRADES[size_t(std::clamp(piece.Quality, 1, 5) - 1)]);
    node.child<Label>("name")->set(piece.Name);
}

void openPieceDetail(int64_t UId, std::function<void()> changed) { openView<PieceDetailView>(UId, changed); }

void askToDraw(DrawKind kind, std::function<void(bool)> changed) {
    const Belongings his = myBelongings();
    if (kind == DRAW_BOX && his.value(Box) < costBox) return showTip("宝箱不足！");
    if (kind == DRAW_MONEY && !affords({false, ItemRandomCost.Money})) return;
    // If the player has only one piece of equipment, the question opens even without enough diamonds. The server still
    // takes the price.
    if (kind == DRAW_GOLD && his.pieces.size() != 1 && !affords({true, ItemRandomCost.Gold})) return;
    openView<DrawQuestion>(kind, changed);
}

}  // namespace puzzle
