#include "server/server.h"

#include "engine/fault.h"
#include "host/clock.h"
#include "host/log.h"
#include "host/main_thread.h"
#include "net/player.h"
#include "quests/guide/guide_steps.h"
#include "quests/older/lesson_marks.h"
#include "runtime/client_version.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"
#include "server/answers.h"
#include "server/answers/festival.h"
#include "server/answers/guide.h"
#include "server/answers/idle_growth.h"
#include "server/answers/lessons.h"
#include "server/answers/older_equipment.h"
#include "server/answers/puzzle.h"
#include "server/answers/tasks.h"
#include "server/clock_change.h"
#include "server/former_tables.h"
#include "server/gatekeeper.h"
#include "server/limits.h"
#include "server/line_ups.h"
#include "server/new_player.h"
#include "server/reports.h"
#include "server/request.h"
#include "server/session.h"
#include "server/timed_events.h"
#include "server/unions.h"
#include "server/version_check.h"
#include "server/world_store.h"
#include "social/friend_record.h"

void WorldNotes::registerKeys(Keys<WorldNotes>& keys) {
    keys.registerKey("seed", &WorldNotes::seed);
    keys.registerKey("clock", &WorldNotes::clock);
    keys.registerKey("clockLeaptFrom", &WorldNotes::leaptFrom);
    keys.registerKey("clockLeaptTo", &WorldNotes::leaptTo);
    keys.registerKey("doubtedDate", &WorldNotes::doubtedDate);
    keys.registerKey("firstGifts", &WorldNotes::firstGifts);
    keys.registerKey("fundBuyers", &WorldNotes::fundBuyers);
}

Server::Server(ServerConfig given)
    : random(uint32_t(given.seed)),
      config(std::move(given)),
      world(std::make_unique<WorldStore>(config.world)),
      gatekeeper(std::make_unique<Gatekeeper>()) {
    loadAnswers();
    // The notes that all players share are stored like those of a player 0.
    auto shared = world->load(0);
    players[0] = shared ? std::move(shared) : std::make_unique<ServerPlayer>(0);
    players[0]->keep();
    reached = {0};
    correctWrongDate(this->shared().of<WorldNotes>());
    if (world->began < FIRST_RIGHT_DATE) world->setBegan(serverNow());
    // A world keeps the seed with which it began, and so its simulated players.
    if (this->shared().read<WorldNotes>().seed == WorldNotes().seed) {
        this->shared().of<WorldNotes>().seed = int64_t(config.seed);
        keep();
    }
}

Server::~Server() { stop(); }

std::optional<WorldTrouble> Server::takeTrouble() { return std::exchange(world->trouble, std::nullopt); }
std::optional<std::string> Server::onlyGuest() { return world->onlyGuest(); }
bool Server::knowsDevice(const std::string& id) { return bool(world->account(LOGIN_TYPE_GUEST, id)); }
void Server::noteDevice(const std::string& id) {
    try {
        if (!knowsDevice(id)) world->addAccount(LOGIN_TYPE_GUEST, id);
    } catch (const WorldFault& fault) {
        failed("noteDevice", fault);
    }
}

void Server::failed(const std::string& doing, const std::exception& error) {
    tlog("server: %s: %s", doing.c_str(), error.what());
    if (auto* fault = dynamic_cast<const WorldFault*>(&error)) world->trouble = fault->trouble;
}

// ---- Connections of clients

bool Server::start() {
    auto accepted = [this](std::shared_ptr<Connection> connection) {
        sessions.push_back(std::make_unique<ServerSession>(*this, std::move(connection)));
        closeStrangers();
    };
    listener = listenOn(config.address, config.port, accepted, STRANGERS_MESSAGE);
    if (!web.running()) takeReports(web);
    if (!running() || (!web.running() && !web.start(config.address, config.webPort))) return false;
    config.port = listener->port();
    publishVersionCheck(*this, {{"puzzle", config.puzzle}});
    publishStorePage(*this);
    return true;
}

void Server::stop() {
    listener.reset();
    dropConnections();
    gatekeeper->logins.clear();
}

void Server::dropConnections() { sessions.clear(); }

void Server::closed(ServerSession* session) {
    std::erase_if(sessions, [&](auto& one) { return one.get() == session; });
}

void Server::closeStrangers() {
    const int64_t now = serverNow();
    auto isStranger = [](auto& session) { return !session->player() && !session->waitsForPassword(); };
    std::erase_if(sessions, [&](auto& session) { return isStranger(session) && session->overdue(now); });
    if (std::ranges::count_if(sessions, isStranger) > int64_t(MOST_STRANGERS))
        sessions.erase(std::ranges::find_if(sessions, isStranger));
}

ServerSession* Server::online(int64_t playerId) const {
    for (auto& session : sessions)
        if (playerId && session->player() == playerId) return session.get();
    return nullptr;
}

void Server::takeOver(const Login& login, const ServerSession* session) {
    gatekeeper->logins.kickOthers(login);
    std::erase_if(sessions, [&](auto& other) {
        if (other.get() == session || other->player() != login.player) return false;
        other->replacedBy(login);
        return true;
    });
}

void Server::kick(int64_t playerId) {
    if (ServerSession* session = online(playerId)) {
        session->kick();
        closed(session);
    }
}

void Server::send(int64_t playerId, const std::string& message, const Packet& packet) {
    if (ServerSession* session = online(playerId)) session->send(message, packet);
}

void Server::informAll(int64_t oldVersion, int64_t newVersion, const std::string& notice) {
    for (auto& session : sessions)
        send(session->player(), "P_C_InformNewServerVersion", Packet().write(oldVersion, newVersion, notice));
}

void Server::tell(int64_t playerId, const Value& entries) {
    if (!entries.empty()) send(playerId, "P_C_HandlePlayerInfoEventResp", Packet(entries));
}

void Server::tellAll(const Value& entries) {
    for (auto& session : sessions) tell(session->player(), entries);
}

// ---- Random numbers

double Server::real() { return std::uniform_real_distribution<double>(0, 1)(random); }
int64_t Server::roll(int64_t from, int64_t to) {
    return std::uniform_int_distribution<int64_t>(from, std::max(from, to))(random);
}

// ---- Loading, unloading and deleting players

// Returns a player, who is loaded from disk if necessary. The game's static tables are loaded with the first player. A
// client in the same process has loaded them by then.
ServerPlayer* Server::player(int64_t id) {
    if (id == 0) return nullptr;
    auto found = players.find(id);
    if (found == players.end()) {
        loadRepository();
        auto loaded = world->load(id);
        if (!loaded) return nullptr;
        for (auto* fit : loadChanges()) fit(*loaded);
        leaveFormerTables(*loaded);
        loaded->keep();
        found = players.emplace(id, std::move(loaded)).first;
    }
    reached.insert(id);
    return found->second.get();
}

// Unloads offline players and their last answers once more than 32 of them are in memory. Rankings and profiles read
// the same ones often. Players who were here a moment ago stay, because their connection may only be broken.
void Server::unloadAbsent() {
    constexpr size_t SPARE = 32;
    constexpr int64_t MOMENT = 300;
    if (players.size() <= sessions.size() + SPARE) return;
    std::set<int64_t> present{0};
    for (auto& session : sessions) present.insert(session->player());
    std::erase_if(players, [&](auto& one) {
        const ServerPlayer& player = *one.second;
        const int64_t away = serverNow() - player.notes.read<VisitNotes>().lastSeen;
        if (present.contains(player.id) || std::abs(away) < MOMENT) return false;
        population.profile(one.first);  // makes the player's profile from the records before they are unloaded
        reached.erase(one.first);
        return true;
    });
    std::erase_if(gatekeeper->lastAnswers, [&](auto& one) { return !players.contains(one.first); });
}

// Deletes one player who never chose a name. Runs once a second, because loading a record blocks the server.
void Server::dropNameless() {
    const int64_t now = serverNow(), today = gameDayOf(now);
    if (std::exchange(namelessOn, today) != today) nameless = world->namelessPlayers();
    if (nameless.empty()) return;
    const int64_t id = nameless.back();
    nameless.pop_back();
    // The player may be logging in right now: the gate has accepted them, but the world server hasn't yet.
    if (std::ranges::any_of(sessions, [id](auto& session) { return session->hasLoginOf(id); })) return;
    players.erase(id);  // all changes of this player are stored already
    const auto player = world->load(id);
    if (!player) return;  // the player's records are missing, which the next login reports
    const int64_t seen = std::max(player->base.read().registTime, player->notes.read<VisitNotes>().lastSeen);
    if (!isUnnamed(player->basic.read()) || now - seen < NAMELESS_KEPT) return;
    // The player isn't deleted if a union, the arena's ladder or a friend still refers to them.
    const Value& all = shared();
    const std::string known = all.dump(-1, ' ', false, Value::error_handler_t::replace);
    // Friends who are simulated players don't prevent this, because every match-3 player has some.
    const bool hasFriend =
        std::ranges::any_of(player->friends.all(), [](auto& one) { return !isSimulatedId(one.first); });
    if (hasFriend || known.find(std::to_string(id)) != std::string::npos) return;
    gatekeeper->logins.drop(id);
    population.forget(id);
    world->drop(id);
}

bool Server::takeName(int64_t playerId, const std::string& name) {
    if (population.isSimulatedName(name) || !world->takeName(playerId, name)) return false;
    population.named(playerId);
    return true;
}

// Returns the player who is logged in on a connection. Returns null if nobody has logged in there, or if the player's
// records aren't in memory.
ServerPlayer* Server::playerOf(const ServerSession& session) {
    return players.contains(session.player()) ? player(session.player()) : nullptr;
}

std::vector<ServerPlayer*> Server::playing() {
    std::vector<ServerPlayer*> all;
    for (auto& session : sessions)
        if (ServerPlayer* one = playerOf(*session)) all.push_back(one);
    return all;
}

void Server::keep() {
    for (auto& [id, player] : players) reached.insert(id);
    keepChanges(0);
}

void Server::keepChanges(int64_t asker) {
    std::vector<ServerPlayer*> all;
    for (int64_t id : reached) all.push_back(players.at(id).get());
    try {
        world->save(all);
    } catch (...) {
        undoChanges();
        throw;
    }
    for (ServerPlayer* player : all) {
        if (player->touched()) population.forget(player->id);
        const Value entries = player->id == asker ? Value::array() : player->changes();
        player->keep();
        tell(player->id, entries);
    }
}

void Server::undoChanges() {
    for (int64_t id : reached) {
        if (players.at(id)->touched()) population.forget(id);
        players.at(id)->undo();
    }
}

ServerPlayer& Server::create(const Login& login) {
    loadRepository();
    auto player = std::make_unique<ServerPlayer>(login.player);
    createPlayer(*this, *player, login, world->began);
    if (config.puzzle) puzzle::makePuzzlePlayer(*this, *player);
    ServerPlayer& created = *(players[login.player] = std::move(player));
    reached.insert(created.id);
    keepChanges(0);
    return created;
}

ServerPlayer& Server::standIn(const std::string& name) {
    // The account has no password, so no login matches it.
    const std::string agent = "stand-in " + name;
    if (auto account = world->account(LOGIN_TYPE_ACCPASS, agent); account && account->player)
        return *player(account->player);
    Login login{.account = world->addAccount(LOGIN_TYPE_ACCPASS, agent).id, .player = world->newPlayerId()};
    while (player(login.player)) ++login.player;  // skips the ids of players whom tests have created without accounts
    ServerPlayer& made = create(login);
    world->setPlayer(login.account, login.player);
    if (!takeName(made.id, name)) throw std::runtime_error("somebody is called " + name + " already");
    made.base->playerName = name;
    made.base->faceImage = 3;
    made.basic->RookieStep = STEP_GUIDE_OVER;
    keep();
    return made;
}

Server::Outcome Server::actFor(ServerPlayer& player, int64_t system, const std::string& operation,
                               const Value& arguments) {
    Value stream{system, cGetMessageCode(operation), arguments.size()};
    stream.insert(stream.end(), arguments.begin(), arguments.end());
    const Value answer = answered(player, stream);
    const Value& own = at(answer, int64_t(answer.size()));
    return {integer(at(own, 3)), at(own, 4)};
}

void Server::beginVisit(ServerPlayer& player) {
    catchUp(player, player.id);
    completePlayer(*this, player, world->began);
    settleStep(player);
    // The player's last visit ended with the last request that they sent.
    if (const int64_t left = player.notes.read<VisitNotes>().lastSeen) {
        PlayerBaseRecord& base = *player.base;
        base.bFirstLogin = 0;
        base.lastLogoutTime = left;
        base.totalOnlineTime += std::max<int64_t>(left - base.loginTime, 0);
    }
    player.base->lastLoginTime = std::exchange(player.base->loginTime, serverNow());
    keepChanges(player.id);
}

Packet Server::welcome(ServerPlayer& player) {
    try {
        beginVisit(player);
    } catch (const WorldFault& fault) {
        // On a full disk the player still gets in, with the records as they are stored.
        undoChanges();
        failed("welcome", fault);
    }

    constexpr int PAY_KIND = 1, ON = 1;
    const int64_t now = serverNow();
    return Packet().write(fundBuyers(), firstGifts(), calendarOf(GetTimeTran(1, now)).month, ON, PAY_KIND,
                          GetClientVersion().packed, ON, ON, activitySwitches(now));
}

void Server::afterLogin(ServerPlayer& player) {
    for (auto& greeting : greetings())
        if (const int operation = cGetMessageCode(greeting.operation); answerFor(player, greeting.system, operation))
            tell(player.id, answered(player, {greeting.system, operation, 0}));
}

int64_t Server::firstGifts() { return 300 + shared().read<WorldNotes>().firstGifts; }

int64_t Server::fundBuyers() {
    const int64_t age = std::max<int64_t>(gameDayOf(serverNow()) - gameDayOf(world->began), 0);
    return 300 + 30 * age + shared().read<WorldNotes>().fundBuyers;
}

// ---- Changes of the clock, new game days and timed changes

void Server::catchUp(ServerPlayer& player, int64_t asker) {
    followClock();
    const bool setBack = followClock(player);
    if (turnDay(player) || setBack) keepChanges(asker);
    runTimed(player, asker);
}

// Notes the time once a minute. This shows when the clock was set back, and the moments in the shared notes move with
// it.
void Server::followClock() {
    const int64_t now = serverNow(), noted = shared().read<WorldNotes>().clock;
    if (now >= noted && now < noted + 60) return;
    if (now < noted) ClockSetBack{noted, now}.move(shared().all());
    if (gameDayOf(world->began) > gameDayOf(now) + MOST_DAYS_AHEAD) world->setBegan(now);
    auto& notes = shared().of<WorldNotes>();
    if (now - noted > MOST_DAYS_AHEAD * ONE_DAY_SEC) notes.leaptFrom = noted, notes.leaptTo = now;
    notes.clock = now;
    keepChanges(0);
}

bool Server::followClock(ServerPlayer& player) {
    const int64_t now = serverNow();
    const auto& visit = player.notes.read<VisitNotes>();
    const int64_t noted = std::max({visit.lastSeen, visit.dayTurned, player.base.read().loginTime});
    if (now < noted) ClockSetBack{noted, now}.move(player);
    return now < noted;
}

bool Server::turnDay(ServerPlayer& player) {
    const int64_t today = gameDayOf(serverNow()), ahead = player.notes.read<VisitNotes>().day - today;
    if (ahead >= 0 && ahead <= MOST_DAYS_AHEAD) return false;
    if (ahead > 0) returnToToday(player);
    if (player.notes.read<VisitNotes>().day < today) {
        noteAbsence(player);
        auto& visit = player.notes.of<VisitNotes>();
        visit.dayBefore = std::exchange(visit.day, today);
        visit.dayTurned = serverNow();
        for (DailyChange change : dailyChanges()) change(*this, player);
    }
    // Removes the player's timed events that have ended. Events that every player has are then begun anew.
    std::vector<int64_t> over;
    for (auto& [id, event] : player.events.all())
        if (event.endedBefore(serverNow())) over.push_back(id);
    for (int64_t id : over) player.events.remove(id);
    completeEvents(player, world->began);
    return true;
}

namespace {
struct Timer {
    int64_t at = 0;
    std::string name;
    Value about;
    bool operator==(const Timer&) const = default;
    static void registerKeys(Keys<Timer>& keys) {
        keys.registerKey("at", &Timer::at);
        keys.registerKey("name", &Timer::name);
        keys.registerKey("about", &Timer::about);
    }
};
struct TimerNotes {
    std::vector<Timer> waiting;
    static void registerKeys(Keys<TimerNotes>& keys) { keys.registerKey("later", &TimerNotes::waiting); }
};
}  // namespace

// Schedules a function that changes a player's records at a later time. If the same change is already scheduled, the
// new one replaces it. Otherwise many could be due at a login, which has to be quick.
void Server::later(ServerPlayer& player, int64_t seconds, const std::string& name, Value about) {
    auto& waiting = player.notes.of<TimerNotes>().waiting;
    std::erase_if(waiting, [&](const Timer& one) { return one.name == name && one.about == about; });
    waiting.push_back({serverNow() + seconds, name, std::move(about)});
}

void Server::notLater(ServerPlayer& player, const std::string& name) {
    std::erase_if(player.notes.of<TimerNotes>().waiting, [&](const Timer& one) { return one.name == name; });
}

// Runs the changes that `later` has scheduled for a player and that are due. A change that fails, or that this build
// doesn't know, is dropped. Otherwise it would block every login.
void Server::runTimed(ServerPlayer& player, int64_t asker) {
    std::vector<Timer> due;
    std::ranges::copy_if(player.notes.read<TimerNotes>().waiting, std::back_inserter(due),
                         [](const Timer& one) { return one.at <= serverNow(); });
    for (const Timer& one : due) {
        auto strike = [&] {
            auto& waiting = player.notes.of<TimerNotes>().waiting;
            if (auto found = std::ranges::find(waiting, one); found != waiting.end()) waiting.erase(found);
        };
        auto drop = [&](const char* why) {
            tlog("server: timer %s is dropped: %s", one.name.c_str(), why);
            undoChanges();
            strike();
        };
        try {
            strike();
            if (TimedChange change = timedChange(one.name)) change(*this, player, one.about);
            else drop("unknown");
        } catch (const Refusal&) {
            drop("refused");
        } catch (const WorldFault&) {
            throw;
        } catch (const std::exception& error) {
            drop(error.what());
        }
        keepChanges(asker);
    }
}

void Server::step() {
    try {
        const bool anybodyPlays = std::ranges::any_of(sessions, &ServerSession::player);
        const bool sameSecond = std::exchange(stepped, serverNow()) == serverNow();
        // Prepares players' profiles for later rankings. While players wait for answers, this happens only once a
        // second.
        if (anybodyPlays && !(sameSecond && Lane::busy())) population.makeAhead();
        if (sameSecond) return;  // the rest of this function runs only once a second
        closeStrangers();
        // Players are brought up to date one after the other, and each one's changes are stored at once. A new day is
        // much work, so only a few players begin it in the same second. A player who sends a request before that begins
        // it with the request.
        constexpr int DAYS_AT_ONCE = 10;
        int newDays = 0;
        for (auto& session : sessions)
            if (ServerPlayer* one = playerOf(*session)) {
                const bool newDay = one->notes.read<VisitNotes>().day < gameDayOf(serverNow());
                if (!newDay || ++newDays <= DAYS_AT_ONCE) catchUp(*one, 0);
                if (!one->touched()) reached.erase(one->id);
            }
        if (anybodyPlays)
            for (auto* act : pastimes()) act(*this);
        keepChanges(0);
        unloadAbsent();
        reached = {0};
        dropNameless();
    } catch (const WorldFault& fault) {
        // The changes couldn't be stored. The next step tries again to do what was due.
        undoChanges();
        failed("step", fault);
    } catch (const std::exception& error) {
        undoChanges();
        reportFault("server", error.what());
    }
}

bool Server::give(int64_t playerId, const std::string& unit, const std::string& key, const Value& value, int64_t id) {
    ServerPlayer* changed = player(playerId);
    Records* records = changed ? changed->unit(unit) : nullptr;
    if (!records || !records->give(key, value, id)) return false;
    outfitHeroes(*changed);
    renewStrengths(*changed);
    keepChanges(0);
    return true;
}

Value Server::value(int64_t playerId, const std::string& unit, const std::string& key, int64_t id) {
    ServerPlayer* asked = player(playerId);
    Records* records = asked ? asked->unit(unit) : nullptr;
    return records ? records->value(key, id) : Value();
}

// ---- Answering the operations of clients

// True if a value holds a number of 2^53 or more. No id or count is so large, and without such numbers the answers
// can't cause an overflow.
static bool holdsHugeNumber(const Value& value) {
    if (value.is_structured()) return std::any_of(value.begin(), value.end(), holdsHugeNumber);
    return std::abs(number(value)) >= 0x1p53;
}

// True for operations that the client sends by itself, even if the player isn't there. An open game asks for the mine's
// output all night long. A game that returns to the foreground may ask the player to log in again, and that login pays
// for the absence.
static bool comesByItself(int64_t system, const std::string& operation) {
    return system == SYS_BASIC && (operation == "autoGetMine" || operation == "sendEnterForegroundTime");
}

// Answers an operation of the player's client. If the client was silent for a long time, the player is first paid as
// for an absence. The heroes don't march while a device sleeps with the game open, or while the player is in the town.
Value Server::answeredToClient(ServerPlayer& player, const Value& stream) {
    constexpr int64_t LONG_SILENCE = 600;
    const int64_t seen = player.notes.read<VisitNotes>().lastSeen;
    if (seen && (player.absenceIsUnpaid || serverNow() - seen > LONG_SILENCE) &&
        !comesByItself(integer(at(stream, 1)), messageName(integer(at(stream, 2)))))
        afterLogin(player);
    return answered(player, stream);
}

Value Server::answered(ServerPlayer& player, const Value& stream) {
    Packet packet(stream);
    int64_t system = packet.readInt(), operation = packet.readInt(), count = packet.readCount();
    if (count > int64_t(MOST_ARGUMENTS)) throw PacketFault("too many arguments");
    Value arguments = Value::array();
    for (; count > 0; --count) arguments.push_back(packet.read());
    Records* records = player.unit(system);
    if (!records) throw PacketFault("no such system");

    reached.insert(player.id);
    Request request(*this, player, records->name.system, messageName(operation), std::move(arguments));
    const bool paysAbsence = records->name.system == SYS_HANGUP && request.operation == "getOfflineReward";
    if (paysAbsence) player.absenceIsUnpaid = false;
    const bool isHere = !comesByItself(system, request.operation) && !player.absenceIsUnpaid;
    auto refused = [&](const Refusal& refusal) {
        undoChanges();
        request.answerWith(refusal);
    };
    auto broke = [&](const std::exception& error) {
        failed(request.operation, error);
        refused({});
        player.absenceIsUnpaid |= paysAbsence && dynamic_cast<const WorldFault*>(&error);
    };
    try {
        // Changes that come with a new day or a change of the clock are stored first. Otherwise a refusal of the
        // request would undo them. The world's clock is set back first, because this can take seconds on a slow disk,
        // and the player's day must go back in the same second as their clock.
        if (request.now < shared().read<WorldNotes>().clock) followClock();
        const bool setBack = followClock(player);
        const bool newDay = turnDay(player), unpaid = isHere && passUnpaidTime(player, request.now);
        if (newDay || (unpaid && !paysAbsence) || setBack) keepChanges(0);
        AnswerFunction answer = answerFor(player, system, operation);
        if (!answer) request.refuse();
        request.need(!holdsHugeNumber(request.arguments), ERROR_INDEX);
        answer(request);
        followLessons(request);
        outfitHeroes(player);
        renewStrengths(player);
        if (!request.repeated && !puzzle::isPuzzlePlayer(player.basic.read())) {
            countTasks(request);
            guideStep(request);
            tellDeeds(request);
        }
    } catch (const Refusal& refusal) {
        refused(refusal);
    } catch (const std::exception& error) {
        broke(error);
    }

    // The player's next absence is counted from this request, but only once the last absence is paid.
    if (isHere && !player.absenceIsUnpaid) player.notes.of<VisitNotes>().lastSeen = serverNow();
    // The answer is made before the changes are stored, but sent only if that succeeds.
    Value answer = request.entries();
    try {
        keepChanges(player.id);
    } catch (const std::exception& error) {
        broke(error);
        answer = request.entries();
    }
    reached = {0, player.id};
    return answer;
}
