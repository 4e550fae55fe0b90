// Shared state with declared contents that a new login brings back.
#pragma once

// Gives every declared state its declared contents again.
void Init_G_NeedInitTable();

class DeclaredBase {
    friend void Init_G_NeedInitTable();

protected:
    DeclaredBase();
    virtual ~DeclaredBase();
    virtual void reset() = 0;
};

// `inline Declared<OtherShop> SMGui20_Table;` then `SMGui20_Table->tab = 3`. It keeps its address over a reset.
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
