#include "screens/items/presents/waxLetterSingleView.h"

#include "engine/input/touch.h"
#include "engine/list/scrollView.h"
#include "state/items/backpackltCtrl.h"
#include "ui/nodes/nodes.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItems.h"

REGISTER_VIEW(waxLetterSingleView)

waxLetterSingleView::waxLetterSingleView(engine::Body body) : itemSingleView(std::move(body)) {
    setItemClickCallback([this](engine::Button& button, engine::Phase phase) { OnBtnItemClick(button, phase); });
    setLimitedVisible(false);
}

void waxLetterSingleView::onMessageListener() {
    VeskDAddMessage<MESSAGE_UI_COMMON_EDITBOX_CLOSE>(this, [this](auto&) { editBoxClosed_ = true; });
}

void waxLetterSingleView::setData(const Cell& record) {
    initData(record);
    if (!record.itemData) return;
    constexpr engine::Colour grey{127, 127, 127}, usual{255, 255, 255};
    const engine::Colour tint = backpackltCtrl::canGive(record.itemData->id) ? usual : grey;
    for (const char* part : {"Image_bg", "Image_item"})
        if (engine::Node* picture = item.node().find(part)) picture->setColour(tint);
}

void waxLetterSingleView::disarm() { VeskDManagerRemoveTimer(id(), holding_); }

void waxLetterSingleView::OnBtnItemClick(const engine::Node& button, engine::Phase phase) {
    constexpr float seconds = 0.2f;
    const bool inView = !list_.get() || VeskDIsNodeVisibleOnScroll(button, *list_.get(), phase);
    switch (phase) {
        case engine::Phase::Began:
            editBoxClosed_ = false;
            if (!inView) return;
            holding_ = VeskDCreateDelayTimer(
                id(),
                [this] {
                    moved_ = true;  // letting go is no tap any more
                    held_(this);
                },
                seconds);
            return;
        case engine::Phase::Moved:
            if (!engine::lastTouch(button).dragged()) return;
            disarm();
            moved_ = true;
            return;
        case engine::Phase::Cancelled:
            disarm();
            held_(nullptr);
            moved_ = false;
            return;
        case engine::Phase::Ended:
            disarm();
            held_(nullptr);
            if (!inView || std::exchange(moved_, false) || editBoxClosed_) return;
            VeskDPlaySound();
            tapped_(*this);
    }
}
