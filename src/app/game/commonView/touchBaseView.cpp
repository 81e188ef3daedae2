#include "app/game/commonView/touchBaseView.h"

#include "engine/action/action.h"
#include "engine/widget/widgets.h"

using engine::Node;

touchBaseView::touchBaseView(engine::Body body) : basePanel(std::move(body)) {
    isHidePrePanel = false;
    scaleActTarget = node().find("Center_Node");
    if (!scaleActTarget) scaleActTarget = node().find("Panel_touch");
    if (!scaleActTarget) {
        // A small layout: the pop-up itself covers the screen, and the layout stands in its middle.
        scaleActTarget = layoutRoot();
        scaleActTarget->setAnchor({0.5f, 0.5f});
        scaleActTarget->setPosition({engine::screenSize().w / 2, engine::screenSize().h / 2});
        node().setSize(engine::screenSize());
    }
    setBackGround();
    bindBtnClose();
    engine::onTouch(node(), [this](engine::Touch& touch, engine::Phase phase) {
        const bool outside = !contentHolds(touch.start) && !contentHolds(touch.point);
        if (phase == engine::Phase::Ended && (outside || enableTouchCloseSelf)) close(&node(), phase);
        return true;
    });
}

bool touchBaseView::contentHolds(engine::Vec2 point) const { return scaleActTarget->contains(point); }

void touchBaseView::setBackGround(float opacity) {
    backgroundOpacity_ = opacity;
    isTranslucentView = opacity > 0;
    baseView::setBackGround(opacity);
}

void touchBaseView::openMsgBoxMode() { engine::setTouch(node(), engine::Touch::Swallow); }

void touchBaseView::endShow() {
    if (!leaving_) panelScaleAct();
}

void touchBaseView::close(Node*, engine::Phase phase) {
    if (phase != engine::Phase::Ended || leaving_) return;
    if (leave_) return leave_(*this);
    closePanel();
}

void touchBaseView::closePanel() {
    if (leaving_) return;
    leaving_ = true;
    if (node().inScene()) panelScaleActBack();
}

void touchBaseView::onExitOther() {
    basePanel::onExitOther();
    std::exchange(closed_, {})(exitType_);
}
