#pragma once
#include <deque>

#include "engine/layout/layoutFile.h"

namespace engine {
using Set = std::function<void(Node&, const Attribute&)>;
using StyleField = std::function<void(TextStyle&, const Attribute&)>;
/// An attribute's name and what it does.
struct Taker {
    std::string_view name;
    std::variant<Set, StyleField> set;
};

/// What an element of a layout file becomes, and which attributes it takes: those named like the setters of its class.
struct ElementKind {
    Ref<Node> (*make)(std::string_view source);
    std::string_view base;                // takes the attributes of that kind too
    std::deque<Taker> attributes;         // which parsed layouts point at, whatever is added
    TextStyle (*style)(Node&) = nullptr;  // kinds that show text: the style they begin with, and how they take it
    void (*setStyle)(Node&, const TextStyle&) = nullptr;

    static const ElementKind* find(std::string_view element);
    const Taker* taker(std::string_view attribute) const;  // null when it is unknown
};

/// One that the game adds to those of every element. It registers itself, from the source that does what it says:
///     const engine::GameAttribute giving("givesWay", [](Node& node, const engine::Attribute& value) { ... });
struct GameAttribute {
    GameAttribute(std::string_view name, Set set);
};
std::string localText(std::string_view key);
}  // namespace engine
