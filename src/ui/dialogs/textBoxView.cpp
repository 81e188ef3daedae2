#include "ui/dialogs/textBoxView.h"

#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/object/bounded.h"
#include "engine/scene/part.h"
#include "ui/nodes/mirroring.h"
#include "ui/widgets/commonPopBox.h"

textBoxView::textBoxView() : touchBaseView("textBoxView") {
    ok_.setTitle(i18n("common_text_204"));
    ok_.setVisible(false);
    line_.setVisible(false);
    box_.setTitleName(i18n("common_text_help"));
}

engine::Ref<engine::Text> textBoxView::makeText(const engine::Markup& text, float width, engine::Align align,
                                                std::optional<engine::Colour> colour) const {
    auto made = engine::create<engine::Text>();
    made->setStyle({.size = 20, .colour = colour.value_or(colours::cardHeading), .align = align});
    made->setMarkup(text);
    made->setFit(engine::Fit::Wrap, {width, 0});
    return made;
}

void textBoxView::write(const std::vector<Paragraph>& paragraphs, const Look& look) {
    constexpr float columnGap = 16, numberShare = 0.36f;
    const float width = scroll_.size().w;
    engine::Node& content = scroll_.content();
    content.removeChildren();
    float top = 0;
    std::vector<std::pair<engine::Node*, float>> placed;
    for (const Paragraph& paragraph : paragraphs) {
        const float numberWidth = paragraph.number.empty() ? 0 : width * numberShare,
                    textWidth = width - numberWidth - (numberWidth > 0 ? columnGap : 0);
        const auto text = makeText(paragraph.text, textWidth, look.align, look.colour);
        text->setAnchor(VeskDFAP({1, 1}));
        text->setPosition({VeskDFPosX(width, width), 0});
        placed.emplace_back(&content.add(text), top);
        if (numberWidth > 0) {
            const auto number = makeText(paragraph.number, numberWidth, engine::Align::End, look.numberColour);
            number->setAnchor(VeskDFAP({0, 1}));
            number->setPosition({VeskDFPosX(0, width), 0});
            placed.emplace_back(&content.add(number), top);
        }
        top += text->drawnSize().h + look.gap;
    }
    textHeight_ = std::max(0.f, top - look.gap);
    scroll_.setSize({width, 0});
    scroll_.setContentSize({width, textHeight_}, engine::ScrollView::Hold::Start);
    for (const auto& [text, below] : placed) text->setPosition({text->position().x, textHeight_ - below});
}

void textBoxView::alignText(engine::Align align) {
    for (const auto& child : scroll_.content().children()) {
        auto& text = static_cast<engine::Text&>(*child);
        engine::TextStyle style = text.style();
        style.align = align;
        text.setStyle(style);
    }
}

void textBoxView::fit(float least, float most, std::optional<Margins> margins) {
    constexpr float spacious = 8;
    const float inCard = margins ? 12 : 18;
    const float shown = engine::bounded(textHeight_, least, most);
    const auto [above, below] = margins.value_or(Margins{60, ok_.visible() ? 130.f : 40.f});
    const engine::Size size{box_.getSize().w, shown + above + below};
    const float foot = below - inCard;
    box_.setSize(size);
    box_.showCard(foot);
    auto& card = engine::part(box_.node(), "Image_card");
    const float beside = std::min(foot, card.position().x);  // a bare box has the same rim all around
    card.setPosition({beside, foot});
    card.setSize({size.w - 2 * beside, shown + 2 * inCard});
    scroll_.setBounce(textHeight_ > shown);
    scroll_.setSize({scroll_.size().w, std::min(shown, textHeight_)});
    scroll_.setPosition({size.w / 2, below + shown / 2});
    scroll_.scrollTo(engine::ScrollView::Edge::Top);
    ok_.setSize({ok_.size().w, std::min(66.f, foot - 16)});
    ok_.setPosition({size.w / 2, foot / 2 + 4});
    line_.setPosition({size.w / 2, size.h - above + inCard / 2});
    closeButton_.setPosition({closeButton_.position().x, size.h - spacious});
    layoutRoot()->setSize(size);
}
