// The world's file: how it is opened and checked, and the copy that takes its place when it is damaged.
#include <fcntl.h>
#include <unistd.h>

#include <filesystem>

#include "engine/files.h"
#include "host/log.h"
#include "server/world_store.h"

namespace fs = std::filesystem;

namespace {
std::string copyOf(const std::string& file) { return file + ".copy"; }

bool hasContent(const std::string& file) {
    std::error_code missing;
    return fs::file_size(file, missing) > 0 && !missing;
}

// Renames a damaged world. Nothing is ever deleted or overwritten, because somebody may still rescue the game from it.
void setAside(const std::string& file) {
    std::string aside = file + ".damaged";
    for (int n = 2; fs::exists(aside) || fs::exists(aside + "-wal"); ++n) aside = file + ".damaged" + std::to_string(n);
    for (const char* part : {"-wal", ""}) {
        std::error_code error;
        if (fs::exists(file + part, error)) fs::rename(file + part, aside + part, error);
        if (error) throw WorldFault(WorldTrouble::UNWRITABLE, file + part + ": " + error.message());
    }
}

void write(const std::string& file, std::string_view content) {
    if (writeFile(file, content)) return;
    const bool full = errno == ENOSPC || errno == EDQUOT || errno == EFBIG;
    throw WorldFault(full ? WorldTrouble::DISK_FULL : WorldTrouble::UNWRITABLE, file + ": " + std::strerror(errno));
}

// Gives SQLite's log its usual size at once. Otherwise it grows while the game is played, and if the disk fills up
// during a fight that was paid for, its result couldn't be saved.
void reserveLog(const std::string& file) {
    constexpr off_t USUAL_SIZE = 5 << 20;  // SQLite empties its log after 1,000 pages of 4 KB
    std::error_code unknown;
    // On a disk that is nearly full, the game needs the room elsewhere, such as for the world's copy.
    if (fs::space(file, unknown).available < 2 * USUAL_SIZE) return;
    const int log = open((file + "-wal").c_str(), O_WRONLY | O_CLOEXEC);
    if (log < 0) return;
    const off_t written = lseek(log, 0, SEEK_END);
    // If the disk or a quota refuses this after all, the log returns to its former size.
    if (written < USUAL_SIZE && posix_fallocate(log, written, USUAL_SIZE - written) != 0 &&
        ftruncate(log, written) != 0)
        force_print("%s-wal: %s", file.c_str(), std::strerror(errno));
    close(log);
}
}  // namespace

WorldStore::WorldStore(const std::string& given) : file(given) {
    std::error_code unknown;
    const bool isNew = !fs::exists(file, unknown) && !unknown;
    try {
        if (file.empty()) connect(":memory:");
        else openOrRestore();
        begin();
        if (!file.empty()) reserveLog(file);
    } catch (...) {
        disconnect();
        // Deletes the unfinished file of a new world. It would later be taken for a lost world.
        if (isNew) fs::remove(file, unknown);
        throw;
    }
    // From here on this server uses the world, so SQLite may write its log into the file when the world closes.
    sqlite3_db_config(database, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 0, nullptr);
    keepCopy();
}

// Copies the world again when it closes, because the copy from the start lacks all progress since then.
WorldStore::~WorldStore() {
    try {
        if (!file.empty() && sqlite3_total_changes(database) > 0 && check()) keepCopy();
    } catch (const std::exception& error) {
        force_print("%s", error.what());
    }
    disconnect();
}

void WorldStore::connect(const std::string& path) {
    disconnect();
    // Gives the file to its owner alone, readable and writable. Earlier builds have left it readable for all users,
    // although it names the devices by which guests log in. And a file that comes from a read-only medium couldn't be
    // written. This runs twice, because a new file exists only after it was opened.
    auto takeForOurselves = [&path] {
        std::error_code notOurs;
        fs::permissions(path, fs::perms::owner_read | fs::perms::owner_write, notOurs);
    };
    takeForOurselves();
    const int opened = sqlite3_open(path.c_str(), &database);
    succeed(database, opened);
    takeForOurselves();
    sqlite3_db_config(database, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
    // The world belongs to one server at a time: players live in its memory, and a second one would write over them.
    for (const char* claim : {"PRAGMA locking_mode = EXCLUSIVE;", "BEGIN EXCLUSIVE;", "COMMIT;"}) run(claim);
}

void WorldStore::disconnect() { sqlite3_close(std::exchange(database, nullptr)); }

void WorldStore::openOrRestore() {
    std::error_code unknown;
    const bool existed = fs::exists(file, unknown);
    // An empty world file isn't opened, because SQLite would then delete the log beside it.
    const bool empty = !hasContent(file);
    bool damaged = false;
    auto holdsAWorld = [&](const std::string& path) {
        try {
            connect(path);
            return check();
        } catch (const WorldFault& fault) {
            if (fault.trouble != WorldTrouble::DAMAGED) throw;
            force_print("%s: %s", path.c_str(), fault.what());
            damaged = true;
            return false;
        }
    };
    if (!empty && holdsAWorld(file)) return;

    const std::string copy = copyOf(file);
    const bool restorable = hasContent(copy) && holdsAWorld(copy);
    disconnect();
    if (damaged && !restorable) throw WorldFault(WorldTrouble::DAMAGED, file + " is damaged, and has no sound copy");
    setAside(file);
    if (restorable) write(file, readFile(copy).value_or(""));
    if (restorable || existed) trouble = restorable ? WorldTrouble::RESTORED : WorldTrouble::BEGUN_ANEW;
    connect(file);
}

// Copies the world. If this fails, the game goes on, and the player is told.
void WorldStore::keepCopy() {
    std::error_code error;
    if (file.empty() || !fs::exists(fs::absolute(file).parent_path(), error)) return;  // the world's folder was removed
    const std::string beside = copyOf(file) + ".new";
    fs::remove(beside, error);
    sqlite3* copy = nullptr;
    int result = sqlite3_open(beside.c_str(), &copy);
    // The copy needs no journal, because it only counts once it is complete and has its final name.
    if (result == SQLITE_OK) result = sqlite3_exec(copy, "PRAGMA journal_mode = OFF;", nullptr, nullptr, nullptr);
    if (result == SQLITE_OK) {
        sqlite3_backup* backup = sqlite3_backup_init(copy, "main", database, "main");
        result = backup ? sqlite3_backup_step(backup, -1) : sqlite3_errcode(copy);
        sqlite3_backup_finish(backup);
    }
    sqlite3_close(copy);
    if (result == SQLITE_DONE) fs::rename(beside, copyOf(file), error);
    if (result == SQLITE_DONE && !error) return;
    force_print("world: no copy was made: %s", error ? error.message().c_str() : sqlite3_errstr(result));
    fs::remove(beside, error);
    if (!trouble) trouble = result == SQLITE_FULL ? WorldTrouble::DISK_FULL : WorldTrouble::UNWRITABLE;
}
