#include "host/process.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

bool startProgram(const std::vector<std::string>& command) {
    std::vector<char*> arguments;
    for (const std::string& part : command) arguments.push_back(const_cast<char*>(part.c_str()));
    arguments.push_back(nullptr);

    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    for (int stream : {0, 1, 2}) posix_spawn_file_actions_addopen(&files, stream, "/dev/null", O_RDWR, 0);
    // In a session of its own, a browser doesn't end with the terminal in which the game was started.
    posix_spawnattr_t independent;
    posix_spawnattr_init(&independent);
    posix_spawnattr_setflags(&independent, POSIX_SPAWN_SETSID);
    pid_t process = 0;
    int error = posix_spawnp(&process, arguments[0], &files, &independent, arguments.data(), environ);
    posix_spawnattr_destroy(&independent);
    posix_spawn_file_actions_destroy(&files);
    if (error) return false;
    // Waits for the program's end, because it would otherwise stay as a zombie.
    std::thread([process] { waitpid(process, nullptr, 0); }).detach();
    return true;
}
