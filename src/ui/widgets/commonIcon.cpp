/*
 * Fills an item's cell and, while it is held, has a tip shown elsewhere by message. A message with
 * an item and a world position asks for the tip, and an empty one takes it away. initData stores
 * the item that showTip sends later.
 */
#include "ui/widgets/commonIcon.h"

#include "base/records/scenes.h"
#include "base/text/format.h"
#include "engine/input/touch.h"
#include "state/descriptions/itemDesRead.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonIcon)

static void hideTip() { VeskDSendMessage(MESSAGE_MAINSCEN_COMMON_ICON_TIP{}); }

commonIcon::commonIcon(engine::Body body) : baseView(furnished(std::move(body), "commonIcon")) {
    constexpr float untilTip = 0.4f;
    // Without a touch area the cell is just a picture: no tip, and setTouch has no effect.
    if (!touchArea_) return;
    engine::onTouch(*touchArea_, [](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Began) hideTip();  // another one's
        return true;
    });
    engine::onHold(
        *touchArea_, untilTip, [this](engine::Touch&) { showTip(); }, hideTip);
    setTouch(true);
}

void commonIcon::setTouch(bool on) {
    if (touchArea_) engine::setTouch(*touchArea_, on ? engine::Touch::Pass : engine::Touch::Off);
}

void commonIcon::initData(ItemId id, int64_t num) {
    item_ = {id, num};
    if (tile_) tile_->setFrame(publicRead::getBg(id));
    if (picture_) picture_->setFrame(publicRead::getIcon(id));
    if (count_) count_->setText(num > 0 ? formatnumberthousands(num) : "");
    const std::string figure = itemDesRead::getNumByID(id);
    // The badge is the ground for the figure, so it goes when the item has none.
    if (badge_) badge_->setVisible(!figure.empty());
    if (figure_) figure_->setText(figure);
}

void commonIcon::showTip() {
    constexpr float height = 150;
    VeskDPlaySound();
    const engine::Vec2 origin = node().toWorld({0, 0});
    // Half the cell's height is added to the y of its origin, scaled as the node is: at 0.8 that
    // makes 60.
    VeskDSendMessage(MESSAGE_MAINSCEN_COMMON_ICON_TIP{item_.id, {origin.x, origin.y + height * node().scale().y / 2}});
}
