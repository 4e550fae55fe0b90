#include "runtime/declared.h"

namespace {
// The list of all global states that are reset at login. It is created on first use, because states in other files
// register themselves before main().
std::vector<DeclaredBase*>& G_NeedInitTable() {
    static auto* list = new std::vector<DeclaredBase*>;
    return *list;
}
}  // namespace

DeclaredBase::DeclaredBase() { G_NeedInitTable().push_back(this); }

DeclaredBase::~DeclaredBase() { std::erase(G_NeedInitTable(), this); }

void Init_G_NeedInitTable() {
    for (DeclaredBase* state : G_NeedInitTable()) state->reset();
}
