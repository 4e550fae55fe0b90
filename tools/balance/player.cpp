#include "tools/balance/player.h"

#include "battle/rules/instance_script.h"
#include "engine/files.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "host/clock.h"
#include "items/equipment/item_group_mgr.h"
#include "items/equipment/item_mgr.h"
#include "items/package_mgr.h"
#include "modes/campaign/stage_run.h"
#include "modes/challenges/march_mgr.h"
#include "net/player.h"
#include "profile/army_mgr.h"
#include "profile/basic_info.h"
#include "profile/player_base.h"
#include "quests/guide/guide_steps.h"
#include "server/line_ups.h"
#include "server/player_profile.h"
#include "server/request.h"
#include "server/session.h"
#include "server/world_store.h"

namespace {

constexpr int64_t PLAYER = 20000001;

std::string worldIn(const std::string& folder) { return folder.empty() ? "" : folder + "/world.db"; }

ServerConfig worldAt(double now, int seed, const std::string& folder) {
    hostClock.set(now);
    if (!folder.empty() && !std::filesystem::create_directories(folder))
        throw std::runtime_error(folder + " is there already");
    return {.world = worldIn(folder), .seed = uint64_t(seed)};
}

template <class... Units>
void makeClient() {
    (Units::construct(), ...);
    g_client.player = std::make_unique<PlayerAbstract>();
}

}  // namespace

Player::Player(int seed, double now, bool inTown, const std::string& folder, int64_t army)
    : inTown(inTown),
      army(army),
      server(worldAt(now, seed, folder)),
      self(server.create({.account = 1, .player = PLAYER, .device = "balance"})),
      luck(uint32_t(seed)) {
    makeClient<playerBase, basicInfo, cardMgr, armyMgr, itemMgr, itemGroupMgr, packageMgr, marchMgr>();
}

void letGuestIn(const std::string& folder) {
    constexpr const char* DEVICE = "00000000-0000-4000-8000-000020000001";
    WorldStore world(worldIn(folder));
    world.setPlayer(world.addAccount(LOGIN_TYPE_GUEST, DEVICE).id, PLAYER);
    if (!writeFile(folder + "/device", DEVICE)) throw std::runtime_error("The device file can't be written.");
}

// ---- What the simulated player has

decltype(CooldownRecord::Flag) Player::flags(int64_t event) const {
    const CooldownRecord* record = self.events.read(event);
    return record && !record->endedBefore(serverNow()) ? record->Flag : CooldownRecord().Flag;
}

std::vector<const CardRecord*> Player::march() const {
    const auto& places = self.armies.read(army)->CardID;
    auto heroes = heroesOf(self);
    std::erase_if(heroes, [&](const CardRecord* hero) { return !std::ranges::count(places, hero->UUID); });
    return heroes;
}

int64_t Player::stage() const { return basic().MaxMap - STAGE_KEY; }
int64_t Player::bestStage() const { return basic().HistoryMaxMap - STAGE_KEY; }

std::vector<ProfilePtr> Player::ranking(int64_t PlayerProfile::*value) {
    return server.population.ranking(value, self);
}

// ---- The simulated player's requests to the server

int64_t Player::send(SystemId system, const std::string& operation, const Value& arguments) {
    const auto before = Ledger::purseOf(self);
    auto [code, extra] = server.actFor(self, system, operation, arguments);
    answer = std::move(extra);
    ledger.enter(errand, before, Ledger::purseOf(self));
    return code;
}

const Value& Player::askWith(SystemId system, const std::string& operation, const Value& arguments) {
    if (const int64_t code = send(system, operation, arguments))
        throw std::runtime_error(errand + ": " + operation + arguments.dump().substr(0, 200) + " was refused with " +
                                 std::to_string(code) + " " + text(field(answer, "error")));
    return answer;
}

// ---- The simulated player's clock

void Player::logIn() {
    const auto before = Ledger::purseOf(self);
    server.logInFor(self);
    ledger.enter("while away", before, Ledger::purseOf(self));
}

void Player::pass(double seconds) {
    hostClock.advance(seconds);
    server.catchUpFor(self);
    for (auto* act : pastimes()) act(server);  // the server runs these tasks only while a player is connected
    server.keep();
}

// ---- Fights

void Player::renewClient() const {
    GetBasicInfo().unit = basic();
    GetCardMgr().units = self.cards.all();
    GetArmyMgr().units = self.armies.all();
    GetItemMgr().units = self.items.all();
    GetItemGroupMgr().units = self.itemGroups.all();
    packageMgr::current().units = self.goods.all();
    GetMarch().units = self.march.all();
}

// Taps a boss's shield three times a second, which is an unhurried pace.
static void tapShield(GameScene& world) {
    constexpr double PAUSE = .3;
    const TapShield* shield = world.script ? world.script->shield() : nullptr;
    if (shield && shield->isInSheild && world.time - shield->lastTouchTime >= PAUSE)
        world.touchWorld(world.boss->position());
}

bool Player::fight(GameScene& world) {
    // Seconds until a fight counts as lost; stages and guard bosses have no time limit.
    constexpr double GIVEN_UP = 300;
    const bool mainScreen = world.isStageRun() || world.combatType == CombatTypeDekaron;
    // Seconds between fights: a change of stage, or loading and the result.
    const double between = world.isStageRun() ? 2 : 10;
    renewClient();
    int loser = 0;
    world.checkNextRound = [&](int side) { loser = side; };
    world.random.SRANDOM(int(luck() % INT_MAX));
    world.createCombatCards(world.round == 0);
    while (loser == 0 && world.time < GIVEN_UP) {
        world.step();
        tapShield(world);
        if (mainScreen && basic().RookieStep >= STEP_SOUL_SKILL)
            world.startEnsignAnima(CardGroupFriend, Ensign_Atk_Skill);
    }
    world.checkNextRound = nullptr;
    pass((world.time + between) / world.rate);
    ++fights[errand];
    victories[errand] += loser == CardGroupEnemy;
    return loser == CardGroupEnemy;
}
