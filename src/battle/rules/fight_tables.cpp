// Loads the skills and buffs of a fight from the data tables, together with the effects that they refer to.
#include "battle/rules/fight_tables.h"

#include "engine/figure.h"
#include "runtime/repository.h"

namespace {

double getHitMoment(const FigureData* effects, const std::string& animation) {
    auto event = effects && !animation.empty() ? effects->event(animation, "GetHit") : nullptr;
    return event ? event->at : -1;
}

}  // namespace

const SkillKind* FightTables::skill(int id) {
    auto [place, isNew] = skills.try_emplace(id);
    if (!isNew) return place->second.get();
    auto row = Repository.Skill[id];
    if (id == 0 || !row) return nullptr;

    auto kind = std::make_unique<SkillKind>();
    kind->row = &*row;
    kind->ID = id;
    kind->mode = SkillMode(row->SkillMode);
    for (int i = 0; i < 3; ++i) kind->buffs[i] = {row->BuffID[i], buff(row->BuffID[i]), row->BuffIDChance[i]};
    kind->oneselfBuff = buff(row->OneselfBuffID);
    kind->friendlyBuff = buff(row->FriendlyBuffID);
#define NAME(column) kind->column = NameId(row->column)
    NAME(SkillAction1), NAME(SkillAction2), NAME(SkillAction3), NAME(ReadyAction1), NAME(ReadyAction2);
    NAME(Model), NAME(ReleaseEffectA), NAME(ReleaseEffectB), NAME(ReleaseEffectC), NAME(ReleaseEffectC1);
    NAME(ReleaseEffectD), NAME(InitDropPoint2), NAME(DropPointB), NAME(GethitModel), NAME(GethitEffect1);
    NAME(GethitEffect2);
#undef NAME
    auto effects = figureData(row->Model);
    kind->getHitDelay = {getHitMoment(effects, row->ReleaseEffectB), getHitMoment(effects, row->DropPointB)};
    return (place->second = std::move(kind)).get();
}

const BuffKind* FightTables::buff(int id) {
    auto [place, isNew] = buffs.try_emplace(id);
    if (!isNew) return place->second.get();
    auto row = Repository.Buff[id];
    if (id == 0 || !row) return nullptr;

    auto kind = std::make_unique<BuffKind>();
    kind->row = &*row;
    kind->ID = id;
    kind->type = row->Type > 0 && row->Type < BUFF_TYPES ? BuffType(row->Type) : BuffTypeNone;
    kind->duration = row->Duration / 1000.;
    kind->hitsAbsorbed = std::atoi(row->StringValue1.c_str());
    if (auto stats = Repository.Stats[row->StatsID]) kind->stats = &*stats;
    kind->looks = {BuffLook{NameId(row->Model), NameId(row->Action1), NameId(row->Action2)},
                   BuffLook{NameId(row->Model2), NameId(row->Action3), NameId(row->Action4)},
                   BuffLook{NameId(row->Model3), NameId(row->Action5), NameId(row->Action6)}};
    kind->transName = NameId(row->StringValue1);
    kind->transBackEffect = NameId(row->StringValue2);
    kind->triggerModel = NameId(row->TriggerModel);
    kind->triggerAction = NameId(row->TriggerAction);
    kind->playsGethit = row->CardAction == "Gethit";
    return (place->second = std::move(kind)).get();
}

const Body* FightTables::body(NameId model) {
    auto& body = bodies[model.index()];
    if (!body) {
        auto data = figureData(model.text());
        body = std::make_unique<Body>(data || !model ? data : figureData("Card107"));
    }
    return body.get();
}
