// What can go wrong with a world on disk, as far as its player has to hear of it.
#pragma once

enum class WorldTrouble {
    // The game goes on.
    RESTORED,    // it was damaged or missing, and its copy has taken its place
    BEGUN_ANEW,  // its file was empty, and there was no copy
    // It doesn't open, or nothing more is kept.
    DAMAGED,  // and so is its copy
    NEWER,    // a later build has written it
    IN_USE,
    UNWRITABLE,
    DISK_FULL,
};

struct WorldFault : std::runtime_error {
    WorldFault(WorldTrouble trouble, const std::string& what) : runtime_error("world: " + what), trouble(trouble) {}
    const WorldTrouble trouble;
};
