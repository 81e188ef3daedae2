#pragma once
#include "engine/layout/layoutFile.h"

namespace engine {
/// What an element of a layout file becomes, and which attributes it takes: those named like the setters of its class.
struct ElementKind {
    using Set = std::function<void(Node&, const Attribute&)>;
    Ref<Node> (*make)(std::string_view source);
    std::string_view base;  // takes the attributes of that kind too
    std::map<std::string_view, Set> attributes;
    TextStyle (*style)(Node&) = nullptr;  // kinds that show text: the style they begin with, and how they take it
    void (*setStyle)(Node&, const TextStyle&) = nullptr;

    static const ElementKind* find(std::string_view element);
    const Set* setter(std::string_view attribute) const;
};

using StyleField = std::function<void(TextStyle&, const Attribute&)>;
const StyleField* styleField(std::string_view attribute);
std::string localText(std::string_view key);
}  // namespace engine
