// The kinds of trouble with a world's file that the player has to be told about.
#pragma once

enum class WorldTrouble {
    // Trouble after which the game goes on, with a restored world or with a new one.
    RESTORED,    // the world was damaged or missing, and its copy has taken its place
    BEGUN_ANEW,  // the world's file was empty, and there was no copy
    // Trouble after which the world doesn't open, or the players' progress is no longer saved.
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
