#pragma once
#include <pugixml.hpp>

#include "engine/text/text.h"

namespace engine {
struct Animation;

/// An element of a parsed layout; what its names mean is looked up already. Those of a file stand in a row, each before what it holds.
struct Element {
    struct Stated {
        const struct Taker* taker;  // who takes the attribute: it has its name
        const char* value;
    };
    const struct ElementKind* kind;
    const char* name;
    const Stated* first = nullptr;
    uint32_t offset = 0, count = 0, length = 1;  // in the file; of attributes; of elements, with all that it holds

    std::span<const Stated> attributes() const { return {first, count}; }
    const Stated* find(std::string_view attribute) const;
    std::string_view word(std::string_view attribute) const;  // "" when it isn't stated

    /// To go through what it holds.
    struct Child {
        const Element* at;
        const Element& operator*() const { return *at; }
        Child& operator++() { return at += at->length, *this; }
        bool operator==(const Child&) const = default;
    };
    Child begin() const { return {this + 1}; }
    Child end() const { return {this + length}; }
};

/// One parsed layout. It stays as long as somebody builds from it, also when the file is read anew meanwhile.
struct LayoutFile {
    std::string path, text;  // names and values lie where they were read
    std::vector<Element> elements;
    std::vector<Element::Stated> attributes;
    std::shared_ptr<const LayoutFile> styles;  // some of the values lie there
    std::shared_ptr<const Animation> animation;

    /// By its name alone, wherever it lies below res/layouts; null when there is none or it can't be parsed.
    static std::shared_ptr<const LayoutFile> find(std::string_view name);
    const Element& root() const { return elements.front(); }
    const Element* named(std::string_view name) const;            // null when there is none
    void report(ptrdiff_t offset, std::string_view fault) const;  // with the line
};
constexpr std::string_view stylesName = "styles";  // of the file whose elements are the styles
/// Reads a few layouts that nobody has asked for yet, until all are read: then they open without a look at their files.
void readNextLayouts();

/// An attribute, read as whatever its setter takes. A value that doesn't fit is reported and read as the type's default.
class Attribute {
public:
    Attribute(const LayoutFile& file, const Element& element, const Element::Stated& stated);
    Attribute(const LayoutFile& file, pugi::xml_node element, pugi::xml_attribute attribute);
    template <class T>
    T as() const {
        if constexpr (std::is_enum_v<T>) {
            return T(choice(words(T{})));
        } else {
            T value{};
            read(value);
            return value;
        }
    }
    void report(std::string_view fault) const;

private:
    using Words = std::span<const std::string_view>;
    static Words words(Align);
    static Words words(VAlign);
    static Words words(Fit);
    static Words words(Blend);
    int choice(Words words) const;
    /// How many there are.
    size_t numbers(std::span<float> found, size_t least) const;

    void read(float& value) const;
    void read(int& value) const;
    void read(int64_t& value) const;
    void read(bool& value) const;
    void read(Vec2& value) const;  // one number stands for both
    void read(Vec3& value) const;
    void read(Rect& value) const;
    void read(Colour& value) const;
    void read(std::string& value) const { value = value_; }
    void read(std::string_view& value) const { value = value_; }
    void read(std::optional<Colour>& value) const { value = as<Colour>(); }
    void read(std::optional<Shadow>& value) const;  // offset and blur; empty: a slight drop

    const LayoutFile& file_;
    ptrdiff_t offset_;
    const char *element_, *value_;
    std::string_view name_;
};
}  // namespace engine
