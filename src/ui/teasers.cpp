#include "ui/teasers.h"

namespace {
struct {
    Ref<Node> gamelayer1, gamelayer2;
} gui0119Table;
}  // namespace

bool showGui0119Tips1(const NodePtr&, std::optional<Vec2>) { return false; }
bool showGui0119Tips2(const NodePtr&, std::optional<Vec2>) { return false; }

void removeTeasers() {
    gui0119Table.gamelayer1->remove();
    gui0119Table.gamelayer2->remove();
}
