/*
 * Shows long content on a card that scrolls. open() joins texts into a single wrapped text node
 * and hands it with its drawn height to initView(), which other callers can use directly with a
 * node of their own.
 */
#include "ui/dialogs/commonBigContextView.h"

#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/text/text.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(commonBigContextView)

commonBigContextView::commonBigContextView() : touchBaseView("commonBigContextView") {
    auto& box = widget<commonPopBox>("CCS_commonPopBox_bg");
    box.setTitleName(i18n("common_text_help"));
    box.showCard(commonPopBox::cardSide);
}

/// What each resource is good for, unless the record names other texts.
void commonBigContextView::open(const engine::Value& record) {
    // The margin counts on both sides: a list 600 wide wraps its text at 560.
    constexpr float margin = 20;
    const engine::SpanStyle heading{.colour = colours::cardHeading, .bold = true};
    engine::Markup all;
    for (const engine::Value& key : record["texts"].items()) all += i18n(key.text() ? *key.text() : "") + "\n\n";
    // The six resources step in only if the record gave no texts at all.
    if (all.pieces().empty())
        for (const std::string id : {"1001", "1002", "1003", "1004", "1005", "1006"})
            all += engine::Markup::span(i18n("res_name_" + id) + "\n", heading) + (i18n("res_des_" + id) + "\n\n");
    auto text = engine::create<engine::Text>();
    text->setStyle({.size = 22, .colour = colours::cardText});
    text->setMarkup(all);
    // Wrapping decides the height, so it must be set before drawnSize() is read below.
    text->setFit(engine::Fit::Wrap, {scroll_.size().w - 2 * margin, 0});
    text->setAnchor({0.5f, 1});
    initView(text, text->drawnSize().h);
}

// The node must be anchored at the middle of its upper edge, as open() does with {0.5, 1}; with
// another anchor it would hang off its place. The height is the caller's to measure, since the
// node isn't asked for it.
void commonBigContextView::initView(engine::Ref<engine::Node> node, float height) {
    fitList(scroll_, height);
    const engine::Size view = scroll_.size();
    scroll_.setContentSize({view.w, height}, engine::ScrollView::Hold::Start);
    // The top is read back from the list, so the node hangs from the upper edge of the content as
    // the list has it.
    node->setPosition({view.w / 2, scroll_.contentSize().h});
    scroll_.content().add(node);
}
