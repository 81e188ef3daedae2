#pragma once
#include "engine/input/phase.h"
#include "engine/object/fn.h"
#include "engine/text/text.h"

// Values that code sets raise no event, and a change made inside the own event does not call it again.
namespace engine {
namespace input {
enum class Key;
}

/// A box with a background, which may clip what stands in it.
class Panel : public Node {
public:
    void setBackground(Colour colour, float opacity);
    Colour background() const { return top_; }
    void setBackgroundOpacity(float opacity) { background_ = opacity; }
    float backgroundOpacity() const { return background_; }
    void setGradient(Colour top, Colour bottom, float opacity);
    void setPicture(std::string_view frame);
    void setClip(bool clip) { clip_ = clip; }
    bool clips() const { return clip_; }
    bool admits(Vec2 world) const override { return !clip_ || contains(world); }
    void visit(Canvas& canvas) override;

protected:
    void draw(Canvas& canvas) override;
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;

private:
    Colour top_, bottom_;
    float background_ = 0;
    std::string picture_;
    bool clip_ = false;
};

/// A picture that keeps the size its layout gives it.
class Image : public Sprite {
public:
    void setFrame(std::string_view name) override;
    void setNatural(bool natural);
    void setNineSlice(Rect centre);  // in the frame's points
    void setTiled(bool tiled) { tiled_ = tiled; }

protected:
    void draw(Canvas& canvas) override;
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;

private:
    bool natural_ = false, tiled_ = false;
    std::optional<Rect> slice_;
};

/// What answers to touches by itself, also when its user's call-backs are dropped.
class Control : public Node {
public:
    void dropHandlers() final;

protected:
    /// A small one also hears a thumb that comes down just beside it, unless that meets what stands there.
    bool isUnderThumb(Vec2 world) const;
    virtual void listen() = 0;  // binds its own touch handling
    virtual void forget() = 0;  // the call-backs of its user
};

/// A click is a release inside, however far the finger went, unless another gesture took the touch. Its captions belong to it, also
/// where they hang out of its picture.
class Button : public Control {
public:
    Button();
    /// Without a picture of its own, a state shows the normal one, changed to look so.
    void setFrames(std::string_view normal, std::string_view pressed = {}, std::string_view disabled = {});
    const std::string& frame(int state = 0) const { return frames_[state]; }  // normal, pressed, disabled
    void setTitle(std::string_view text);
    Text& title();
    void onClick(Fn<> fn) { click_ = std::move(fn); }
    /// Held, it clicks again every so many seconds, after the first half second.
    void setRepeat(float seconds) { repeat_ = seconds; }
    void setEnabled(bool enabled);                     // takes touches
    void setBright(bool bright) { bright_ = bright; }  // looks so; a dimmed button may still answer
    void setPressZoom(bool zoom) { zooms_ = zoom; }
    bool enabled() const { return enabled_; }
    bool bright() const { return bright_; }
    bool pressed() const { return pressed_; }
    void setSize(Size size) override;
    bool contains(Vec2 world) const override;
    void visit(Canvas& canvas) override;

protected:
    bool tick(float dt) override;
    void onExit() override;
    void draw(Canvas& canvas) override;
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;

private:
    void listen() override;
    void forget() override;
    void showPress(float depth);
    std::string shownFrame() const;
    void placeTitle();
    float titleSize() const;
    std::array<std::string, 3> frames_;
    Fn<> click_;
    bool enabled_ = true, bright_ = true, zooms_ = true, pressed_ = false;
    float pressedFor_ = 0, depth_ = 0, repeat_ = 0;  // how long, and how far down it looks: 0 to 1
};

/// The words beside it belong to it: those of the text that follows it in its layout.
class CheckBox : public Control {
public:
    CheckBox();
    void setFrames(std::string_view off, std::string_view on);
    const std::string& frame(bool checked) const { return frames_[checked]; }
    bool checked() const { return checked_; }
    void setChecked(bool checked) { checked_ = checked; }
    void onChange(Fn<bool> fn) { change_ = std::move(fn); }
    bool contains(Vec2 world) const override;

protected:
    void draw(Canvas& canvas) override;
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;

private:
    void listen() override;
    void forget() override;
    std::array<std::string, 2> frames_{"check_off", "check_on"};
    Fn<bool> change_;
    bool checked_ = false;
};

/// Grows from the side where reading starts.
class Slider : public Control {
public:
    Slider();
    float value() const { return value_; }  // 0 to 1
    void setValue(float value);
    void setSteps(int steps);  // only whole ones; 0 = any value
    void setFrame(std::string_view filling) { frame_ = filling; }
    void onChange(Fn<float> fn) { change_ = std::move(fn); }

protected:
    void draw(Canvas& canvas) override;
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;

private:
    void listen() override;
    void forget() override;
    float way() const;  // that the thumb's middle goes
    std::string frame_ = "bar_amber";
    float value_ = 0;
    int steps_ = 0;
    bool fromRight_;
    Fn<float> change_;
};

/// Fills from the side where reading starts, unless told otherwise.
class ProgressBar : public Node {
public:
    ProgressBar();
    float percent() const { return percent_; }
    void setPercent(float percent) { percent_ = std::clamp(percent, 0.f, 100.f); }
    void setFromRight(bool fromRight) { fromRight_ = fromRight; }
    bool fromRight() const { return fromRight_; }
    void setFrame(std::string_view filling) { frame_ = filling; }
    void setWell(std::string_view frame) { well_ = frame; }  // what it fills; "" = nothing is drawn there

protected:
    void draw(Canvas& canvas) override;
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;

private:
    float percent_ = 0;
    bool fromRight_;
    std::string frame_ = "bar_green", well_ = "bar_well";
};

/// A picture uncovered from the top, clockwise.
class RadialBar : public Node {
public:
    RadialBar();
    float percent() const { return percent_; }
    void setPercent(float percent) { percent_ = std::clamp(percent, 0.f, 100.f); }
    void setReversed(bool reversed) { reversed_ = reversed; }
    void setFrame(std::string_view frame) { frame_ = frame; }

protected:
    void draw(Canvas& canvas) override;
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;

private:
    float percent_ = 0;
    bool reversed_ = false;
    std::string frame_;
};

/// A field to type in. It closes when it leaves, on a press elsewhere and with the return key.
class EditBox : public Control {
public:
    enum class Event { Began, Changed, Ended, Return };  // Return: after Ended, when that key did it
    enum class Kind { Any, Number, Sentences };
    EditBox();
    const std::string& text() const { return text_; }
    void setText(std::string_view text);
    void setKind(Kind kind) { kind_ = kind; }
    void setMaxLength(int characters) { maxLength_ = characters; }  // 0 = none
    void setStyle(TextStyle style);
    const TextStyle& style() const { return style_; }
    void setPlaceholder(std::string_view text);  // fainter than what is typed
    void setPlaceholder(std::string_view text, TextStyle style);
    void onEvent(Fn<Event> fn) { event_ = std::move(fn); }
    void setOpenFilter(std::function<bool()> mayOpen) { mayOpen_ = std::move(mayOpen); }
    void open();
    void close();
    bool isOpen() const { return open_; }
    void setSize(Size size) override;
    void visit(Canvas& canvas) override;

protected:
    bool tick(float dt) override;
    void onExit() override;
    void draw(Canvas& canvas) override;
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;

private:
    void listen() override;
    void forget() override;
    bool manyLines() const;
    void typed(std::string_view text);
    void pressed(input::Key key);
    void replace(size_t from, size_t to, std::u32string_view with);
    void moveCaret(size_t to);
    void tapped(Vec2 at);
    void cutSpaces();
    std::u32string allowed(std::u32string_view letter) const;
    void refresh();
    Text& shown();

    std::string text_, placeholder_;
    std::u32string letters_;  // text_ by code points
    size_t caret_ = 0;        // the one before which typing goes
    Rect caretPlace_;         // in the space of the shown text
    float scrolled_ = 0;      // how far one long line is moved to the right
    Kind kind_ = Kind::Any;
    int maxLength_ = 0;
    TextStyle style_;
    std::optional<TextStyle> placeholderStyle_;
    Fn<Event> event_;
    std::function<bool()> mayOpen_;
    bool open_ = false;
    float blink_ = 0;
};
}  // namespace engine
