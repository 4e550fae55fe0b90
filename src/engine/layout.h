// Builds screens from layout files: `assets/layouts/NAME.xml` becomes a tree of nodes with named members and timelines.
#pragma once

#include "engine/handlers.h"
#include "engine/node.h"

class Markup;

class Layout : public Node {
public:
    std::string file;  // the file's name without its extension
    // Handlers for the buttons and timelines of this layout; they come before the global ones.
    std::map<std::string, Handler> handlers;

    // Plays a timeline from its start. Stops other timelines that move the same nodes, without calling their `onEnd`.
    void play(const std::string& timeline, std::function<void()> onEnd = {});
    void playFrom(const std::string& timeline, double seconds, std::function<void()> onEnd = {});
    void stop();
    bool has(const std::string& timeline) const;
    // A timeline's length; 0 for a missing timeline, which is reported.
    double seconds(const std::string& timeline) const;
    std::string playing() const;           // the latest timeline that is still running, or ""
    bool moves(const Node& member) const;  // true if a running timeline has keys for this node
    void resetPlaces();                    // moves the nodes of all timelines back to their places in the layout

    // Fills this layout from a layout file, as `loadLayout` does.
    void load(const std::string& name, const std::string& part = "");
    void read(const Markup& markup, const std::string& part);

    struct Timeline;
    std::map<std::string, std::shared_ptr<const Timeline>> timelines;

protected:
    void tick(double) override;

private:
    struct Playing;
    void callKey(const std::string& key);
    void removeMasksLater();
    std::vector<std::shared_ptr<Playing>> plays;
    std::map<std::string, Vec2> places;  // the original places of the nodes that timelines move, by the nodes' names
};

// Loads a layout. A missing or damaged file is reported and gives a visible stand-in; readable parts of a damaged file
// are kept. `part` names a <template> of the file, such as the row of a list.
std::shared_ptr<Layout> loadLayout(const std::string& name, const std::string& part = "");
std::vector<std::string> layoutNames();
