// The named timelines of a layout: keys that move its nodes and call functions.
#pragma once

#include "engine/action.h"
#include "engine/layout.h"
#include "engine/markup.h"

struct Layout::Timeline {
    enum Property { Position, Move, Scale, Rotation, Opacity, Visible };
    struct Key {
        double at;
        Vec2 value;  // one number stands in x
        Ease ease;   // of the way that leads to this key
    };
    struct Track {
        std::string node;
        Property property;
        std::vector<Key> keys;  // by time
    };
    struct Call {
        double at;
        std::string function;
    };
    std::string name;
    double seconds = 0;
    bool loop = false, automatic = false;
    std::vector<Track> tracks;
    std::vector<Call> calls;  // by time

    static std::shared_ptr<const Timeline> read(const Markup& markup, pugi::xml_node element, const Layout& layout);
};
