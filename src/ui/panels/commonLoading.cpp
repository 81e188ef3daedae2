/*
 * Lays a turning ring and a touch-swallowing shield over a parent node while an answer is awaited.
 * showLoading() sets the mark and the time before it adds the node, because the message listener
 * and the timer depend on them. With a time of 0 neither is set up, and only closeLoading() or
 * whoever holds the sign ends it.
 */
#include "ui/panels/commonLoading.h"

#include "base/constants/wholeDefineInterface.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

using engine::Node;

REGISTER_VIEW(commonLoading)

namespace {
/// Takes the touches on the parent of its indicator, but not those on the parent's close button; over the scene, on the top panel's.
struct Shield : Node {
    // A point on the visible close button counts as outside, so the touch goes past the shield and
    // the player can still leave.
    bool contains(engine::Vec2 world) const override {
        const basePanel* top = VeskDCurrentTopPanelFromManager();
        const Node* covered = top && parent()->parent() == &engine::scene() ? &top->node() : parent()->parent();
        const auto* close = covered ? covered->find<engine::Button>("Button_close") : nullptr;
        return Node::contains(world) && !(close && close->visibleInScene() && close->contains(world));
    }
};
}  // namespace

commonLoading::commonLoading(std::optional<engine::Size> size)
    : ccsView("commonLoading"), size_(size), shield_(node().add(engine::create<Shield>(), 2)) {
    engine::setTouch(node(), engine::Touch::Off);
    // Only the shield takes touches, as its contains() can leave that gap.
    engine::setTouch(shield_, engine::Touch::Swallow);
}

void commonLoading::open(const engine::Value&) { showLoading(engine::scene()); }

void commonLoading::showLoading(Node& parent, int mark, bool isTransparent, float timeOut, bool isShadow) {
    mark_ = mark;
    timeOut_ = timeOut;
    node().setAnchor({0.5f, 0.5f});
    layoutRoot()->setAnchor({0.5f, 0.5f});
    plate_.setVisible(isShadow);
    setBackGround(isTransparent || isShadow ? 0 : 110);
    parent.add(engine::Ref<Node>(&node()), 1000);
    // Must follow add(), since without a parent there is no size to fit.
    fitToScreen();
}

// A sign of 200x100 in a parent of 1000x600 stands at (500, 300), its layout at (100, 50) within
// it.
void commonLoading::fitToScreen() {
    const Node* parent = node().parent();
    if (!parent) return;
    const engine::Size covered = parent->size(), size = size_.value_or(covered);
    node().setSize(size);
    shield_.setSize(size);
    node().setPosition({covered.w / 2, covered.h / 2});
    layoutRoot()->setPosition({size.w / 2, size.h / 2});
}

void commonLoading::closeLoading(Node& parent, int mark) {
    // A sign without a mark ends for any; one with mark 3 ends only for 3, not for the default 0.
    if (node().parent() == &parent && (!mark_ || mark == mark_)) node().remove();
}

void commonLoading::onMessageListener() {
    if (timeOut_ <= 0) return;
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(this, [this](auto&) {
        if (mark_ != gShowLoadingMark::page) node().remove();  // which hears its own answer
    });
    // A lost connection ends marked signs too.
    VeskDAddMessage<MESSAGE_MAINSCEN_LOGINFAIL, MESSAGE_MAINSCEN_SOCKET_KICKOUT>(this, [this](auto&) { node().remove(); });
}

void commonLoading::onEnterOther() {
    // Most answers come at once: then nothing flickers.
    node().setOpacity(0);
    // Invisible for 0.2 s, full after 0.45 s.
    node().run(engine::sequence({engine::delay(0.2f), engine::fadeTo(0.25f, 255)}));
    ring_.run(engine::forever(engine::rotateBy(1.6f, -360)));
    if (timeOut_ <= 0) return;
    VeskDCreateDelayTimer(
        id(),
        [this] {
            // The tip hangs on the scene's id, because this view is removed first.
            node().remove();
            // Once for all that end together.
            VeskDDelayCallOnce(engine::scene().id(), "noAnswer", [] { VeskDShowMsgTip(i18n("err_text_1")); });
        },
        timeOut_);
}
