// The siege screen, which opens before a city with a garrison. The player watches the camp's siege and can join it or
// leave.
#include "guild/war/country_war_requests.h"
#include "guild/war/siege_field.h"
#include "guild/war/war_host.h"
#include "guild/war/war_news.h"
#include "guild/war/war_windows.h"
#include "net/player.h"
#include "runtime/game_clock.h"
#include "ui/display.h"

namespace {

// The server's reply fills the screen once, in the constructor. After that, callbacks pass news to
// the soldiers and the log, and a timer updates the garrison and the attempts. The screen ends in
// one of two ways: leave closes it, or goFight opens the battle.
class CountryWarPrepareLayer : public WarWindow {
public:
    CountryWarPrepareLayer(int city, const Value& reply)
        : WarWindow("SMGui53"),
          city(city),
          holder(warNews->city(city).country),
          scoreInfos(field(reply, "scoreInfos")) {
        // The tents and generals are added before the soldiers, because they belong behind them.
        child("field")->add(makeSiegeCamps(myWarCamp(), holder));
        soldiers = child("field")->add(make<SiegeField>(myWarCamp(), holder));
        soldiers->layoutPartyWalkers(reply, warNews->city(city).playerCount);
        // Holder 0 is the neutral camp, which has no emblem.
        child("emblem")->visible = holder != 0;
        if (holder != 0) child<Sprite>("emblem")->show(warCamp(holder).emblem);
        showLog(field(reply, "battleLogs"));
        showScores(PERSONAL);

        on("SMGui53_01", [city] { countryWarReadyGo(city); });
        on("SMGui53_02", [city] { leavePrepareScene(city); });
        on("SMGui5301_01", [this] { showScores(PERSONAL); });
        on("SMGui5301_02", [this] { showScores(CAMPS); });
        on("SMGui5301_03", [this] { expand(true); });
        on("SMGui5301_04", [this] { expand(false); });

        // The button merely asks the server. The fight starts here, with the answer, which also
        // names the opponent.
        fill(countryWarReadyGoCallback, [this](int64_t, const Value& extra) { goFight(extra); });
        fill(leavePrepareSceneCallback, &CountryWarPrepareLayer::leave);
        fill(removePrepareLayer, &CountryWarPrepareLayer::leave);
        fill(refreshBattleLogCallback, [this](const Value& extra) { showLog(field(extra, "infos")); });
        fill(refreshPreparedPlayersCallback, &CountryWarPrepareLayer::cameOrWent);
        // `playerId1` is the attacker. SiegeField stores the pair under this id, and the result of
        // the fight must arrive with the same id to find it.
        fill(addOneMatchCallback, [this](const Value& extra) {
            soldiers->goFightAnimation(integer(field(extra, "playerId1")), integer(field(extra, "playerId2")));
        });
        fill(refreshMatchesPlayerStatusCallback, [this](const Value& extra) {
            soldiers->fightResultAnimation(integer(field(extra, "playerId")), flag(field(extra, "finished")));
        });
        // Refreshing once a second keeps the countdown to the next attempt moving.
        repeatEvery(1, &CountryWarPrepareLayer::refresh);
    }

    void refresh() override {
        child<Label>("garrison")
            ->set(warCityName(city) + ("驻军：" + std::to_string(warNews->city(city).playerCount)) + "人");
        const auto attacks = warCount(COOL_COUNTRYWAR_ATTACK);
        // Without a count, both labels keep their present text.
        if (!attacks) return;
        child<Label>("attacks")->set("攻击次数：" + std::to_string(attacks->count) + "/10");
        child<Label>("recovery")
            ->set(attacks->count >= WAR_MOST_COUNTS ? "可攻打" : "攻击恢复：" + minutesText(attacks->nextIn));
    }

private:
    enum Tab { PERSONAL = 1, CAMPS };
    struct Score {
        int camp;
        std::string name;
        int64_t score;
    };

    // Starts the fight. The attempt has already been counted, so nothing may stop the fight from here on.
    void goFight(const Value& extra) {
        // This comes first because leave does nothing from now on, even if the server asks for the
        // screen to be removed.
        isAttacking = true;
        child<Button>("attack")->enabled = child<Button>("leave")->enabled = false;
        refresh();
        soldiers->goFightAnimation(g_client.GetPlayerId(), integer(field(extra, "playerId")));
        // The soldiers walk for 3 seconds and the battle opens after 3.2, so the two are seen
        // fighting for a moment.
        after(SiegeField::FIGHT_BEGINS, [this] { SMGui100_init(city); });
    }

    void leave() {
        if (!isAttacking) close();
    }

    void cameOrWent(const Value& extra) {
        const bool isFriend = flag(field(extra, "isFriend"));
        const int64_t player = integer(field(extra, "playerId"));
        if (flag(field(extra, "isJoin"))) soldiers->joinAttackPartyAnimation(isFriend, player);
        else soldiers->leaveAttackPartyAnimation(isFriend, player);
    }

    // ---- The log of the siege

    // Names have labels of their own, because rich text could interpret them as markup.
    static void writeLogLine(Node& line, const Value& entry) {
        // The pieces of a line alternate between names and fixed words, beginning with a name.
        // Status 1, for example, gives the first name, "击败了" and the second name. The flag
        // `isName` follows this order to choose the colour, so new kinds of lines must keep to it.
        const std::string first = text(field(entry, "name1")), second = text(field(entry, "name2"));
        const std::map<int64_t, std::vector<std::string>> PIECES{
            {0, {first, "攻打", second, "失败"}}, {1, {first, "击败了", second}}, {2, {first, "进驻防守"}}};
        // An entry without a status counts as -1, which isn't in the table, so its line stays
        // blank.
        const auto pieces = PIECES.find(integer(field(entry, "status"), -1));
        if (pieces == PIECES.end()) return;
        constexpr double FONT = 8;
        double x = 0;
        for (bool isName = true; const std::string& piece : pieces->second) {
            line.add(at(make<Label>(piece, FONT, colourOf(isName ? "paper" : "sun")), {x, 0}, {0, .5}));
            // The next piece starts one unit behind the measured end of this one.
            x += textWidth(piece, FONT) + 1;
            isName = !isName;
        }
    }

    void showLog(const Value& entries) {
        constexpr int LINES = 5;
        // An empty list leaves the present lines, or the hint in `quiet`, as they are.
        if (entries.empty()) return;
        child("quiet")->visible = false;
        for (int n = 1; n <= LINES; ++n) {
            auto line = child("line" + std::to_string(n));
            // The labels of the former entry must go first, or the new ones would lie on top of
            // them.
            line->removeChildren();
            writeLogLine(*line, at(entries, n));
        }
    }

    // ---- The rankings of the siege

    std::vector<Score> getScoreInOrder(Tab of) const {
        std::vector<Score> players, camps;
        for (const Value& row : scoreInfos)
            players.push_back(
                {int(integer(field(row, "country"))), text(field(row, "name")), integer(field(row, "score"))});
        // The camp that holds the city isn't among the attackers and gets no row. If the city is
        // neutral, all three camps are listed. A camp without players is listed with 0.
        for (int camp = 1; camp <= 3; ++camp) {
            if (camp == holder) continue;
            camps.push_back({camp, warCamp(camp).name, 0});
            for (const Score& player : players) camps.back().score += player.camp == camp ? player.score : 0;
        }
        auto& rows = of == PERSONAL ? players : camps;
        // The sort is stable. With equal scores, players stay in the server's order and camps in
        // the order of their numbers.
        std::ranges::stable_sort(rows, std::greater{}, &Score::score);
        return rows;
    }

    void showScores(Tab chosen) {
        // `tab` is empty at first, so the constructor's call gets through. Later, choosing the
        // open tab again does nothing.
        if (std::exchange(tab, chosen) == chosen) return;
        selectTab("tab", chosen);
        // The scores must be stored before the rows are shown, because fillScore reads them from
        // this field.
        scores = getScoreInOrder(chosen);
        clearRows("scores");
        showRows("scores", scores.size(), &CountryWarPrepareLayer::fillScore);
    }

    void fillScore(Node& node, int row) {
        // Rows count from 1, the vector from 0.
        const Score& one = scores[size_t(row - 1)];
        node.child<Label>("place")->set(row);
        if (*warCamp(one.camp).emblem) node.child<Sprite>("badge")->show(warCamp(one.camp).emblem);
        node.child<Label>("name")->set(one.name);
        node.child<Label>("score")->set(one.score);
    }

    // Makes the list of scores higher or lower. Its upper edge stays in place.
    void expand(bool wide) {
        // The height changes relative to the present one, so calls with true and false must
        // alternate. Showing just one of the two buttons at a time sees to that.
        constexpr double MORE = 64;
        child("expand")->visible = !wide;
        child("collapse")->visible = wide;
        for (const char* part : {"scoreGround", "scores"}) child(part)->size.h += wide ? MORE : -MORE;
        child<TableView>("scores")->reload(false);
    }

    const int city, holder;
    // The scores as they were when the screen opened. The callbacks don't change them.
    const Value scoreInfos;
    std::shared_ptr<SiegeField> soldiers;
    std::optional<Tab> tab;
    std::vector<Score> scores;
    bool isAttacking = false;
};

}  // namespace

void CountryWarPrepareLayer_init(Node& parent, int city, const Value& reply) {
    // A screen that is still open is closed first, so that two of them don't react to the same
    // callbacks.
    closeView<CountryWarPrepareLayer>();
    parent.add(make<CountryWarPrepareLayer>(city, reply));
}
