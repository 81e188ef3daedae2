/*
 * Fills a tip with a name, an owned count and a description, and fits its plate to them. Changing
 * a text or the least height ends in arrange(), which stacks the texts that have words and
 * stretches the plate. getRootShowPos reads the plate's size, so the texts have to be in place
 * before a position is asked for.
 */
#include "ui/widgets/commonItemTips.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/object/bounded.h"
#include "engine/scene/overlaps.h"
#include "state/descriptions/publicRead.h"
#include "state/items/possessions.h"
#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonItemTips)

commonItemTips::commonItemTips(engine::Body body) : baseView(furnished(std::move(body), "commonItemTips")) {
    engine::setOverlaps(node());
    arrange();
}

bool commonItemTips::initData(ItemId id, std::optional<int64_t> count) {
    const std::string name = publicRead::getName(id);
    if (name.empty()) return false;
    // Set before customData, whose arrange() then measures this line too. A count passed in, even
    // 0, goes before ownCount.
    count_.setText(i18n("common_text_owned", {{"count", count.value_or(ownCount(id))}}));
    customData(name, publicRead::getDes(id));
    return true;
}

void commonItemTips::customName(std::string_view name) {
    name_.setText(name);
    arrange();
}
void commonItemTips::customDes(std::string_view text) {
    text_.setText(text);
    arrange();
}
void commonItemTips::customData(std::string_view title, std::string_view text) {
    name_.setText(title);
    customDes(text);
}
void commonItemTips::setBgHeight(float height) {
    least_ = height;
    arrange();
}
void commonItemTips::setDesAlign(engine::Align align) {
    engine::TextStyle style = text_.style();
    style.align = align;
    text_.setStyle(style);
}

/// Everything hangs from the upper edge.
void commonItemTips::arrange() {
    constexpr float edge = 16, gap = 6;
    float y = -edge;
    for (engine::Text* text : {&name_, &count_, &text_}) {
        text->setVisible(!text->text().empty());
        if (!text->visible()) continue;
        text->setPosition({text->position().x, y});
        y -= text->size().h + gap;
    }
    // Two texts 20 and 40 high leave y at -88, so the plate gets 6 + 16 + 88 - 12 = 98: both
    // edges, both texts and the one gap between them.
    plate_.setSize({plate_.size().w, std::max(least_, gap + edge - y - 2 * gap)});
}

engine::Vec2 commonItemTips::getRootShowPos(engine::Vec2 touch, engine::Vec2 offset) const {
    constexpr float edge = 8, finger = 24;
    const engine::Size size = getBgSize(), screen = engine::screenSize();
    const float left = engine::bounded(touch.x + offset.x - size.w / 2, edge, screen.w - size.w - edge);
    // The plate hangs down from this height, so the lower limit is its own height plus the edge.
    const float top = engine::bounded(touch.y + offset.y + finger + size.h, size.h + edge, screen.h - edge);
    // In a mirrored layout reading starts at the right, so the corner moves over by the plate's
    // width.
    const engine::Vec2 corner{VeskDFIsRA() ? left + size.w : left, top};
    return node().parent() ? node().parent()->toLocal(corner) : corner;
}
