#include "ui/nodes/htmlRichText.h"

#include "engine/render/render.h"

using engine::Ref, engine::Text;

Ref<Text> VeskDCreateHtmlRichText(const RichTextOptions& options, const engine::Markup& text) {
    auto made = engine::create<Text>();
    made->setStyle({.size = options.fontSize, .align = options.hAlign, .vertical = options.vAlign});
    made->setAnchor(options.anchor);
    made->setPosition(options.pos);
    made->setMarkup(text);
    return made;
}

namespace {
/// Drawn anew whenever its text was laid out.
class Outlines : public engine::Shapes {
public:
    explicit Outlines(const Text& text) : text_(text) {
        outline();
        wake();
    }

private:
    bool tick(float) override {
        if (shown_ != &text_.layout()) outline();
        return true;
    }
    void outline() {
        constexpr engine::Colour blue{0, 0, 255};
        shown_ = &text_.layout();
        clear();
        for (const engine::TextHit& mark : text_.marks()) {
            const auto& [x, y, w, h] = mark.rect;
            const engine::Vec2 corners[] = {{x, y}, {x, y + h}, {x + w, y + h}, {x + w, y}};
            for (int i = 0; i < 4; ++i) line(corners[i], corners[(i + 1) % 4], 1, blue);
        }
    }
    const Text& text_;
    Ref<const engine::TextLayout> shown_;
};
}  // namespace

void HtmlRichText::setIsDebugEnable(bool on) {
    if (on == bool(outlines_)) return;
    if (on) outlines_ = &text_.add(engine::create<Outlines>(text_), 2);
    else std::exchange(outlines_, {})->remove();
}
