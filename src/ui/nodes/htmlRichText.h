#pragma once
#include "base/text/richText.h"

// Every engine::Text shows marks, places its pictures and says what stands under a finger. This makes one in code, serves the rows of
// long chats, and shows developers where its marks are.

struct RichTextOptions {
    float fontSize = 20;
    engine::Align hAlign = engine::Align::Start;
    engine::VAlign vAlign = engine::VAlign::Centre;
    engine::Vec2 anchor{0.5f, 0.5f}, pos{0, 0};
};
/// A text that may hold colours, links and pictures.
engine::Ref<engine::Text> VeskDCreateHtmlRichText(const RichTextOptions& options = {}, const engine::Markup& text = {});
/// In the text's own colour, where nothing in it says otherwise.
inline void VeskDFormatLabelHtmlDisplay(engine::Text& label, const engine::Markup& text) { label.setMarkup(text); }

class HtmlRichText : public engine::Behaviour {
public:
    explicit HtmlRichText(engine::Text& text) : Behaviour(text), text_(text) {}
    /// The link or picture under that point of the screen.
    std::optional<engine::TextHit> getTouchMetaInfo(engine::Vec2 point) const { return text_.hit(point); }
    /// For recycled rows: pictures are used again, not made anew for each text.
    void enableCache(bool on) { text_.setKeepsPictures(on); }
    bool isEnableCache() const { return text_.keepsPictures(); }
    /// How the text is laid out, with its marks. A record that keeps it has its text shown again at no cost.
    engine::Ref<const engine::TextLayout> getVirtualRendererMetaInfos() const { return &text_.layout(); }
    void setMetaInfos(engine::Ref<const engine::TextLayout> kept) { text_.show(std::move(kept)); }
    /// Outlines its links and pictures, also those of later texts.
    void setIsDebugEnable(bool on);

private:
    engine::Text& text_;
    engine::Ref<engine::Node> outlines_;
};
/// The same for a text that stands in a layout.
inline HtmlRichText& VeskDChangeTextToHtml(engine::Text& text) {
    HtmlRichText* have = text.attached<HtmlRichText>();
    return have ? *have : *engine::create<HtmlRichText>(text);
}
