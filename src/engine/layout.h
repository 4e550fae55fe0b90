// Screens from layout files: `assets/layouts/NAME.xml` becomes a tree of nodes with named members and timelines.
#pragma once

#include "engine/node.h"

class Layout : public Node {
public:
    std::string file;  // without its ending

    // Plays a timeline from its start; another one that moves the same nodes ends. `onEnd` is called after its last key, for
    // one that repeats never.
    void play(const std::string& timeline, std::function<void()> onEnd = {});
    void playFrom(const std::string& timeline, double seconds);
    void stop();
    bool has(const std::string& timeline) const;
    double seconds(const std::string& timeline) const;  // 0 for a missing one, which is reported
    std::string playing() const;

    struct Timeline;
    std::map<std::string, std::shared_ptr<const Timeline>> timelines;

protected:
    void tick(double) override;

private:
    std::shared_ptr<const Timeline> current;
    double time = 0;
    std::function<void()> ended;
};

// A missing or damaged file is reported with its place and gives a visible stand-in; what can be read of it is kept.
std::shared_ptr<Layout> loadLayout(const std::string& name);
std::vector<std::string> layoutNames();
