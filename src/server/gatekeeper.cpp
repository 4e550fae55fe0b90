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
    std::mutex guard;
    std::condition_variable changed;
    std::deque<std::function<void()>> waiting;
    bool ending = false;
    std::thread thread{[this] {
        for (std::unique_lock lock(guard);;) {
            changed.wait(lock, [this] { return ending || !waiting.empty(); });
            if (ending) return;
            auto work = std::move(waiting.front());
            waiting.pop_front();
            lock.unlock();
            work();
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

// `work` runs on the thread, and what it gives on the main one.
bool Passwords::run(std::function<std::function<void()>()> work) {
    if (!worker) worker = std::make_unique<Worker>();
    std::lock_guard lock(worker->guard);
    if (worker->waiting.size() >= PASSWORDS_WAITING) return false;
    worker->waiting.push_back(
        [work = std::move(work), underWay = std::make_shared<BackgroundWork>()] { postToMain(work()); });
    worker->changed.notify_all();
    return true;
}

bool Passwords::hash(const std::string& password, std::function<void(const std::string&)> done) {
    return run([password, done = std::move(done)] {
        char hash[crypto_pwhash_STRBYTES];
        const bool made = crypto_pwhash_str(hash, password.data(), password.size(), crypto_pwhash_OPSLIMIT_INTERACTIVE,
                                            crypto_pwhash_MEMLIMIT_INTERACTIVE) == 0;
        return [done, made = std::string(made ? hash : "")] { done(made); };
    });
}

bool Passwords::verify(const std::string& hash, const std::string& password, std::function<void(bool)> done) {
    return run([hash, password, done = std::move(done)] {
        const bool right = crypto_pwhash_str_verify(hash.c_str(), password.data(), password.size()) == 0;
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

Gatekeeper::Gatekeeper() : newPlayers(NEW_PLAYERS_AT_ONCE, NEW_PLAYERS_A_MINUTE) {}

bool Gatekeeper::takesReport(int64_t player) {
    const int64_t today = gameDayOf(serverNow());
    if (std::exchange(reportsOf, today) != today) reports.clear();
    return ++reports[player] <= REPORTS_A_DAY;
}
