#include "screens/items/itemSingleView.h"

#include "base/text/colours.h"
#include "engine/input/touch.h"
#include "engine/list/scrollView.h"
#include "engine/particle/particles.h"
#include "screens/items/itemFacts.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/effects.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItems.h"
#include "ui/widgets/commonItemTips.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(itemSingleView)

itemSingleView::itemSingleView(engine::Body body)
    : baseView(furnished(std::move(body), "itemSingleView")),
      item(widget<commonItems>("CCS_commonItems_item")),
      time_(VeskDCreateTimerLabel(child<engine::Text>("Text_Time"))) {
    btnItem.setPressZoom(false);
    time_.setTimeUpdateListener([this](double left) { time_.setColor(left < soonSeconds ? COLOR3::RED : COLOR3::WHITE); });
    engine::observeTouch(btnItem, [this](engine::Touch& finger, engine::Phase phase) { touch(finger, phase); });
    initData({});
}

void itemSingleView::initData(const Cell& cell) {
    tableItem = cell;
    const bool filled = cell.itemData.has_value();
    btnItem.name = filled ? "item_" + std::to_string(cell.itemData->id) : "Button_item";
    item.node().setVisible(filled);
    if (filled) item.initData({cell.itemData->id, cell.itemData->count});
    time_.removeTime();
    const auto ends = filled ? endOf(*cell.itemData) : std::nullopt;
    if (ends) {
        item.hideFigure();
        const double left = double(*ends - serverTime());
        time_.beginTime(left);
        time_.setColor(left < soonSeconds ? COLOR3::RED : COLOR3::WHITE);
    }
    setLimitedVisible(ends.has_value());
    setNewVisible(false);
    updateWearIcon();
}

void itemSingleView::initRechargeForRewardData(ItemId id, int64_t count) {
    initData({});
    if (id <= 0 || count <= 0) return;
    item.node().setVisible(true);
    item.initData({id, count});
}

void itemSingleView::setLimitedVisible(bool visible) {
    time_.node().setVisible(visible);
    strip_.setVisible(visible);
}

void itemSingleView::hidenNumLabel() { item.hiddleNum(); }

void itemSingleView::updateWearIcon() { wear_.setVisible(tableItem.isWarframe && tableItem.itemData && canWear(tableItem.itemData->id)); }

void itemSingleView::touch(engine::Touch& finger, engine::Phase phase) {
    if (heard_) return heard_(btnItem, phase);
    const auto inView = [&] {
        const auto* list = list_.get();
        return !list || list->contains(finger.point);
    };
    if (tells_) {
        if (phase == engine::Phase::Began && inView()) showTip(finger.point);
        if (phase == engine::Phase::Ended || phase == engine::Phase::Cancelled) tip_ = nullptr;
        return;
    }
    if (phase != engine::Phase::Ended || finger.dragged() || !inView()) return;
    VeskDPlaySound();
    setNewVisible(false);
    tapped_(*this);
}

void itemSingleView::showTip(engine::Vec2 at) {
    engine::Node* parent = tipParent_.get();
    if (!parent) return;
    const auto tip = engine::create<commonItemTips>();
    if (!tip->initData(told_)) return;
    parent->add(tip, 100);
    tip->node().setPosition(tip->getRootShowPos(at));
    tip_ = tip;
}

void itemSingleView::addItemUseEffect(bool isStop) {
    if (isStop && effect_) std::exchange(effect_, nullptr)->remove();
    if (isStop) return;
    constexpr LayoutMotion once{.loop = false, .startIndex = 0, .endIndex = 40};
    if (effect_) {
        VeskDResetEffectNode(*effect_);
        VeskDCreatAnimationEx("use_item_effect", *effect_, once);
        return;
    }
    effect_ = VeskDCreatAnimationEx("use_item_effect", once);
    effect_->setPosition({btnItem.size().w / 2, btnItem.size().h / 2});
    btnItem.add(effect_, 99);
}
