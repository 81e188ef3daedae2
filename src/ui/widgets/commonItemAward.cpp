/*
 * Shows a reward in a cell that can be used again, and explains it on touch. The constructor sets
 * up a hold, a tap and an observer that zooms the cell, then calls cleanNode for the starting
 * state. Those listeners read id_, tapped_ and baseScale_ when they fire, so later changes need no
 * new listeners. After cleanNode, the item, handler and tip place have to be given anew.
 */
#include "ui/widgets/commonItemAward.h"

#include "base/text/format.h"
#include "state/descriptions/itemDesRead.h"
#include "state/descriptions/publicRead.h"
#include "state/items/backpackltCtrl.h"
#include "ui/nodes/effects.h"
#include "ui/panels/itemTips.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonItemAward)

commonItemAward::commonItemAward(engine::Body body) : baseView(furnished(std::move(body), "commonItemAward")) {
    constexpr float untilTip = 0.2f, tapTip = 1.5f;
    engine::onHold(
        node(), untilTip,
        [this](engine::Touch&) {
            if (backpackltCtrl::isSkinShow(id_)) VeskDOpenPanel("commonDressPreview", {{"itemID", id_}});
            else showTip();
        },
        [] { VeskDCloseCommonTips(); });
    engine::onTap(node(), [this](engine::Touch&) {
        // A handler takes the whole tap: no tip opens and no timer starts.
        if (tapped_) {
            VeskDPlaySound();
            return tapped_(id_);
        }
        showTip();
        hasTip_ = true;
        VeskDDelayCallOnce(
            id(), "tip", [this] { closeTip(); }, tapTip);
    });
    engine::observeTouch(node(), [this](engine::Touch&, engine::Phase phase) {
        constexpr float grown = 1.06f;
        // Moved is left out, so that the cell stays grown while the finger slides. With a base of
        // 0.5 it grows to 0.53, and any phase other than Began and Moved brings it back.
        if (phase != engine::Phase::Moved) node().setZoom(baseScale_ * (phase == engine::Phase::Began ? grown : 1));
    });
    cleanNode();
}

void commonItemAward::initData(ItemId id, std::optional<int64_t> count) {
    id_ = id, count_ = count;
    tile_.setFrame(publicRead::getBg(id));
    picture_.setFrame(publicRead::getIcon(id));
    if (figure_) figure_->setText(itemDesRead::getNumByID(id));
    // A count of 0 is still written; only a missing one hides the number.
    setTextString(count ? VeskDConvertNumberWithUnit(double(*count)) : "");
}

engine::Ref<commonItemAward> commonItemAward::copy() const {
    // The new cell starts clean, so it gets just what is handed over here: item, count, both
    // scales and the handler. An overlaid frame, a changed text style and the tip place stay
    // behind.
    auto other = engine::create<commonItemAward>();
    other->initData(id_, count_);
    other->node().setScale(node().scale());
    other->setBaseScale(baseScale_);
    other->tapped_ = tapped_;
    return other;
}

void commonItemAward::cleanNode() {
    id_ = 0, count_ = {}, tapped_ = {}, tipPlace_ = {};
    // numberStyle_ was taken from the layout before anything could change it, so this undoes
    // setTextFont.
    number_.setStyle(numberStyle_);
    setTextString("");
    if (figure_) figure_->setText("");
    setScale(1);
    setBaseScale(1);
    frame_.setVisible(false);
    setTouchEnabled(true);
    // Found by the name that showEffect gives it, so the two must match.
    if (engine::Node* sparkle = node().find("sparkle", true)) sparkle->remove();
}

void commonItemAward::setBaseScale(float scale) {
    baseScale_ = scale;
    node().setZoom(scale);
}

void commonItemAward::setTextString(std::string_view text) {
    number_.setVisible(!text.empty());
    number_.setText(text);
}
void commonItemAward::setTextFont(float size) {
    engine::TextStyle style = number_.style();
    style.size = size;
    number_.setStyle(style);
}
void commonItemAward::setFrameOver(std::string_view frame) {
    frame_.setFrame(frame);
    frame_.setVisible(true);
}

void commonItemAward::showTip() {
    VeskDPlaySound();
    VeskDShowCommonTips(node(), id_, {.parent = tipPlace_.get()});
}

void commonItemAward::closeTip() {
    // The flag is cleared in the same step, so the timer and onExitOther may both come here and
    // the tip closes once. A tip from a hold does not set the flag and is left alone.
    if (std::exchange(hasTip_, false)) VeskDCloseCommonTips();
}
void commonItemAward::onExitOther() { closeTip(); }

void commonItemAward::showEffect() {
    const engine::Size size = node().size();
    // The name lets cleanNode find the effect and remove it before the cell is used again.
    node().add(VeskDCreateEffectNode({{.plist = "twinkle", .pos = {size.w / 2, size.h / 2}}}, true), 1).name = "sparkle";
}
