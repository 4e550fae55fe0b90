// Shared state with declared contents that a new login brings back.
#pragma once

class DeclaredBase {
public:
    // Gives every declared state but the lasting ones its declared contents again.
    static void resetAll();

protected:
    explicit DeclaredBase(bool lasting);
    virtual ~DeclaredBase();
    virtual void reset() = 0;

private:
    bool lasting;
};

constexpr bool LASTING = true;

// `inline Declared<OtherShop> SMGui20_Table;` then `SMGui20_Table->tab = 3`. It keeps its address over a reset.
template <class T>
class Declared : DeclaredBase {
public:
    explicit Declared(T contents = {}, bool lasting = false)
        : DeclaredBase(lasting), declared(std::move(contents)), value(declared) {}
    T* operator->() { return &value; }
    T& operator*() { return value; }

private:
    void reset() override { value = declared; }
    const T declared;
    T value;
};
