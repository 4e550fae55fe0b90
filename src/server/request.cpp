#include "server/request.h"

#include "items/drops.h"
#include "items/equipment/item_record.h"
#include "items/goods_record.h"
#include "puzzle/puzzle_player.h"
#include "quests/older/lesson_marks.h"
#include "quests/task_ids.h"
#include "runtime/reward_table.h"
#include "server/answers/festival.h"
#include "server/answers/idle_growth.h"
#include "server/answers/tasks.h"
#include "server/server.h"
#include "server/timed_events.h"

// ---- Arguments of the request

int64_t Request::integer(int n) const {
    int64_t value = 0;
    need(readValue(argument(n), value), ERROR_INDEX);
    return value;
}

std::string Request::text(int n) const {
    need(argument(n).is_string(), ERROR_INDEX);
    return argument(n).get<std::string>();
}

const Value& Request::table(int n) const {
    need(argument(n).is_structured(), ERROR_INDEX);
    return argument(n);
}

// ---- The answer to the request

void Request::needName() const { need(!player.base.read().playerName.empty()); }

namespace {
// True if a refusal of this operation needs a text. The client shows this text alone, or takes an answer without a text
// for a success.
bool refusedInWords(SystemId system, const std::string& operation) {
    static const std::set<std::pair<SystemId, std::string>> OPERATIONS{
        {SYS_PACKAGE, "use"},   {SYS_PACKAGE, "buyItemInShop"}, {SYS_PACKAGE, "synthesize"},
        {SYS_CITYMAP, "clean"}, {SYS_CITYMAP, "record"},        {SYS_CARD, "get"},
        {SYS_CARD, "StarUp"},   {SYS_BASIC, "arenaReadyGo"},    {SYS_BASIC, "towerData"},
    };
    return system == SYS_ITEM || system == SYS_ITEMGROUP || OPERATIONS.contains({system, operation});
}

std::string wordsFor(int64_t code) {
    switch (code) {
        case ERROR_NOTENOUGH_GOLD:
            return "钻石不足";
        case ERROR_NOTENOUGH_MONEY:
            return "金币不足";
        case GOODS_NOT_EXIST:
        case GOODS_COUNT_LIMITE:
            return "物品数量不足";
        default:
            return "错误代码:" + std::to_string(code);
    }
}
}  // namespace

void Request::answerWith(const Refusal& refusal) {
    bagWasFull = refusal.code == BAG_FULL;
    code = bagWasFull ? int64_t(ERROR_KNOWN) : refusal.code;
    extra = Value::object();
    if (!refusal.text.empty()) extra["error"] = refusal.text;
    else if (refusedInWords(system, operation)) extra["error"] = wordsFor(code);
}

Value Request::entries() const {
    const Records* asked = player.unit(system);
    std::optional<int64_t> record;
    if (!silent) record = own ? own : asked->named(argument(1));
    Value all = player.changes(asked, record);
    if (bagWasFull) all.push_back(player.items.answer("error", ERROR_KNOWN, {{"error", ERROR_KNOWN}}, {}));
    if (!silent) all.push_back(asked->answer(operation, code, extra, record));
    return all;
}

// ---- Taking prices from the player

void Request::pay(int64_t BasicRecord::*currency, int64_t amount, int64_t code) {
    need(amount >= 0, ERROR_INDEX);
    need((*player.basic).*currency >= amount, code);
    (*player.basic).*currency -= amount;
}

void Request::payDiamonds(int64_t amount) {
    pay(&BasicRecord::Gold, amount, ERROR_NOTENOUGH_GOLD);
    if (amount == 0) return;
    countTask(player, TaskID(15), amount);
    countSpending(player, amount);
}

void Request::payGoods(int64_t goods, int64_t count) {
    need(count >= 0, ERROR_INDEX);
    int64_t held = player.goodsCount(goods);
    need(held > 0 || count == 0, GOODS_NOT_EXIST);
    need(held >= count, GOODS_COUNT_LIMITE);
    if (count > 0) player.goods[goods].Count -= count;
}

void Request::payCoin(const coin& amount) {
    coin balance = coin::create(player.coin->coin);
    need(balance.compareCoin(amount) >= 0, TOO_LITTLE);
    balance.minuscoin(amount);
    player.coin->coin = balance.getcoinstring2();
}

void Request::needPlaces(int64_t pieces) {
    if (player.freeItemPlaces() >= pieces) return;
    refuse(BAG_FULL, pieces > 1 ? "装备库需要" + std::to_string(pieces) + "个空位" : "装备库已满");
}

static bool isEquipment(const Reward& reward) { return reward.kind == EQUIP || reward.kind == EQUIPMENT; }

void Request::needPlaces(const std::vector<Reward>& rewards) {
    int64_t pieces = 0;
    for (const Reward& one : rewards)
        if (isEquipment(one)) pieces += one.count;
    if (pieces > 0) needPlaces(pieces);
}

// ---- Giving rewards to the player

namespace {
// The kinds of rewards that are stored as numbers in the player's basic record, such as coins.
const std::map<RewardKind, int64_t BasicRecord::*> CURRENCIES{
    {MONEY, &BasicRecord::Money},      {GOLD, &BasicRecord::Gold},          {CUP, &BasicRecord::Cup},
    {EXP, &BasicRecord::RoleEXP},      {STAMINA, &BasicRecord::Stamina},    {UNION_POINT, &BasicRecord::unionPoint},
    {PVP_COIN, &BasicRecord::PVPCoin}, {HONOR_COIN, &BasicRecord::PVPCoin}, {MARCH_COIN, &BasicRecord::MarchCoin},
};
}  // namespace

void Request::reward(const Reward& reward) {
    const auto& [kind, id, count] = reward;
    if (count <= 0) return;
    if (kind == NOTHING || (isThing(kind) && id == 0))
        throw std::logic_error("no such reward: " + std::string(wordOf(kind)) + " " + std::to_string(id));
    auto list = [&](Value entry) { extra["rewardTab"][wordOf(reward.kind)].push_back(std::move(entry)); };
    if (auto currency = CURRENCIES.find(kind); currency != CURRENCIES.end()) {
        if (kind == STAMINA) addStamina(*player.basic, count);
        else (*player.basic).*currency->second += count;
        if (kind == CUP) player.basic->TotalCup += count;
        if (kind == GOLD) countTask(player, AchieveID(11), count);
        if (kind == EXP && growsInTown(player.basic.read())) growByExperience(*player.basic);
        list({0, count});
    } else if (kind == COIN) {
        rewardCoin(coin::create(count));
    } else if (kind == CARD) {
        for (int64_t n = 0; n < count; ++n) player.addCard(id);
        list({id, 0, count});
    } else if (isEquipment(reward)) {
        if (player.freeItemPlaces() > 0) player.knowsOfFullBag = false;
        for (int64_t n = 0; n < count; ++n) player.addItem(id, server.real());
        list({id, count});
    } else if (kind == INSTANCE_COIN) {
        player.addGoods(CoinGoodsID.instanceCoin, count);
        list({0, count});
    } else {  // the reward is goods or a match-3 prop; both are in the same bag
        player.addGoods(id, count);
        list({id, count});
    }
}

void Request::reward(const std::vector<Reward>& rewards) {
    for (const Reward& one : rewards) reward(one);
}

// Gives the player idle gold, which idle tasks earn by themselves. The client replaces its own balance with the one in
// the answer. So the server first adds what the idle tasks have earned until now.
void Request::rewardCoin(const coin& amount) {
    countIdleGold(player, now);
    coin balance = coin::create(player.coin->coin);
    balance.addCoin(amount);
    player.coin->coin = balance.getcoinstring2();
    extra["rewardTab"]["coin"].push_back({0, amount.getcoinstring2()});
}

void Request::rewardDrop(int64_t drop) { reward(rollDrop(drop, server.random)); }

void Request::rewardLoot(const std::vector<Reward>& loot) {
    for (Reward one : loot) {
        const int64_t found = one.count;
        if (isEquipment(one)) one.count = std::clamp<int64_t>(player.freeItemPlaces(), 0, found);
        reward(one);
        if (one.count < found) bagWasFull |= !std::exchange(player.knowsOfFullBag, true);
    }
}

void Request::sumUpRewards() {
    if (!extra.contains("rewardTab")) return;
    for (auto& [word, entries] : extra["rewardTab"].items()) {
        const RewardKind kind = kindOfWord(word);
        if (!CURRENCIES.contains(kind) && kind != GOODS && kind != INSTANCE_COIN) continue;
        std::map<int64_t, int64_t> counts;
        for (const Value& entry : entries) counts[::integer(at(entry, 1))] += ::integer(at(entry, 2));
        entries = counts;
    }
}

// ---- Registering the functions that answer operations

namespace {
struct RegisteredAnswer {
    AnswerFunction function = nullptr;
    Audience audience = CARD_GAME;
};
std::map<std::pair<int64_t, int64_t>, RegisteredAnswer>& answers() {
    static std::map<std::pair<int64_t, int64_t>, RegisteredAnswer> table;
    return table;
}
std::vector<DailyChange>& changes() {
    static std::vector<DailyChange> list;
    return list;
}
}  // namespace

void answer(SystemId system, const std::string& operation, AnswerFunction function, Audience audience) {
    int code = cGetMessageCode(operation);
    if (code == 0) throw std::logic_error("no list in codes.cpp holds " + operation);
    RegisteredAnswer& known = answers()[{system, code}];
    if (known.function && function) throw std::logic_error(operation + " is answered twice");
    known = {function, audience};  // a null function removes the operation's answer
}

AnswerFunction answerTo(int64_t system, int64_t operation) {
    auto found = answers().find({system, operation});
    return found == answers().end() ? nullptr : found->second.function;
}

AnswerFunction answerFor(const ServerPlayer& player, int64_t system, int64_t operation) {
    const Audience other = puzzle::isPuzzlePlayer(player.basic.read()) ? CARD_GAME : PUZZLE_GAME;
    auto found = answers().find({system, operation});
    return found == answers().end() || found->second.audience == other ? nullptr : found->second.function;
}

static std::vector<void (*)(Server&, ServerPlayer&)>& news() {
    static std::vector<void (*)(Server&, ServerPlayer&)> list;
    return list;
}
void everyReconnection(void (*tell)(Server&, ServerPlayer&)) { news().push_back(tell); }
const std::vector<void (*)(Server&, ServerPlayer&)>& missedNews() { return news(); }

static std::vector<void (*)(Server&)>& acts() {
    static std::vector<void (*)(Server&)> list;
    return list;
}
void whilePlayed(void (*act)(Server&)) { acts().push_back(act); }
const std::vector<void (*)(Server&)>& pastimes() { return acts(); }

static std::map<std::string, TimedChange>& timedChanges() {
    static std::map<std::string, TimedChange> table;
    return table;
}
void onTime(const std::string& name, TimedChange change) { timedChanges()[name] = change; }
TimedChange timedChange(const std::string& name) {
    auto found = timedChanges().find(name);
    return found == timedChanges().end() ? nullptr : found->second;
}

static std::vector<void (*)(ServerPlayer&)>& fittings() {
    static std::vector<void (*)(ServerPlayer&)> list;
    return list;
}
void everyLoad(void (*fit)(ServerPlayer&)) { fittings().push_back(fit); }
const std::vector<void (*)(ServerPlayer&)>& loadChanges() { return fittings(); }

void everyDay(DailyChange change) { changes().push_back(change); }
const std::vector<DailyChange>& dailyChanges() { return changes(); }
