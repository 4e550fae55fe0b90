#include "runtime/declared.h"

namespace {
// Made when first needed, since states in other files are declared before main().
std::vector<DeclaredBase*>& all() {
    static auto* list = new std::vector<DeclaredBase*>;
    return *list;
}
}  // namespace

DeclaredBase::DeclaredBase() { all().push_back(this); }

DeclaredBase::~DeclaredBase() { std::erase(all(), this); }

void DeclaredBase::resetAll() {
    for (DeclaredBase* state : all()) state->reset();
}
