// Advancement in twelve steps: with soul stones, or with diamonds and resting copies of heroes.
#include "dialogs/get_way.h"
#include "engine/action.h"
#include "engine/effects.h"
#include "engine/handlers.h"
#include "heroes/hero_detail_parts.h"
#include "heroes/hero_looks.h"
#include "heroes/readiness.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "profile/red_points.h"
#include "runtime/coin.h"
#include "ui/toast.h"
#include "ui/two_button_tip.h"

namespace {

constexpr int64_t LAST_STEP = 12, USUAL_PRICE = 100;

Row<AdvancedRow> stepRow(int64_t step) {
    return Repository.Advanced[1000000 + heroNumber(heroDetail.hero.data()->ID) * 1000 + step];
}
int64_t stepsTaken() {
    const CardRecord* hero = heroDetail.hero.unit();
    return hero ? hero->Advanced : 0;
}
int64_t diamonds(const AdvancedRow& row) { return row.Expend > 0 ? row.Expend : USUAL_PRICE; }

// ---- The view

std::string bonusOf(int64_t step) {
    const StatsRow& gain = *Repository.Stats[stepRow(step)->StatsID];
    std::string text;
    for (auto& [words, value] : {std::pair("增加武将攻击力  ", gain.Attack),
                                 {"增加武将物理防御  ", gain.Defence},
                                 {"增加武将魔法防御  ", gain.MagicDefence},
                                 {"增加武将生命力  ", gain.MaxHP}})
        text += std::string("\n") + words + "[#ffce24]" + coin::create(int64_t(value)).getcoinstring() + "[/]";
    return text;
}

void fillCopies(const AdvancedRow& row) {
    for (size_t i = 0; i < 6; ++i) {
        auto copy = heroDetail.layer->child<Button>("copy" + std::to_string(i + 1));
        const int64_t hero = i < row.CopyID.size() ? row.CopyID[i] : 0;
        copy->visible = hero != 0;
        if (!copy->visible) continue;
        const int64_t needed = row.CopyNumber[i];
        copy->child<Plate>("face")->show(GetCardAvatar(hero), Repository.Card[hero]->Star);
        copy->child<Label>("count")->set(std::to_string(GetCardMgr().GetCardNumWithID(hero)) + "/" +
                                         std::to_string(needed));
        copy->onTap = [=] { ShowGetWay(hero, needed); };
    }
}

void fillPrices(const AdvancedRow& row) {
    Layout& layer = *heroDetail.layer;
    const int64_t held = row.GoodsID ? heldGoods(row.GoodsID) : 0;
    layer.child("advancing")->visible = heroDetail.marches() && stepsTaken() < LAST_STEP;
    showPriced(*layer.child<Button>("withStones"),
               "[pic:Items_520013.jpg] " + std::to_string(held) + "/" + std::to_string(row.Number6));
    showPriced(*layer.child<Button>("withDiamonds"), "[pic:SMCommon03_01.png] " + std::to_string(diamonds(row)));
    layer.child<Button>("moreStones")->onTap = [id = row.GoodsID, needed = row.Number6] { ShowGetWay(id, needed); };
}

// ---- Raising

// The first steps wait for the hero's star.
bool waitsForStar() {
    if (starAllowsAdvance(getCardStar(heroDetail.hero.data()->ID), stepsTaken())) return false;
    showTip("请先升级武将星级");
    return true;
}

void advanced() {
    if (!heroDetail.layer) return;
    heroDetail.layer->child<Button>("withDiamonds")->enabled = true;
    refreshDetailHeader();
    refreshDetailPoints();
    if (heroDetail.tab == DETAIL_ADVANCEMENT) fillAdvancement();
    heroRaised();
}

void advanceWithStones() {
    if (waitsForStar()) return;
    auto row = stepRow(stepsTaken() + 1);
    if (!row || row->GoodsID == 0 || row->Number6 == 0) return showTip("data错误");
    if (heldGoods(row->GoodsID) < row->Number6) return showTip("武魂石不足");
    HandleAdvanceCallback = [](const Value&) { advanced(); };
    GetCardMgr().HandleAdvance(heroDetail.hero.uuid, 1);
}

int64_t restingCopies(int64_t hero) {
    return std::ranges::count_if(GetCardMgr().units, [=](auto& entry) {
        const CardRecord& other = entry.second;
        return CheckIsCard(other.DataID) && other.UUID != heroDetail.hero.uuid && other.isWork == 1 &&
               heroNumber(other.DataID) == heroNumber(hero);
    });
}

// The copies fly from their places in the view to the hero, who shines when they arrive.
void fly(const std::vector<size_t>& places) {
    constexpr std::array<std::array<Vec2, 2>, 6> WAYS{{{{{10, 276}, {-5, 350}}},
                                                       {{{70, 276}, {10, 350}}},
                                                       {{{155, 306}, {45, 380}}},
                                                       {{{200, 326}, {90, 390}}},
                                                       {{{260, 346}, {160, 400}}},
                                                       {{{320, 366}, {250, 410}}}}};
    constexpr double START = 1. / 6;
    auto inside = heroDetail.layer->child("inside");
    const Vec2 hero = heroDetail.layer->child("effect")->position;
    double seconds = 0;
    for (size_t place : places) {
        auto light = inside->add(loadLayout("TXGUI07"));
        light->position =
            inside->toLocal(heroDetail.layer->child("copy" + std::to_string(place + 1))->boundsInScene().centre());
        light->play("Timeline1");
        seconds = light->seconds("Timeline1");
        light->run(
            sequence({delay(START), bezierTo(seconds - START, WAYS[place][0], WAYS[place][1], hero), removeSelf()}));
    }
    heroDetail.layer->after(seconds, [] {
        auto shine = heroDetail.layer->child("advanceEffect");
        shine->visible = true;
        heroDetail.layer->child<Particles>("advanceSparks")->restart();
        shine->after(1, [shine = shine.get()] { shine->visible = false; });
        advanced();
    });
}

void advanceWithDiamonds() {
    if (waitsForStar()) return;
    auto row = stepRow(stepsTaken() + 1);
    if (GetBasicInfo().unit.Gold < diamonds(*row)) return showTip("钻石不足");
    if (!row || heldGoods(row->GoodsID) < row->Number6) return showTip("武魂石不足");
    std::vector<size_t> places;
    std::string list;
    for (size_t i = 0; i < row->CopyID.size(); ++i) {
        if (row->CopyID[i] == 0) continue;
        if (restingCopies(row->CopyID[i]) < row->CopyNumber[i]) return showTip("进阶材料不足");
        places.push_back(i);
        list += (list.empty() ? "" : ",") + std::to_string(row->CopyNumber[i]) + "张" +
                Repository.Card[row->CopyID[i]]->Name;
    }
    auto send = [places] {
        HandleAdvanceCallback = [places](const Value&) {
            if (!heroDetail.layer || places.empty() || heroDetail.tab != DETAIL_ADVANCEMENT) return advanced();
            heroDetail.layer->child<Button>("withDiamonds")->enabled = false;
            fly(places);
        };
        GetCardMgr().HandleAdvance(heroDetail.hero.uuid, 2);
    };
    if (places.empty()) send();
    else showTip02("你确定要消耗" + list + "进阶吗？", send);
}

}  // namespace

void fillAdvancement() {
    const int64_t taken = stepsTaken();
    auto next = stepRow(taken + 1);
    heroDetail.layer->child<Label>("copies")->set(next ? "进阶所需武将" : "已达最高进阶");
    fillCopies(*next);
    fillPrices(*next);
    auto block = [](const char* name, const char* title, int64_t step) {
        heroDetail.layer->child<Label>(name)->set("[#ffce24]" + (title + std::to_string(step)) + "）[/]" +
                                                  bonusOf(step));
    };
    block("bonus1", "当前属性加成（进阶+", taken);
    block("bonus2", "下阶属性加成（进阶+", taken + 1);
    heroDetail.layer->child("bonus2")->visible = taken < LAST_STEP;
}

void loadHeroAdvancement() {
    bindHandler("SMGui0303_12", [](Node&) { advanceWithStones(); });
    bindHandler("SMGui0303_13", [](Node&) { advanceWithDiamonds(); });
}
