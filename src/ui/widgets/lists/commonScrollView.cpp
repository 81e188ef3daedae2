/*
 * Sets up a virtual list for paged lists and wheels. init() turns the options into the list's
 * flow, snap and callbacks, and show() gives it the rows. init() comes first, since show() hands
 * over its pose handler and the other callbacks read options_ when called.
 */
#include "ui/widgets/lists/commonScrollView.h"

#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonScrollView)

using engine::Node, engine::VirtualList;

commonScrollView::commonScrollView(engine::Body body) : baseView(std::move(body)), list_(listOn(node())) {}

void commonScrollView::init(const ScrollInit& options) {
    options_ = options;
    const int direction = options.nodeDirection;
    const bool sideways = direction == gScrollViewNodeDirection::left || direction == gScrollViewNodeDirection::right;
    const bool upwards = direction == gScrollViewNodeDirection::bottom || direction == gScrollViewNodeDirection::bottom_only;
    const bool isWheel = options.scrollViewType == gScrollViewType::wheel;
    list_.setFlow(sideways ? VirtualList::Flow::Along : upwards ? VirtualList::Flow::Up : VirtualList::Flow::Down);
    list_.setSnap(isWheel ? VirtualList::Snap::Centre : VirtualList::Snap::Free);
    list_.setPadding(options.paddingBefore, options.paddingAfter);
    list_.onSelect(options.selWheelNodeHandler);
    list_.onEnded(options.traverseHandler);
    setHasMore(bool(options.requestHandler));
    if (options.requestHandler) list_.onMore(options.requestHandler);
    // The notice is made when the list first reports a change here, and from then on just shown
    // and hidden.
    list_.onArmed([this](bool armed) {
        if (!notice_) {
            notice_ = &list_.add(engine::create<engine::Text>(), 1);
            notice_->setStyle({.size = 18, .colour = colours::quiet, .outline = 1.5f});
            notice_->setText(i18n("common_text_084"));
            notice_->setPosition({list_.size().w / 2, 20});
        }
        notice_->setVisible(armed);
    });
}

void commonScrollView::setHasMore(bool hasMore) { list_.setMore(hasMore); }

void commonScrollView::show(ListRows rows) {
    const bool isNew = rows.cell != rows_.cell;
    rows_ = std::move(rows);
    // The callbacks read rows_ and options_ anew, so new rows of the same kind need a refresh
    // alone. The pose handler is copied in: one changed by a later init() waits for another kind
    // of cell.
    if (isNew)
        list_.setSource({.count = [this] { return rows_.count; },
                         .measure = [this](int index) { return rows_.measure ? rows_.measure(index) : options_.nodeSize; },
                         .make = [this](int) { return options_.createNodeHandler ? options_.createNodeHandler() : rows_.make(); },
                         .fill = [this](Node& cell, int index) { rows_.fill(cell, index); },
                         .pose = options_.handler});
    list_.refresh();
    // With a request handler, new rows open the way for the next page again, so setHasMore(false)
    // must follow refreshList(), not precede it.
    if (options_.requestHandler) list_.setMore(true);
}
