#include "engine/render/canvas.h"
#include "engine/text/language.h"
#include "engine/widget/widgets.h"

namespace engine {
namespace {
constexpr float margin = 8;        // beside the text
constexpr float blinkSeconds = 1;  // half of it the caret shows
constexpr std::string_view shownName = "shown";
WeakRef<EditBox> opened;

bool continues(char byte) { return (byte & 0xC0) == 0x80; }
size_t after(std::string_view text, size_t at) {
    if (at < text.size()) ++at;
    while (at < text.size() && continues(text[at])) ++at;
    return at;
}
size_t before(std::string_view text, size_t at) {
    if (at > 0) --at;
    while (at > 0 && continues(text[at])) --at;
    return at;
}
int characters(std::string_view text) { return int(std::ranges::count_if(text, [](char byte) { return !continues(byte); })); }

/// Arabic and Persian keyboards write digits of their own.
std::optional<char> digit(std::string_view character) {
    if (character.size() == 1 && character[0] >= '0' && character[0] <= '9') return character[0];
    if (character.size() != 2) return {};
    const int code = (character[0] & 0x1F) << 6 | (character[1] & 0x3F);
    for (const int zero : {0x660, 0x6F0})
        if (code >= zero && code <= zero + 9) return char('0' + code - zero);
    return {};
}

bool beginsSentence(std::string_view textBefore) {
    const size_t last = textBefore.find_last_not_of(" \n");
    return last == std::string_view::npos || (last + 1 < textBefore.size() && std::string_view(".!?").find(textBefore[last]) != std::string_view::npos);
}
}  // namespace

EditBox::EditBox() {
    setAnchor({0.5f, 0.5f});
    placeholderStyle_.colour = Colour::hex(0xb9c6ff);
    listen();
}
void EditBox::listen() { onTap(*this, [this](Touch&) { open(); }); }
void EditBox::dropHandlers() {
    Node::dropHandlers();
    event_ = nullptr;
    mayOpen_ = nullptr;
    listen();
}

void EditBox::setText(std::string_view text) {
    if (text == text_) return;
    text_ = text;
    caret_ = text_.size();
    refresh();
}
void EditBox::setStyle(TextStyle style) {
    style_ = std::move(style);
    refresh();
}
void EditBox::setPlaceholder(std::string_view text, TextStyle style) {
    placeholder_ = text;
    placeholderStyle_ = std::move(style);
    refresh();
}
void EditBox::setSize(Size size) {
    Node::setSize(size);
    refresh();
}

void EditBox::open() {
    if (open_ || !inScene()) return;
    if (const auto mayOpen = mayOpen_; mayOpen && !mayOpen()) return;
    if (EditBox* other = opened.get()) other->close();
    opened = this;
    open_ = true;
    caret_ = text_.size();
    input::giveKeyboard(this, {.typed = [this](std::string_view text) { typed(text); },
                               .pressed = [this](input::Key key) { pressed(key); },
                               .pressedElsewhere = [this] { close(); }});
    blink_ = 0;
    wake();
    event_(Event::Began);
}

void EditBox::close() {
    if (!open_) return;
    open_ = false;
    opened = {};
    input::giveKeyboard(nullptr);
    refresh();
    event_(Event::Ended);
}

void EditBox::onExit() { close(); }

bool EditBox::manyLines() const { return size().h >= 2 * 1.3f * style_.size; }

std::string EditBox::allowed(std::string_view character) const {
    if (character.size() == 1 && (uint8_t(character[0]) < ' ' || character[0] == 127) && !(character == "\n" && manyLines())) return "";
    if (kind_ == Kind::Number) return digit(character) ? std::string(1, *digit(character)) : "";
    if (kind_ == Kind::Sentences && character.size() == 1 && beginsSentence(std::string_view(text_).substr(0, caret_)))
        return std::string(1, char(std::toupper(uint8_t(character[0]))));
    return std::string(character);
}

void EditBox::typed(std::string_view text) {
    bool changed = false;
    for (size_t at = 0, next; at < text.size(); at = next) {
        next = after(text, at);
        const std::string character = allowed(text.substr(at, next - at));
        if (character.empty() || (maxLength_ > 0 && characters(text_) >= maxLength_)) continue;
        text_.insert(caret_, character);
        caret_ += character.size();
        changed = true;
    }
    if (!changed) return;
    refresh();
    event_(Event::Changed);
}

void EditBox::erase(size_t from, size_t to) {
    if (from == to) return;
    text_.erase(from, to - from);
    caret_ = from;
    refresh();
    event_(Event::Changed);
}

void EditBox::pressed(input::Key key) {
    using input::Key;
    blink_ = 0;
    switch (key) {
        case Key::Backspace: return erase(before(text_, caret_), caret_);
        case Key::Delete: return erase(caret_, after(text_, caret_));
        case Key::Left:
        case Key::Right: caret_ = (key == Key::Left) == readsRightToLeft() ? after(text_, caret_) : before(text_, caret_); break;
        case Key::Home: caret_ = 0; break;
        case Key::End: caret_ = text_.size(); break;
        case Key::ShiftReturn:
            if (manyLines()) return typed("\n");
            [[fallthrough]];
        case Key::Return:
            close();
            event_(Event::Return);
            return;
    }
    refresh();
}

Text& EditBox::shown() {
    if (Text* made = find<Text>(shownName, true)) return *made;  // by name, so a clone finds its own
    Text& made = add(create<Text>());
    made.name = shownName;
    return made;
}

void EditBox::refresh() {
    Text& text = shown();
    const Size room{std::max(0.f, size().w - 2 * margin), size().h};
    const bool empty = text_.empty();
    text.setStyle(empty ? placeholderStyle_ : style_);
    text.setFit(manyLines() ? Fit::Wrap : Fit::Natural, room);
    text.setText(empty ? placeholder_ : text_);
    text.setPosition({size().w / 2, size().h / 2});
}

bool EditBox::tick(float dt) {
    blink_ = std::fmod(blink_ + dt, blinkSeconds);
    return open_;
}

void EditBox::visit(Canvas& canvas) {
    if (!visible()) return;
    canvas.pushClip(*this, {0, 0, size().w, size().h});
    Node::visit(canvas);
    canvas.popClip();
}

void EditBox::draw(Canvas& canvas) {
    if (!open_ || blink_ > blinkSeconds / 2) return;
    canvas.fill(*this, {size().w / 2, 4, 2, size().h - 8}, style_.colour, style_.colour, 1);
}

Ref<Node> EditBox::blank() const { return create<EditBox>(); }
void EditBox::copyFrom(const Node& other) {
    Node::copyFrom(other);
    const auto& from = static_cast<const EditBox&>(other);
    text_ = from.text_, placeholder_ = from.placeholder_, kind_ = from.kind_, maxLength_ = from.maxLength_;
    style_ = from.style_, placeholderStyle_ = from.placeholderStyle_;
}
}  // namespace engine
