#include "battle/rules/damage_trial.h"

#include "runtime/repository.h"

std::vector<Reward> damageTrialRewards(int64_t instanceID, double lost) {
    constexpr std::array TIERS{0.5, 0.3, 0.2};  // shares of the boss's health, each with a drop of its own
    std::vector<Reward> rewards;
    double remaining = lost;
    for (size_t tier = 0; tier < TIERS.size() && remaining > 0; remaining -= TIERS[tier++]) {
        const auto package =
            Repository.ItemPkg[Repository.Drop[Repository.Instance[instanceID]->DropID[tier]]->ItemPkgID];
        if (package->rows.empty()) break;
        // A tier pays its whole reward only after the boss has lost more health than the tier covers. The last tier
        // does so when the boss falls.
        const bool whole = remaining > TIERS[tier] || lost >= 1;
        const double share = whole ? 1 : std::floor(remaining / DAMAGE_TRIAL_STEP + 1e-9) * DAMAGE_TRIAL_STEP;
        rewards.push_back({package->rows[0].ItemID, int64_t(package->rows[0].MaxCount * share)});
    }
    return rewards;
}
