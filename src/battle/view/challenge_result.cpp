#include "battle/view/challenge_result.h"

#include "battle/view/fight_result.h"
#include "battle/view/way_home.h"
#include "modes/challenges/challenge_hub.h"

namespace {

class ChallengeResultView : public FightResult {
public:
    ChallengeResultView(bool won, MissionType mode, const DamageByHero& dealt, const Value& rewards)
        : FightResult("SMGui15", "SMGui15", true), mode(mode) {
        constexpr double BANNER_LANDS = 0.6;
        on("SMGui15_01", &View::close);
        child("lost")->visible = !won;
        if (won) dealRewards(mergedRewards(rewards), BANNER_LANDS);
        if (won && mode == MissionType_PVP) showScore(SMGui15Table->otherData);

        auto section = child("damage");
        auto heroes = section->add(make<HeroDamage>(mode, 288, 50));
        heroes->show(dealt);
        section->size.h = heroes->size.h;
        heroes->position = {(section->size.w - heroes->size.w) / 2, section->size.h};
        // The title isn't "victory", because the world boss is usually only damaged.
        present(won, won && mode == MissionType_WorldBoss ? "战斗结束" : "");
    }

    void close() override {
        SMGui15Table->CallBack = mode == MissionType_WorldBoss;
        goHome(mode);
    }

private:
    void showScore(const Value& answer) {
        child("score")->visible = true;
        child<Label>("points")->set("当前积分:" + std::to_string(integer(field(answer, "Score"))) + "(+" +
                                    std::to_string(integer(field(answer, "add"))) + ")");
    }
    const MissionType mode;
};

}  // namespace

void BattleResultLayer_init(bool finish, MissionType mode, const DamageByHero& dealt, const Value& rewards,
                            const Value& otherData) {
    SMGui15Table->otherData = otherData;
    openView<ChallengeResultView>(finish, mode, dealt, rewards);
}
