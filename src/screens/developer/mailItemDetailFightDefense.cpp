/*
 * Shows one long text in a scrolling area below the title bar. A record's text and a caller's
 * Detail both end in initWithFightDetail, which joins the parts, wraps them to the width and fits
 * the scrolling content to the height that results. Each call adds another area, so a view is
 * filled once.
 */
#include "screens/developer/mailItemDetailFightDefense.h"

#include "engine/list/scrollView.h"
#include "engine/object/value.h"
#include "engine/text/text.h"
#include "ui/viewClass.h"

REGISTER_VIEW(mailItemDetailFightDefense)

void mailItemDetailFightDefense::open(const engine::Value& record) { initWithFightDetail({record.value("text", "…"), {}}); }

void mailItemDetailFightDefense::initWithFightDetail(const Detail& detail) {
    constexpr float margin = 24, titleBar = 96;
    std::string lines = detail.fightDetail;
    for (const std::string& more : detail.otherMsg) lines += "\n" + more;

    auto& view = top_.add(engine::create<engine::ScrollView>());
    // A node of 640 by 960 leaves 592 by 840 for the text.
    view.setSize({node().size().w - 2 * margin, node().size().h - titleBar - margin});
    view.setAnchor({0, 1});
    view.setPosition({margin, -titleBar});
    auto& text = view.content().add(engine::create<engine::Text>());
    text.setStyle({.size = 20, .align = engine::Align::Left});
    // Only the width is given. The height is known once the text is set and wrapped, so drawnSize
    // is read after setText.
    text.setFit(engine::Fit::Wrap, {view.size().w, 0});
    text.setText(lines);
    view.setContentSize({view.size().w, text.drawnSize().h}, engine::ScrollView::Hold::Start);
    text.setAnchor({0, 1});
    // Hung by its top left corner from the content's upper edge, so the first line is at the top.
    text.setPosition({0, view.contentSize().h});
}
