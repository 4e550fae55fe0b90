// Global state that returns to its initial value at each login.
#pragma once

// Resets every `Declared` to its initial value.
void Init_G_NeedInitTable();

class DeclaredBase {
    friend void Init_G_NeedInitTable();

protected:
    DeclaredBase();
    virtual ~DeclaredBase();
    virtual void reset() = 0;
};

// Holds a global state: `inline Declared<GuideTip> GuideTipTable;`, then `GuideTipTable->hasReceived = false`. A reset
// keeps the address of the value.
template <class T>
class Declared : DeclaredBase {
public:
    explicit Declared(T contents = {}) : declared(std::move(contents)), value(declared) {}
    T* operator->() { return &value; }
    T& operator*() { return value; }

private:
    void reset() override { value = declared; }
    const T declared;
    T value;
};
