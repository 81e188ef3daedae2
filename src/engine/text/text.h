#pragma once
#include "engine/scene/node.h"

namespace engine {
enum class Align { Start, End, Left, Centre, Right };  // Start follows the language
enum class VAlign { Top, Centre, Bottom };
enum class Fit { Natural, Wrap, Shrink, Ellipsis };  // Wrap: at a width with free height; Shrink: into the box, not below `least`

struct Shadow {
    Colour colour{0, 0, 0};
    float opacity = 255, blur = 0;
    Vec2 offset{0};
    bool operator==(const Shadow&) const = default;
};

struct TextStyle {
    float size = 20;
    Colour colour;
    Align align = Align::Start;
    VAlign vertical = VAlign::Centre;
    std::string font;  // "" body, "heading", or the digit fonts "default", "gold", "title", "board"
    bool bold = false, italic = false, underline = false, strike = false;
    float outline = 0;
    Colour outlineColour = Colour::hex(0x150d2e);
    std::optional<Colour> lower;  // the letters run from `colour` at the top to this
    std::optional<Shadow> shadow;
    float lineGap = 0;
    float least = 13;       // to which letters shrink; more in what is drawn smaller, since they are read on the screen
    bool byPlayer = false;  // the first letter decides where the text begins, not the language
    bool operator==(const TextStyle&) const = default;
};

struct SpanStyle {
    std::optional<Colour> colour;
    float size = 0;
    bool underline = false, italic = false, bold = false;
    std::string font;          // as in TextStyle; empty: the text's own
    std::string link, custom;  // a link needs no name: one with only `custom` counts too
    bool operator==(const SpanStyle&) const = default;
};

/// A child that stands in the text like a letter: a picture, one with a text on it, an animation, or pictures over each other.
struct BoxSpec {
    enum Kind { Picture, Labelled, Animation, Stack } kind = Picture;
    std::vector<std::string> images;
    std::string name, text;  // text, colour: of a labelled picture
    Colour colour;
    int first = 0, last = 0;  // frames of an animation, whose image is a pattern with one number
    Size size;
    float scale = 0, offsetY = 0;  // scale <= 0 stretches to the box, above 0 scales evenly
    Vec2 centreOffset{0, 0};
    bool operator==(const BoxSpec&) const = default;
};

/// Text with marks. A plain string enters it escaped, so what players write stays text.
class Markup {
public:
    struct Piece;
    Markup();
    template <std::convertible_to<std::string_view> S>
    Markup(const S& plain) : Markup(std::string_view(plain), Plain{}) {}
    static Markup fromTags(std::string_view ours);  // for texts of our own only
    static Markup span(Markup inner, const SpanStyle& style);
    static Markup box(const BoxSpec& spec);
    Markup& operator+=(const Markup& more);
    friend Markup operator+(Markup a, const Markup& b) { return a += b; }
    std::string plain() const;  // without marks
    const std::vector<Piece>& pieces() const { return *pieces_; }

private:
    struct Plain {};
    Markup(std::string_view plain, Plain);
    std::shared_ptr<std::vector<Piece>> pieces_;
};
struct Markup::Piece {
    std::string text;
    SpanStyle style;
    std::optional<BoxSpec> box;
    bool operator==(const Piece&) const = default;
};

struct TextHit {
    bool link = false;
    std::string name, custom;  // custom: of a picture its frame
    Rect rect;
};

/// A text laid out once. It never changes: a record keeps it, recycled rows show it again at no cost.
class TextLayout : public Object {
public:
    virtual Size size() const = 0;
    virtual int lines() const = 0;
    virtual std::optional<TextHit> hit(Vec2 local) const = 0;
    virtual std::vector<TextHit> marks() const = 0;  // its links and boxes, and where they stand
    virtual const std::string& plain() const = 0;
};

/// Measures without a node and agrees exactly with what Text draws.
Ref<const TextLayout> layoutText(const Markup& text, const TextStyle& style, Size box = {}, Fit fit = Fit::Natural);

/// For text entries: where a caret stands before each code point and behind the last, in the space of the layout that is wrapped at
/// `width` (0 = one line).
std::vector<Rect> caretPlaces(std::string_view text, const TextStyle& style, float width = 0);

/// Laid out when somebody asks for its size or it is drawn: once, however often it was changed before.
class Text : public Node {
public:
    Text();
    void setText(std::string_view plain);
    void setMarkup(const Markup& text);
    void show(Ref<const TextLayout> ready);
    const std::string& text() const { return plain_; }
    void setStyle(const TextStyle& style);
    /// Colours the letters alone, in place of the colour that their style had.
    void setColour(Colour colour) override;
    Colour colour() const override { return style_.colour; }
    const TextStyle& style() const { return style_; }
    /// A side of the box that is 0 follows the text.
    void setFit(Fit fit, Size box);
    Fit fit() const { return fit_; }
    void setSize(Size size) override { setFit(fit_, size); }
    Size drawnSize() const override;
    Rect letters() const;  // where they stand in the node
    /// A picture behind the letters, as large as they need. Then they are touched like a button, in 64 points at least.
    void setPlate(std::string_view frame) { plate_ = frame; }
    bool contains(Vec2 world) const override;
    const TextLayout& layout() const;
    std::optional<TextHit> hit(Vec2 world) const;
    std::vector<TextHit> marks() const;  // in the node's space
    /// For rows that are filled again and again: pictures that a text doesn't need are hidden and wait for the next one.
    void setKeepsPictures(bool keeps) { keepsPictures_ = keeps; }
    bool keepsPictures() const { return keepsPictures_; }

protected:
    void measureContent() override;
    void draw(Canvas& canvas) override;
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;

private:
    void changed();
    void placeBoxes();
    Vec2 origin() const;
    Rect plateArea() const;
    float letterPixels();
    std::string plain_, plate_;
    Markup markup_;
    TextStyle style_;
    Fit fit_ = Fit::Wrap;
    Size box_;
    Ref<const TextLayout> layout_;
    bool keepsPictures_ = false;
    float lastPixels_ = 0, drawnPixels_ = 0;  // in a point, as the node stands in the scene; as its letters were drawn
};
}  // namespace engine
