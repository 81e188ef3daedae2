#include "engine/widget/widgets.h"

namespace engine {
void Panel::setBackground(Colour, float) {}
void Panel::setGradient(Colour, Colour, float) {}
void Panel::setPicture(std::string_view) {}
void Panel::visit(Canvas& canvas) { Node::visit(canvas); }
void Panel::draw(Canvas&) {}
Ref<Node> Panel::blank() const { return create<Panel>(); }
void Panel::copyFrom(const Node& other) { Node::copyFrom(other); }
void Image::setFrame(std::string_view name) { frame_ = name; }
void Image::setNatural(bool) {}
void Image::setNineSlice(Rect) {}
void Image::draw(Canvas&) {}
Ref<Node> Image::blank() const { return create<Image>(); }
void Image::copyFrom(const Node& other) { Sprite::copyFrom(other); }
Button::Button() = default;
void Button::setFrames(std::string_view, std::string_view, std::string_view) {}
void Button::setTitle(std::string_view text) { title().setText(text); }
Text& Button::title() {
    if (!title_) title_ = &add(create<Text>());
    return *title_;
}
void Button::setEnabled(bool enabled) { enabled_ = enabled; }
void Button::setBright(bool bright) { bright_ = bright; }
void Button::setSize(Size size) { Node::setSize(size); }
void Button::draw(Canvas&) {}
Ref<Node> Button::blank() const { return create<Button>(); }
void Button::copyFrom(const Node& other) { Node::copyFrom(other); }
CheckBox::CheckBox() = default;
void CheckBox::setFrames(std::string_view, std::string_view) {}
void CheckBox::draw(Canvas&) {}
Ref<Node> CheckBox::blank() const { return create<CheckBox>(); }
void CheckBox::copyFrom(const Node& other) { Node::copyFrom(other); }
Slider::Slider() = default;
void Slider::setValue(float value) { value_ = value; }
void Slider::draw(Canvas&) {}
Ref<Node> Slider::blank() const { return create<Slider>(); }
void Slider::copyFrom(const Node& other) { Node::copyFrom(other); }
ProgressBar::ProgressBar() = default;
void ProgressBar::draw(Canvas&) {}
Ref<Node> ProgressBar::blank() const { return create<ProgressBar>(); }
void ProgressBar::copyFrom(const Node& other) { Node::copyFrom(other); }
RadialBar::RadialBar() = default;
void RadialBar::draw(Canvas&) {}
Ref<Node> RadialBar::blank() const { return create<RadialBar>(); }
void RadialBar::copyFrom(const Node& other) { Node::copyFrom(other); }
EditBox::EditBox() = default;
void EditBox::setText(std::string_view text) { text_ = text; }
void EditBox::setStyle(TextStyle) {}
void EditBox::setPlaceholder(std::string_view, TextStyle) {}
void EditBox::open() {}
void EditBox::close() {}
void EditBox::onExit() {}
void EditBox::draw(Canvas&) {}
Ref<Node> EditBox::blank() const { return create<EditBox>(); }
void EditBox::copyFrom(const Node& other) { Node::copyFrom(other); }
}  // namespace engine
