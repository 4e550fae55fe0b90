#include "server/strength.h"

#include "runtime/repository.h"

int64_t heroStrength(const CardRecord& card) {
    auto row = Repository.Card[card.DataID];
    StatValues sum = *Repository.Stats[row->AttackID];
    if (row->StarID != row->AttackID) sum += *Repository.Stats[row->StarID];
    double rates = sum.CriticalRdm + sum.Critical + sum.DeCriticalRdm + sum.ResistRdm + sum.Resist + sum.DeResistRdm +
                   sum.Damage + sum.DeDamage;
    return int64_t(sum.MaxHP / 3000 + sum.Attack / 500 + (sum.Defence + sum.MagicDefence) / 1200 +
                   double(card.SkillLv[0]) * 20 + rates / 5);
}
