#include "server/gatekeeper.h"

#include <sodium.h>

#include <condition_variable>
#include <mutex>
#include <thread>

#include "host/main_thread.h"
#include "runtime/game_clock.h"
#include "server/limits.h"
#include "server/server.h"

struct Passwords::Worker {
    struct Line {
        std::deque<Work> waiting;
        int64_t served = 0;  // the last turn in which a password of this account was hashed
    };
    std::mutex guard;
    std::condition_variable changed;
    std::map<std::string, Line> lines;  // the queues of waiting passwords, by account
    size_t waiting = 0;
    int64_t turn = 0;
    bool ending = false;
    std::thread thread{[this] {
        for (std::unique_lock lock(guard);;) {
            changed.wait(lock, [this] { return ending || waiting > 0; });
            if (ending) return;
            auto next = [](const auto& line) { return std::pair(line.second.waiting.empty(), line.second.served); };
            Line& line = std::ranges::min_element(lines, {}, next)->second;
            line.served = ++turn;
            const Work work = std::move(line.waiting.front());
            line.waiting.pop_front();
            if (--waiting == 0) lines.clear();
            lock.unlock();
            postToMain(work(false));
            lock.lock();
        }
    }};
};

Passwords::Passwords() = default;

Passwords::~Passwords() {
    if (!worker) return;
    {
        std::lock_guard lock(worker->guard);
        worker->ending = true;
    }
    worker->changed.notify_all();
    worker->thread.join();
}

void Passwords::run(const std::string& account, Work work) {
    if (!worker) worker = std::make_unique<Worker>();
    std::lock_guard lock(worker->guard);
    auto& lines = worker->lines;
    lines[account].waiting.push_back([work = std::move(work), underWay = std::make_shared<BackgroundWork>()](
                                         bool givenUp) { return work(givenUp); });
    if (++worker->waiting > PASSWORDS_WAITING) {
        auto length = [](const auto& line) { return line.second.waiting.size(); };
        auto& longest = std::ranges::max_element(lines, {}, length)->second.waiting;
        postToMain(longest.back()(true));
        longest.pop_back();
        --worker->waiting;
    }
    worker->changed.notify_all();
}

void Passwords::hash(const std::string& password, std::function<void(const std::string&)> done) {
    run("", [password, done = std::move(done)](bool givenUp) {
        char hash[crypto_pwhash_STRBYTES];
        const bool made =
            !givenUp && crypto_pwhash_str(hash, password.data(), password.size(), crypto_pwhash_OPSLIMIT_INTERACTIVE,
                                          crypto_pwhash_MEMLIMIT_INTERACTIVE) == 0;
        return [done, made = std::string(made ? hash : "")] { done(made); };
    });
}

void Passwords::verify(const std::string& account, const std::string& hash, const std::string& password,
                       std::function<void(std::optional<bool>)> done) {
    run(account, [hash, password, done = std::move(done)](bool givenUp) {
        std::optional<bool> right;
        if (!givenUp) right = crypto_pwhash_str_verify(hash.c_str(), password.data(), password.size()) == 0;
        return [done, right] { done(right); };
    });
}

namespace {
struct KeyNotes {
    std::string secret;
    static void registerKeys(Keys<KeyNotes>& keys) { keys.registerKey("secretKey", &KeyNotes::secret); }
};
}  // namespace

ServerKeys keysOf(Server& server) {
    std::string& secret = server.shared().of<KeyNotes>().secret;
    if (secret.empty()) {
        secret = ServerKeys::newSecret();
        server.keep();
    }
    return ServerKeys(secret);
}

// ---- Logins of players

int64_t Logins::add(std::shared_ptr<Login> login) {
    int64_t uid = 0;
    while (uid == 0 || byUid.contains(uid)) {
        randombytes_buf(&uid, sizeof uid);
        uid &= (int64_t(1) << 62) - 1;
    }
    std::vector<int64_t>& own = ofPlayer[login->player];
    auto before = std::ranges::find_if(own, [&](int64_t old) { return byUid[old]->device == login->device; });
    if (before == own.end() && own.size() == LOGINS_KEPT) {
        before = std::ranges::find_if(own, [&](int64_t old) { return !byUid[old]->playing; });
        if (before == own.end()) before = own.begin();
    }
    if (before != own.end()) byUid.erase(*before), own.erase(before);
    own.push_back(uid);
    byUid[uid] = std::move(login);
    return uid;
}

std::shared_ptr<Login> Logins::find(int64_t uid) const {
    const auto found = byUid.find(uid);
    return found == byUid.end() ? nullptr : found->second;
}

void Logins::drop(int64_t player) {
    for (int64_t uid : ofPlayer[player]) {
        byUid[uid]->kickedOut = true;
        byUid.erase(uid);
    }
    ofPlayer.erase(player);
}

void Logins::kickOthers(const Login& login) {
    for (int64_t uid : ofPlayer[login.player])
        if (byUid[uid]->device != login.device) byUid[uid]->kickedOut = true;
}

// ---- The server's log

std::function<void(const std::string&)> boundedLog(std::function<void(const std::string&)> write) {
    struct Bound {
        std::mutex guard;
        Allowance lines{LOG_LINES_AT_ONCE, LOG_LINES_A_MINUTE};
        int leftOut = 0;
    };
    return [write = std::move(write), bound = std::make_shared<Bound>()](const std::string& line) {
        std::lock_guard lock(bound->guard);
        if (!bound->lines.take()) return void(++bound->leftOut);
        if (bound->leftOut) write("(" + std::to_string(std::exchange(bound->leftOut, 0)) + " lines are left out)");
        write(line.substr(0, LOG_LINE_BYTES));
    };
}

Gatekeeper::Gatekeeper() : newPlayers(NEW_PLAYERS_AT_ONCE, NEW_PLAYERS_A_MINUTE) {}

bool Gatekeeper::takesReport(int64_t player) {
    const int64_t today = gameDayOf(serverNow());
    if (std::exchange(reportsOf, today) != today) reports.clear();
    return ++reports[player] <= REPORTS_A_DAY;
}
