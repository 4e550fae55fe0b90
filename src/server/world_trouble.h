// The kinds of trouble with a world's file that the player has to be told about.
#pragma once

enum class WorldTrouble {
    // The game goes on after these two troubles.
    RESTORED,    // the world was damaged or missing, and its copy has taken its place
    BEGUN_ANEW,  // the world's file was empty, and there was no copy
    // After the following troubles, the world doesn't open, or progress is no longer saved.
    DAMAGED,  // the world is damaged, and so is its copy
    NEWER,    // a newer build than this one has written the world
    IN_USE,
    UNWRITABLE,
    DISK_FULL,
};

struct WorldFault : std::runtime_error {
    WorldFault(WorldTrouble trouble, const std::string& what) : runtime_error("world: " + what), trouble(trouble) {}
    const WorldTrouble trouble;
};
