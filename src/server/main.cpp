// The game server as a program of its own.
#include <sys/resource.h>
#include <sys/stat.h>

#include <csignal>
#include <ctime>

#include "engine/fault.h"
#include "host/clock.h"
#include "host/log.h"
#include "host/main_thread.h"
#include "server/gatekeeper.h"
#include "server/server.h"

static volatile std::sig_atomic_t stopping = 0;

static int usage() {
    std::fputs(
        "gameserver [--port N] [--web-port N] [--address A] [--world FILE] [--seed N] [--mode puzzle]\n"
        "Runs all servers of the game. Without --world nothing is saved.\n",
        stderr);
    return 2;
}

// Writes a log line with the time. Any thread may call it.
static void writeWithTime(const std::string& line) {
    const std::time_t now = std::time_t(hostClock.now());
    std::tm local{};
    char time[32];
    std::strftime(time, sizeof time, "%Y-%m-%d %H:%M:%S", localtime_r(&now, &local));
    std::fprintf(stderr, "%s  %s\n", time, line.c_str());
}

// Logs each player who has logged in or left since the last call.
static void logVisitors(Server& server) {
    static std::map<int64_t, std::string> present;
    std::map<int64_t, std::string> now;
    for (const ServerPlayer* player : server.playing()) now[player->id] = player->base.read().playerName;
    auto tell = [](const auto& visitor, const char* what) {
        const auto& [id, name] = visitor;
        force_print("%s (%lld) %s", name.empty() ? "A new player" : name.c_str(), (long long)id, what);
    };
    for (auto& visitor : now)
        if (!present.contains(visitor.first)) tell(visitor, "is here");
    for (auto& visitor : present)
        if (!now.contains(visitor.first)) tell(visitor, "has left");
    present = std::move(now);
}

// Reports trouble with the world's file: to the host in the log, or to all players as a notice. Players can't see the
// server's log. If the disk stays full, the notice is repeated after a while.
static void tellTrouble(Server& server) {
    constexpr int64_t PAUSE = 30;
    static int64_t told = 0;
    const auto trouble = server.takeTrouble();
    if (!trouble) return;
    if (trouble == WorldTrouble::RESTORED) {
        force_print("The world was damaged or missing and was replaced by its copy.");
    } else if (trouble == WorldTrouble::BEGUN_ANEW) {
        force_print("The world's file was empty, so a new world begins.");
    } else if (std::abs(serverNow() - told) >= PAUSE) {
        told = serverNow();
        server.announce("return {msg={{'服务器暂时无法保存进度，请开服的朋友检查磁盘。此前的进度不受影响。',1}}}");
    }
}

int main(int count, char** words) {
    umask(077);  // anybody who can read the world can play as any of its players
    // Allows as many connections as possible. Players stay connected, so the usual limit of 1,024 could lock others
    // out.
    if (rlimit files; getrlimit(RLIMIT_NOFILE, &files) == 0) {
        files.rlim_cur = files.rlim_max;
        setrlimit(RLIMIT_NOFILE, &files);
    }
    logSink = boundedLog(writeWithTime);
    ServerConfig config{.port = 42000, .webPort = 42001};
    for (int i = 1; i < count; i += 2) {
        std::string name = words[i];
        if (i + 1 == count) return usage();
        if (name == "--port") config.port = std::atoi(words[i + 1]);
        else if (name == "--web-port") config.webPort = std::atoi(words[i + 1]);
        else if (name == "--address") config.address = words[i + 1];
        else if (name == "--world") config.world = words[i + 1];
        else if (name == "--seed") config.seed = std::strtoull(words[i + 1], nullptr, 10);
        else if (name == "--mode" && std::string_view(words[i + 1]) == "puzzle") config.puzzle = true;
        else return usage();
    }
    for (int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { stopping = 1; });

    try {
        Server server(config);
        if (!server.start()) return 1;
        std::printf("listening on %s:%d, version check at %s\n", config.address.c_str(), server.port(),
                    server.web.url().c_str());
        std::fflush(stdout);
        int64_t second = 0;
        while (!stopping) {
            waitForPosts(0.25);
            runPosted();
            trapped([&] {
                if (std::exchange(second, serverNow()) != serverNow()) logVisitors(server);
                server.step();
                tellTrouble(server);
            });
        }
    } catch (const std::exception& error) {
        force_print("%s", error.what());
        return 1;
    }
    return 0;
}
