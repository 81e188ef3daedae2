#pragma once
#include <pugixml.hpp>

#include "engine/text/text.h"

namespace engine {
struct Animation;

/// One parsed layout. It stays as long as somebody builds from it, also when the file is read anew meanwhile.
struct LayoutFile {
    std::string path, text;
    pugi::xml_document document;
    std::shared_ptr<const Animation> animation;

    /// By its name alone, wherever it lies below res/layouts; null when there is none or it can't be parsed.
    static std::shared_ptr<const LayoutFile> find(std::string_view name);
    static std::shared_ptr<const LayoutFile> styles();       // the one whose elements are the styles
    static pugi::xml_node findStyle(std::string_view name);  // empty when there is none
    pugi::xml_node root() const { return document.document_element(); }
    void report(ptrdiff_t offset, std::string_view fault) const;  // with the line
};

/// An attribute, read as whatever its setter takes. A value that doesn't fit is reported and read as the type's default.
class Attribute {
public:
    Attribute(const LayoutFile& file, pugi::xml_node element, pugi::xml_attribute attribute)
        : file_(file), element_(element), attribute_(attribute) {}
    std::string_view name() const { return attribute_.name(); }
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
    std::vector<float> numbers(size_t least, size_t most) const;

    void read(float& value) const;
    void read(int& value) const;
    void read(int64_t& value) const;
    void read(bool& value) const;
    void read(Vec2& value) const;  // one number stands for both
    void read(Vec3& value) const;
    void read(Rect& value) const;
    void read(Colour& value) const;
    void read(std::string& value) const { value = attribute_.value(); }
    void read(std::string_view& value) const { value = attribute_.value(); }
    void read(std::optional<Colour>& value) const { value = as<Colour>(); }
    void read(std::optional<Shadow>& value) const;  // offset and blur; empty: a slight drop

    const LayoutFile& file_;
    pugi::xml_node element_;
    pugi::xml_attribute attribute_;
};
}  // namespace engine
