// Reads the XML files that people write by hand: layouts, pictures, the theme. Whatever is wrong becomes one line with
// its file and line number, and the rest counts.
#pragma once

#include <pugixml.hpp>

#include "engine/geometry.h"

class Markup {
public:
    // `place` is what faults call the file. A damaged text is reported and keeps what stands before the damage.
    Markup(std::string place, std::string text);
    // A file below assets/, or none if it is missing.
    static std::shared_ptr<const Markup> read(const std::string& file);

    pugi::xml_node root() const { return document.document_element(); }
    void fault(pugi::xml_node element, const std::string& what) const;

private:
    int line(ptrdiff_t offset) const;
    std::string place, text;
    pugi::xml_document document;
};

// The entry of a list "a|b|c" for an index from 0; the list begins anew after its last.
std::string entryOf(std::string_view list, int index);

// The attributes of one element. Each is asked for by name with what holds without it; `finish` reports the ones that
// nobody asked for, so a misspelt one never passes in silence.
class Attributes {
public:
    // For a repeated element `number` is its turn from 1: it takes the place of "{n}" and picks from "a|b|c".
    Attributes(const Markup& markup, pugi::xml_node element, int number = 0)
        : markup(markup), element(element), repeat(number) {}

    bool has(const char* name);
    std::string text(const char* name, const std::string& otherwise = "");
    double number(const char* name, double otherwise = 0);
    bool flag(const char* name, bool otherwise = false);  // "yes" or "no"
    Colour colour(const char* name, Colour otherwise);
    Vec2 pair(const char* name, Vec2 otherwise);  // "12,40"; one number counts for both
    // Places and sizes may be parts of what stands around them: "50%,100%-12", "100%x24".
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
