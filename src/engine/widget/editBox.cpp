#include "engine/input/keyboard.h"
#include "engine/render/canvas.h"
#include "engine/text/placedText.h"
#include "engine/text/unicode.h"
#include "engine/widget/looks.h"

namespace engine {
namespace {
constexpr float margin = 10;  // beside the text
constexpr float caretWidth = 2;
constexpr float lineHeight = 1.35f;  // in parts of the letters' size
constexpr float blinkSeconds = 1;    // the caret shows for half of it
constexpr float linesFrom = 2;       // so many lines high, a box takes several
constexpr float faint = 185;         // opacity of a placeholder without a look of its own
constexpr std::string_view shownName = "shown";
WeakRef<EditBox> opened;

bool isSecret(const EditBox& box) {
    const auto* look = box.attached<EditBoxLook>();
    return look && look->isSecret;
}

/// What others may see of a text, as many letters as it has.
std::string readable(const EditBox& box, const std::string& text) {
    return isSecret(box) ? toUtf8(std::u32string(toUtf32(text).size(), U'•')) : text;
}

bool beginsSentence(std::u32string_view before) {
    const size_t last = before.find_last_not_of(U" \n");
    return last == before.npos || (last + 1 < before.size() && std::u32string_view(U".!?").find(before[last]) != before.npos);
}

/// Where the letter begins that ends before `at`.
size_t letterBefore(std::u32string_view text, size_t at) {
    size_t begin = 0;
    for (size_t next = 0; next < at; next = letterEnd(text, next)) begin = next;
    return begin;
}
}  // namespace

EditBox::EditBox() {
    setAnchor({0.5f, 0.5f});
    style_.byPlayer = true;
    EditBox::listen();
}

void EditBox::listen() {
    onTouch(*this, [](Touch& touch, Phase phase) {
        if (phase == Phase::Began) input::honourPress(touch);
        return true;
    });
    onTap(*this, [this](Touch& touch) { tapped(touch.point); });
}

void EditBox::forget() { event_ = nullptr, mayOpen_ = nullptr; }

void EditBox::setText(std::string_view text) {
    if (text == text_) return;
    letters_ = isUtf8(text) ? toUtf32(text) : U"";
    text_ = toUtf8(letters_);
    moveCaret(letters_.size());
}
void EditBox::setStyle(TextStyle style) {
    style_ = std::move(style);
    style_.byPlayer = true;
    refresh();
}
void EditBox::setPlaceholder(std::string_view text) {
    placeholder_ = text;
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
    input::giveKeyboard(this, {.typed = [this](std::string_view text) { typed(text); },
                               .pressed = [this](input::Key key) { pressed(key); },
                               .pressedElsewhere = [this] { close(); }});
    moveCaret(letters_.size());
    wake();
    event_(Event::Began);
}

void EditBox::close() {
    if (!open_) return;
    moveCaret(0);  // a long text shows its beginning
    open_ = false;
    opened = {};
    input::giveKeyboard(nullptr);
    if (kind_ == Kind::Any && !manyLines() && !isSecret(*this)) cutSpaces();
    event_(Event::Ended);
}

/// A phone's keyboard puts one behind a word that it completes, where it would spoil a name.
void EditBox::cutSpaces() {
    const size_t end = letters_.find_last_not_of(U' ') + 1, begin = std::min(letters_.find_first_not_of(U' '), end);
    if (begin == 0 && end == letters_.size()) return;
    setText(toUtf8(std::u32string_view(letters_).substr(begin, end - begin)));
    event_(Event::Changed);
}

void EditBox::onExit() { close(); }

/// Several lines take the field's whole width: their letters begin where the text's side wants them.
static float lettersStart(const Text& text) { return alignedStart(text.style().align, text.size().w - text.drawnSize().w); }

void EditBox::tapped(Vec2 at) {
    if (!open_) return open();
    const Vec2 local = shown().toLocal(at) - Vec2(lettersStart(shown()), 0);
    const auto places = caretPlaces(readable(*this, text_), style_, manyLines() ? size().w - 2 * margin : 0);
    const auto distance = [&](const Rect& place) {
        const float beside = std::max({0.f, place.y - local.y, local.y - place.y - place.h});
        return beside * 1000 + std::abs(place.x - local.x);
    };
    moveCaret(size_t(std::ranges::min_element(places, {}, distance) - places.begin()));
}

bool EditBox::manyLines() const { return size().h - 2 * margin >= linesFrom * lineHeight * style_.size; }

/// What is entered for a typed letter; nothing when it is refused.
std::u32string EditBox::allowed(std::u32string_view letter) const {
    const char32_t first = letter[0];
    if (first < ' ' || first == 127) {
        const bool endsLine = letter.back() == '\n';
        if ((!endsLine && first != '\t') || kind_ == Kind::Number || isSecret(*this)) return {};
        return endsLine && manyLines() ? U"\n" : U" ";  // else pasted lines would run into one another
    }
    if (kind_ == Kind::Number) return latinDigit(first) ? std::u32string(1, *latinDigit(first)) : std::u32string();
    if (kind_ == Kind::Sentences && first >= 'a' && first <= 'z' && beginsSentence(std::u32string_view(letters_).substr(0, caret_)))
        return std::u32string(1, first - 'a' + 'A');
    return std::u32string(letter);
}

/// A copied line often brings its end along. In a field of one line only those between words become blanks.
static std::string_view withoutOuterLineEnds(std::string_view text) {
    constexpr std::string_view ends = "\r\n";
    text.remove_prefix(std::min(text.find_first_not_of(ends), text.size()));
    return text.substr(0, text.find_last_not_of(ends) + 1);
}

void EditBox::typed(std::string_view text) {
    if (!isUtf8(text)) return;
    if (!manyLines()) text = withoutOuterLineEnds(text);
    const std::u32string typed = toUtf32(text);
    const size_t before = letters_.size();
    bool isFull = false;
    for (size_t at = 0, next; at < typed.size(); at = next) {
        next = letterEnd(typed, at);
        const std::u32string letter = allowed(std::u32string_view(typed).substr(at, next - at));
        if (maxLength_ > 0 && int(letters_.size() + letter.size()) > maxLength_) {
            isFull = true;
            continue;
        }
        letters_.insert(caret_, letter);
        caret_ += letter.size();
    }
    if (letters_.size() > before) {
        text_ = toUtf8(letters_);
        moveCaret(caret_);  // laid out once, however much was pasted
        event_(Event::Changed);
    }
    if (auto* limit = attached<EditBoxLimit>(); limit && isFull) limit->reached();
}

void EditBox::replace(size_t from, size_t to, std::u32string_view with) {
    letters_.replace(from, to - from, with);
    text_ = toUtf8(letters_);
    moveCaret(from + with.size());
}

void EditBox::pressed(input::Key key) {
    using input::Key;
    const size_t before = letterBefore(letters_, caret_), after = caret_ < letters_.size() ? letterEnd(letters_, caret_) : caret_;
    const auto erase = [&](size_t from, size_t to) {
        if (from == to) return;
        replace(from, to, {});
        event_(Event::Changed);
    };
    const auto x = [&](size_t at) { return caretPlaces(readable(*this, text_), style_)[at].x; };
    switch (key) {
        case Key::Backspace:
            return erase(before, caret_);
        case Key::Delete:
            return erase(caret_, after);
        case Key::Left:
            return moveCaret(x(after) < x(caret_) ? after : x(before) < x(caret_) ? before : caret_);
        case Key::Right:
            return moveCaret(x(after) > x(caret_) ? after : x(before) > x(caret_) ? before : caret_);
        case Key::Home:
            return moveCaret(0);
        case Key::End:
            return moveCaret(letters_.size());
        case Key::Return:
            if (manyLines()) return typed("\n");
            close();
            event_(Event::Return);
    }
}

void EditBox::moveCaret(size_t to) {
    caret_ = to;
    blink_ = 0;
    refresh();
}

Text& EditBox::shown() {
    if (Text* made = find<Text>(shownName, true)) return *made;  // by name, so a clone finds its own
    Text& made = add(create<Text>());
    made.name = shownName;
    made.setAnchor({0, 0});
    return made;
}

/// Shows text or placeholder, one long line moved so that the caret can be seen and no room stays free.
void EditBox::refresh() {
    const bool empty = text_.empty(), lines = manyLines();
    const TextStyle& style = empty ? placeholderStyle_.value_or(style_) : style_;
    const float room = std::max(0.f, size().w - 2 * margin);  // a layout may name the text before the size
    Text& text = shown();
    text.setStyle(style);
    text.setOpacity(empty && !placeholderStyle_ ? faint : 255);
    text.setFit(lines ? Fit::Wrap : Fit::Natural, {lines ? room : 0, 0});
    text.setText(empty ? placeholder_ : readable(*this, text_));

    const Size own = text.size();
    const float start = lines ? 0 : alignedStart(style.align, room - own.w);
    if (open_) {
        const auto places = caretPlaces(readable(*this, text_), style_, lines ? room : 0);
        caretPlace_ = places[caret_];
        caretPlace_.x += lettersStart(text);
        // Whoever types on sees the line's end, also where the caret stands before it: on the left of an Arabic word behind English ones.
        if (caret_ + 1 == places.size()) scrolled_ = places.front().x < own.w / 2 ? room - own.w - start : -start;
    }
    if (empty) caretPlace_.x = alignedStart(style.align, own.w);  // where typing begins, beside the placeholder
    if (own.w <= room || lines) scrolled_ = 0;
    else {
        scrolled_ = std::clamp(scrolled_, -start - caretPlace_.x, room - start - caretPlace_.x);
        scrolled_ = std::clamp(scrolled_, room - own.w - start, -start);
    }
    // Several lines begin at the top, and move up as far as the caret needs.
    const float top = size().h - margin - own.h, lifted = open_ ? std::max(0.f, margin - top - caretPlace_.y) : 0;
    text.setPosition({margin + start + scrolled_, lines ? top + lifted : (size().h - own.h) / 2});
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
    if (const auto* look = attached<EditBoxLook>(); look && !look->ground.empty())
        canvas.draw(*this, look->ground, {0, 0, size().w, size().h});
    if (!open_ || blink_ > blinkSeconds / 2) return;
    const Text& text = shown();
    const Vec2 at = text.position() + Vec2(caretPlace_.x - caretWidth / 2, caretPlace_.y);
    canvas.fill(*this, {at.x, at.y, caretWidth, caretPlace_.h}, style_.colour, style_.colour, 1);
}

Ref<Node> EditBox::blank() const { return create<EditBox>(); }
void EditBox::copyFrom(const Node& other) {
    Node::copyFrom(other);
    const auto& from = static_cast<const EditBox&>(other);
    text_ = from.text_, letters_ = from.letters_, placeholder_ = from.placeholder_, kind_ = from.kind_, maxLength_ = from.maxLength_;
    style_ = from.style_, placeholderStyle_ = from.placeholderStyle_;
    copyLook<EditBoxPictures>(other, *this);
}
}  // namespace engine
