// Reads the XML files that people write by hand: layouts, pictures, the theme. Each error is reported with its file and
// line number, and the rest of the file is still used.
#pragma once

#include <pugixml.hpp>

#include "engine/geometry.h"

class Markup {
public:
    // `place` names the file in error reports. Damaged XML is reported, and everything before the damage is kept.
    Markup(std::string place, std::string text);
    // Reads a file in assets/; null if it is missing.
    static std::shared_ptr<const Markup> read(const std::string& file);

    pugi::xml_node root() const { return document.document_element(); }
    void fault(pugi::xml_node element, const std::string& what) const;

private:
    int line(ptrdiff_t offset) const;
    std::string place, text;
    pugi::xml_document document;
};

// Returns one entry of a list such as "a|b|c". `index` starts at 0; after the last entry the list starts again.
std::string entryOf(std::string_view list, int index);

// The attributes of an XML element. The caller reads each by name, with a default value. `finish` reports the
// attributes that were never read, which finds misspelt names.
class Attributes {
public:
    // For an element inside <repeat>, `number` is the number of the repetition, from 1. It replaces "{n}" and chooses
    // the entry of lists such as "a|b|c".
    Attributes(const Markup& markup, pugi::xml_node element, int number = 0)
        : markup(markup), element(element), repeat(number) {}

    bool has(const char* name);
    std::string text(const char* name, const std::string& otherwise = "");
    double number(const char* name, double otherwise = 0);
    bool flag(const char* name, bool otherwise = false);  // returns an attribute that is "yes" or "no"
    Colour colour(const char* name, Colour otherwise);
    // Returns an attribute such as "12,40"; a single number is used for both.
    Vec2 pair(const char* name, Vec2 otherwise);
    // Places and sizes may contain percentages of the parent's size: "50%,100%-12", "100%x24".
    Vec2 place(const char* name, Size within, Vec2 otherwise);
    Size size(const char* name, Size within, Size otherwise);
    template <class T>
    T choice(const char* name, const std::map<std::string, T>& choices, T otherwise) {
        if (!has(name)) return otherwise;
        auto found = choices.find(text(name));
        if (found != choices.end()) return found->second;
        fault("unknown " + std::string(name) + " \"" + text(name) + "\"");
        return otherwise;
    }

    void fault(const std::string& what) const { markup.fault(element, what); }
    void finish() const;

    const Markup& markup;
    const pugi::xml_node element;
    const int repeat;

private:
    double measure(const char* name, std::string_view word, double whole);
    std::pair<double, double> two(const char* name, char between, Size whole);
    std::set<std::string_view> asked;
};
