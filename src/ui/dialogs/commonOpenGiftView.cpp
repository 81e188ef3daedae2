#include "ui/dialogs/commonOpenGiftView.h"

#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/object/value.h"
#include "ui/nodes/scrollers.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(commonOpenGiftView)

const std::vector<ItemStack> commonOpenGiftView::example{{500501, 2}, {510104, 5}, {300103, 1}, {510101, 10}, {300102, 3}};

commonOpenGiftView::commonOpenGiftView() : touchBaseView("commonOpenGiftView") {
    box_.setTitleName(i18n("common_text_youReceive"));
    notice_.setText(i18n("common_text_inTheBag"));
    ok_.setTitle(i18n("common_text_204"));
    ok_.onClick([this] {
        VeskDPlaySound();
        closePanel();
    });
}

void commonOpenGiftView::open(const engine::Value& record) {
    std::vector<ItemStack> gifts;
    for (const engine::Value& gift : record["gifts"].items())
        gifts.push_back({gift.value("id", ItemId{0}), gift.value("count", int64_t{1})});
    notice_.setText(i18n(record.value("notice", "common_text_inTheBag")));
    initData(gifts.empty() ? example : gifts);
}

/// One after another, as if they were dealt out. Whoever taps one before it is there means it all the same.
static void springUp(engine::Node& tile, size_t place) {
    constexpr float untilFirst = 0.2f, apart = 0.08f, seconds = 0.3f;
    constexpr size_t most = 12;  // those further down are there when he scrolls to them
    if (place >= most) return;
    const auto zoom = [&tile](float to) { tile.setZoom(to); };
    zoom(0);
    tile.run(engine::sequence(
        {engine::delay(untilFirst + apart * float(place)), engine::tween(seconds, 0, 1, zoom).ease(engine::Ease::BackOut)}));
}

void commonOpenGiftView::initData(const std::vector<ItemStack>& gifts, const engine::Fn<ItemId>& tapped) {
    Items cells;
    for (const ItemStack& gift : gifts) {
        const auto cell = engine::create<commonItemAward>();
        cell->initData(gift.id, gift.count);
        if (tapped) cell->setHandle(tapped);
        springUp(cell->node(), cells.size());
        cells.push_back(&cell->node());
    }
    engine::Node& place = child("Node_list");
    constexpr engine::Size cell{118, 122};
    constexpr int widest = 4, highest = 3;
    const int count = int(gifts.size()), lines = std::clamp((count + widest - 1) / widest, 1, highest),
              columns = std::clamp((count + lines - 1) / lines, 1, widest);
    const float width = cell.w * float(columns);
    stretchAt(place.position().y + 1, cell.h * float(lines) - place.size().h);
    const auto list = VeskDCreateScrollGrid({.view = {width, place.size().h}, .cellSize = cell, .column = columns}, std::move(cells));
    place.removeChildren();
    place.add(list);
    list->setPosition({(place.size().w - width) / 2, 0});
}
