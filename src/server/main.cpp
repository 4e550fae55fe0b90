// The game server as a program of its own.
#include <sys/resource.h>
#include <sys/stat.h>

#include <csignal>

#include "host/log.h"
#include "host/main_thread.h"
#include "server/gatekeeper.h"
#include "server/server.h"

static volatile std::sig_atomic_t stopping = 0;

static int usage() {
    std::fputs(
        "gameserver [--port N] [--web-port N] [--address A] [--world FILE] [--seed N] [--mode puzzle]\n"
        "Plays all servers of the game. Without --world nothing is kept.\n",
        stderr);
    return 2;
}

int main(int count, char** words) {
    umask(077);  // whoever reads the world can play as anybody in it
    // Whoever is in stays, so the usual 1,024 connections would keep others out some day.
    if (rlimit files; getrlimit(RLIMIT_NOFILE, &files) == 0) {
        files.rlim_cur = files.rlim_max;
        setrlimit(RLIMIT_NOFILE, &files);
    }
    logSink = boundedLog([](const std::string& line) { std::fprintf(stderr, "%s\n", line.c_str()); });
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
        while (!stopping) {
            waitForPosts(0.25);
            runPosted();
            server.step();
            if (auto trouble = server.takeTrouble(); trouble == WorldTrouble::RESTORED)
                force_print("The world was damaged or missing; its copy has taken its place.");
            else if (trouble == WorldTrouble::BEGUN_ANEW) force_print("The world's file was empty; it begins anew.");
        }
    } catch (const std::exception& error) {
        force_print("%s", error.what());
        return 1;
    }
    return 0;
}
