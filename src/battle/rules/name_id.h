// Names of animations, effects and models as small numbers, so that no step of a fight compares texts.
#pragma once

class NameId {
public:
    NameId() = default;
    explicit NameId(const std::string& text);
    const std::string& text() const;

    bool operator==(const NameId&) const = default;
    explicit operator bool() const { return id != 0; }  // false if the name is empty
    size_t index() const { return id; }

private:
    uint16_t id = 0;
};
