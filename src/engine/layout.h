// Screens from layout files: `assets/layouts/NAME.xml` becomes a tree of nodes with named members and timelines.
#pragma once

#include "engine/handlers.h"
#include "engine/node.h"

class Markup;

class Layout : public Node {
public:
    std::string file;                         // without its ending
    std::map<std::string, Handler> handlers;  // for the buttons and timelines inside it, before the global ones

    // Plays a timeline from its start. Another one that moves the same nodes ends without its `onEnd`.
    void play(const std::string& timeline, std::function<void()> onEnd = {});
    void playFrom(const std::string& timeline, double seconds, std::function<void()> onEnd = {});
    void stop();
    bool has(const std::string& timeline) const;
    double seconds(const std::string& timeline) const;  // 0 for a missing one, which is reported
    std::string playing() const;                        // the latest that still runs, or ""
    bool moves(const Node& member) const;               // whether a timeline that runs has keys for it
    void resetPlaces();                                 // what timelines moved goes back to where the layout put it

    void load(const std::string& name, const std::string& part = "");  // what loadLayout does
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
    std::map<std::string, Vec2> places;  // of the nodes that timelines move, by name
};

// A missing or damaged file is reported with its place and gives a visible stand-in; what can be read of it is kept.
// `part` names a <template> of the file: the rows and cells that its lists repeat.
std::shared_ptr<Layout> loadLayout(const std::string& name, const std::string& part = "");
std::vector<std::string> layoutNames();
