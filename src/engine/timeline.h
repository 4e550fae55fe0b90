// The named timelines of a layout. Their keys move nodes and call handlers.
#pragma once

#include "engine/action.h"
#include "engine/layout.h"
#include "engine/markup.h"

struct Layout::Timeline {
    enum Property { Position, Move, Scale, Rotation, Opacity, Visible };
    struct Key {
        double at;
        Vec2 value;  // the property's value; a property with a single number uses x
        Ease ease;   // how the value changes on its way to this key
    };
    struct Track {
        std::string node;
        Property property;
        std::vector<Key> keys;  // the keys of the track, sorted by time
    };
    struct Call {
        double at;
        std::string function;
    };
    std::string name;
    double seconds = 0;
    bool loop = false, automatic = false;
    std::vector<Track> tracks;
    std::vector<Call> calls;  // the calls of functions, sorted by time

    static std::shared_ptr<const Timeline> read(const Markup& markup, pugi::xml_node element, const Layout& layout);
};
