/*
 * Shows marked up text as a node whose layout is made when it is needed. A setter that changes
 * something drops the layout; asking for the size makes a new one, sizes the node and puts a child
 * at each box in the text. Drawing takes the batches that the layout keeps, moves a copy of them
 * to the corner of the letters and hands it to the canvas. A finished layout can also be shown as
 * it is, and brings its text and style along.
 */
#include "engine/text/text.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/vector_relational.hpp>

#include "engine/action/action.h"
#include "engine/loop/loop.h"
#include "engine/text/placedText.h"

namespace engine {
namespace {
constexpr float labelSize = 19, labelRise = 2, largestPixels = 8;  // Arabic letters hang far below their line
constexpr float crampedGrowth = 1.7f;  // in height, of a text without a box that is too wide: two lines, a little smaller

// The cast is not checked: a layout handed to a Text has to be a PlacedText.
const PlacedText& placed(const TextLayout& layout) { return static_cast<const PlacedText&>(layout); }

/// A text whose box has no width is as wide as its words, but no wider than the screen within its margins.
Ref<const TextLayout> fitted(const Markup& text, const TextStyle& style, Size box, Fit fit) {
    constexpr float widest = 616;
    const Ref<const TextLayout> own = layoutText(text, style, box, fit);
    if (box.w > 0 || fit == Fit::Natural || own->size().w <= widest) return own;
    return layoutText(text, style, {widest, box.h > 0 ? box.h : own->size().h * crampedGrowth}, fit);
}

/// Two triangles for every four vertices.
std::span<const uint16_t> quadIndices(size_t vertices) {
    // One growing table serves all calls, so a span holds only until a call that needs more. Eight
    // vertices give 0 1 2 0 2 3 and 4 5 6 4 6 7. The numbers fit into 16 bits because a batch ends
    // at 60000 vertices.
    static std::vector<uint16_t>& all = *new std::vector<uint16_t>;
    while (all.size() < vertices / 4 * 6) {
        const auto first = uint16_t(all.size() / 6 * 4);
        for (const int corner : {0, 1, 2, 0, 2, 3}) all.push_back(uint16_t(first + corner));
    }
    return {all.data(), vertices / 4 * 6};
}

/// The child that fills a box in the text.
class InlineBox final : public Sprite {
public:
    void show(const BoxSpec& spec, Vec2 centre, Size room) {
        // An unchanged box is not filled again, so its animation runs on when the text is laid out
        // anew.
        if (spec != spec_) fill(spec);
        const bool stretched = spec.kind == BoxSpec::Animation ? spec.scale == 0 : spec.scale <= 0;
        const Size own = spec.kind == BoxSpec::Stack && !children().empty() ? children().back()->size() : size();
        // With a scale of 0.8, a box meant to be 40 wide that got only 30 is drawn at 0.6.
        const float even = spec.size.w > 0 ? spec.scale * room.w / spec.size.w : spec.scale;  // a text that was shrunk takes them along
        setPosition(centre);
        if (own.w > 0 && own.h > 0) setScale(stretched ? Vec2(room.w / own.w, room.h / own.h) : Vec2(even));
    }

private:
    void fill(const BoxSpec& spec) {
        spec_ = spec;
        name = spec.name;
        stopActions();
        removeChildren();
        if (spec.kind == BoxSpec::Stack) {
            for (const std::string& image : spec.images) add(create<Sprite>(image));
            return;
        }
        if (spec.images.empty() || spec.images[0].empty()) return;
        if (spec.kind == BoxSpec::Animation) run(forever(animate(spec.images[0], spec.first, spec.last)));
        else setFrame(spec.images[0]);
        if (spec.kind == BoxSpec::Labelled) {
            Text& label = add(create<Text>());
            label.name = spec.name;
            label.setStyle({.size = labelSize, .colour = spec.colour, .align = Align::Centre});
            // The frame has to be set by now, since its size is the room for the label.
            label.setFit(Fit::Shrink, size());
            label.setText(spec.text);
            label.setPosition({size().w / 2, size().h / 2 + labelRise});
        }
    }
    Ref<Node> blank() const override { return create<InlineBox>(); }
    void copyFrom(const Node& other) override {
        Sprite::copyFrom(other);
        // Without this, the next show() would take the box of a copy for a new one and fill it
        // again.
        spec_ = static_cast<const InlineBox&>(other).spec_;
    }
    BoxSpec spec_;
};

std::vector<InlineBox*> inlineBoxes(const Text& text) {
    std::vector<InlineBox*> boxes;
    for (const Ref<Node>& child : text.children())
        if (auto* box = dynamic_cast<InlineBox*>(child.get())) boxes.push_back(box);
    return boxes;
}
}  // namespace

Text::Text() {
    static const Ref<const TextLayout>& nothing = *new Ref<const TextLayout>(layoutText({}, {}));
    layout_ = nothing;
    setAnchor({0.5f, 0.5f});
}

void Text::changed() {
    layout_ = nullptr;
    contentChanged();
}

void Text::setText(std::string_view plain) {
    const auto& pieces = markup_.pieces();
    // Equal words are not enough: a bold "ok" has the same plain text as "ok" but has to be
    // replaced. Only a single piece without style or box, or none at all, counts as unchanged.
    if (plain_ == plain && pieces.size() <= 1 && (pieces.empty() || pieces[0] == Markup::Piece{plain_})) return;
    setMarkup(plain);
}

void Text::setMarkup(const Markup& text) {
    markup_ = text;
    plain_ = text.plain();
    changed();
    const auto& pieces = text.pieces();
    const bool boxes = std::any_of(pieces.begin(), pieces.end(), [](const Markup::Piece& piece) { return piece.box.has_value(); });
    if (boxes || !inlineBoxes(*this).empty()) layout();  // whoever searches for the children finds them as they are now
}

void Text::setStyle(const TextStyle& style) {
    if (style_ == style) return;
    style_ = style;
    changed();
}

void Text::setColour(Colour colour) {
    TextStyle style = style_;
    // The second colour has to go too, or the letters would still run towards it.
    style.colour = colour, style.lower.reset();
    setStyle(style);
}

void Text::setFit(Fit fit, Size box) {
    if (fit_ == fit && box_ == box) return;
    fit_ = fit, box_ = box;
    changed();
}

void Text::show(Ref<const TextLayout> ready) {
    if (layout_ == ready) return;
    layout_ = std::move(ready);
    const PlacedText& text = placed(*layout_);
    // The style as it was given, not as shrinking left it: a later layout would otherwise start
    // from the shrunk one. Fit and box stay those of this node.
    markup_ = text.source, plain_ = text.plain(), style_ = text.given;
    // Not changed(), which would drop the layout just taken over.
    contentChanged();
    if (!text.boxes.empty() || !inlineBoxes(*this).empty()) layout();
}

void Text::measureContent() {
    if (!layout_) layout_ = fitted(markup_, style_, box_, fit_);
    const Size own = layout_->size();
    // The setSize of Text would go to setFit and turn the measured size into a fixed box. With a
    // box of 300 by 0, letters of 280 by 48 make a node of 300 by 48.
    Node::setSize({box_.w > 0 ? box_.w : own.w, box_.h > 0 ? box_.h : own.h});
    placeBoxes();
}

void Text::placeBoxes() {
    const std::vector<InlineBox*> have = inlineBoxes(*this);
    const auto& boxes = placed(*layout_).boxes;
    for (size_t i = 0; i < boxes.size(); ++i) {
        // Children are matched to boxes by their order alone, so the child that showed one picture
        // may show another next time.
        InlineBox& child = i < have.size() ? *have[i] : add(create<InlineBox>());
        const auto& [spec, area] = boxes[i];
        child.setVisible(true);
        child.show(spec, origin() + Vec2(area.x + area.w / 2, area.y + area.h / 2) + spec.centreOffset, {area.w, area.h});
    }
    // The list was taken before children were added or removed, so what lies behind the last box
    // is left over from an earlier text.
    for (size_t i = boxes.size(); i < have.size(); ++i) keepsPictures_ ? have[i]->setVisible(false) : have[i]->remove();
}

const TextLayout& Text::layout() const {
    // Called for its effect: it measures, which fills layout_ after a change.
    size();
    return *layout_;
}

Size Text::drawnSize() const { return layout().size(); }

/// Where the lower left corner of the letters stands in the node.
Vec2 Text::origin() const {
    // The layout is read before size() could make it, so callers have to ask for layout() or
    // drawnSize() first. As y points up, the top takes all of the rest: letters 40 high in a node
    // of 100 begin at 60, centred at 30, at the bottom at 0.
    const Size own = layout_->size(), all = size();
    const float rest = all.h - own.h;
    return {alignedStart(style_.align, all.w - own.w), style_.vertical == VAlign::Top      ? rest
                                                       : style_.vertical == VAlign::Centre ? rest / 2
                                                                                           : 0};
}

Rect Text::letters() const {
    const Size own = drawnSize();
    const Vec2 corner = origin();
    return {corner.x, corner.y, own.w, own.h};
}

Rect Text::plateArea() const {
    constexpr float beside = 12, above = 3;
    const Rect words = letters();
    return {words.x - beside, words.y - above, words.w + 2 * beside, words.h + 2 * above};
}

bool Text::contains(Vec2 world) const {
    if (plate_.empty()) return Node::contains(world);
    constexpr Vec2 least(64);
    const Rect plate = plateArea();
    const Vec2 size(plate.w, plate.h), middle = Vec2(plate.x, plate.y) + size / 2.f;
    // Letters of 100 by 20 have a plate of 124 by 26, but are touched within 124 by 64 about the
    // same middle.
    return glm::all(glm::lessThan(glm::abs(toLocal(world) - middle), glm::max(size, least) / 2.f));
}

std::vector<TextHit> Text::marks() const {
    std::vector<TextHit> all = layout().marks();
    const Vec2 corner = origin();
    for (TextHit& mark : all) mark.rect.x += corner.x, mark.rect.y += corner.y;
    return all;
}

std::optional<TextHit> Text::hit(Vec2 world) const {
    const Vec2 at = toLocal(world);
    for (const TextHit& mark : marks())
        if (mark.rect.contains(at)) return mark;
    return {};
}

/// While a node grows or shrinks, its letters are only stretched: they are drawn anew when it rests.
float Text::letterPixels() {
    const glm::mat4& world = worldMatrix();
    // The lengths of the axes don't change when the node is turned.
    const float natural = pixelsPerPoint(), scale = std::max(glm::length(Vec3(world[0])), glm::length(Vec3(world[1])));
    // Steps of 1/64 keep tiny differences from counting as growth. The lower limit also keeps the
    // result above 0, which stands for letters not drawn yet.
    const float pixels = std::clamp(std::round(natural * scale * 64) / 64, 1 / 64.f, largestPixels);
    // Two draws in a row at the same scale count as rest. If they find 1, 1.5, 2 and 2, the
    // letters stay at 1 until the last.
    if (pixels == lastPixels_) drawnPixels_ = pixels;
    else if (drawnPixels_ == 0) drawnPixels_ = scale > 0.5f ? pixels : natural;  // a smaller one is only about to open
    lastPixels_ = pixels;
    return drawnPixels_;
}

void Text::draw(Canvas& canvas) {
    const Size own = layout().size();
    Vec2 corner = origin();
    if (!canvas.shows(*this, {corner.x, corner.y, own.w, own.h})) return;  // no letters are painted for what stands off the screen
    if (!plate_.empty() && !plain_.empty()) canvas.draw(*this, plate_, plateArea());
    const PlacedText& text = placed(*layout_);
    const glm::mat4& world = worldMatrix();
    const float pixels = letterPixels(), perPoint = pixelsPerPoint();
    const bool upright = world[0].x > 0 && world[1].y > 0 && world[0].y == 0 && world[1].x == 0;
    if (upright) {  // at whole pixels letters are sharp
        const Vec2 at = toWorld(corner) * perPoint;
        // A corner at pixel 10.3, with 2 pixels in a point and a scale of 1, moves by -0.15 points
        // to pixel 10. The glyphs stand at whole pixels from it, so they land on whole pixels as
        // well, unless they are being stretched.
        corner += (glm::round(at) - at) / (perPoint * Vec2(world[0].x, world[1].y));
    }
    static std::vector<Canvas::Vertex>& moved = *new std::vector<Canvas::Vertex>;
    for (const PlacedText::Batch& batch : text.drawn(pixels)) {
        // The batches stay with the layout, which other nodes may show elsewhere, so only a copy
        // is moved.
        moved = batch.vertices;
        for (Canvas::Vertex& vertex : moved) vertex.at += corner;
        canvas.draw(*this, batch.texture, moved, quadIndices(moved.size()));
    }
}

Ref<Node> Text::blank() const { return create<Text>(); }
void Text::copyFrom(const Node& other) {
    Node::copyFrom(other);
    const auto& text = static_cast<const Text&>(other);
    // The fields are set directly, since the setters would drop the layout that both nodes can
    // share.
    plain_ = text.plain_, markup_ = text.markup_, style_ = text.style_, fit_ = text.fit_, box_ = text.box_, layout_ = text.layout_;
    keepsPictures_ = text.keepsPictures_, plate_ = text.plate_;
}
}  // namespace engine
