#include "ui/touchBaseView.h"

#include "base/text/colours.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/object/bounded.h"
#include "engine/widget/widgets.h"
#include "ui/nodes/refit.h"
#include "ui/widgets/commonPopBox.h"

using engine::Node;

touchBaseView::touchBaseView(engine::Body body) : basePanel(std::move(body)) {
    isHidePrePanel = false;
    scaleActTarget = node().find("Center_Node");
    if (!scaleActTarget) scaleActTarget = node().find("Panel_touch");
    if (!scaleActTarget) {
        // A small layout: the pop-up itself covers the screen, and the layout stands in its middle.
        scaleActTarget = layoutRoot();
        scaleActTarget->setAnchor({0.5f, 0.5f});
        followScreen(node(), [this] {
            node().setSize(engine::screenSize());
            layoutRoot()->setPosition({engine::screenSize().w / 2, engine::screenSize().h / 2});
        });
    }
    setBackGround();
    bindBtnClose();
    engine::onTouch(node(), [this](engine::Touch& touch, engine::Phase phase) {
        const bool outside = !contentHolds(touch.start) && !contentHolds(touch.point);
        if (phase == engine::Phase::Ended && (outside || enableTouchCloseSelf)) close(&node(), phase);
        return true;
    });
}

void touchBaseView::stretchAt(Node& content, float y, float more, const Node* list) {
    for (const engine::Ref<Node>& part : content.children()) {
        const engine::Rect box = part->box();
        if (box.y + box.h <= y) continue;
        const bool across = box.y < y;
        part->setPosition({part->position().x, part->position().y + more * (across ? part->anchor().y : 1)});
        const bool isRowPattern = list && part != list && !part->visible();
        if (!across || isRowPattern) continue;
        const engine::Size higher{part->size().w, part->size().h + more};
        if (auto* frame = part->attached<commonPopBox>()) frame->setSize(higher);
        else part->setSize(higher);
    }
    content.setSize({content.size().w, content.size().h + more});
}

void touchBaseView::fitPart(Node& part, float needed) {
    constexpr float least = 1;  // by which it is found again
    const float room = rooms_.try_emplace(&part, part.size().h).first->second;
    const float more = engine::bounded(needed, least, room) - part.size().h;
    if (more) stretchAt(*part.parent(), part.box().y + least / 2, more, &part);
}

void touchBaseView::fitList(Node& list, float rows) {
    constexpr float notice = 230;  // of an empty list
    fitPart(list, rows > 0 ? rows : notice);
}

bool touchBaseView::contentHolds(engine::Vec2 point) const { return scaleActTarget->contains(point); }

void touchBaseView::setBackGround(float opacity) {
    isTranslucentView = opacity > 0;
    constexpr float darkest = 140;  // the city stays recognisable
    baseView::setBackGround(std::min(opacity, darkest), colours::ink);
}

void touchBaseView::fadeBackGround(float from, float to) {
    if (auto* panel = dynamic_cast<engine::Panel*>(&node()))
        panel->run(engine::tween(0.2f, from, to, [panel](float opacity) { panel->setBackgroundOpacity(opacity); }));
}

void touchBaseView::openMsgBoxMode() { engine::setTouch(node(), engine::Touch::Swallow); }

bool touchBaseView::judgeShowPanelPower() const { return state_ != State::Refused && basePanel::judgeShowPanelPower(); }

void touchBaseView::endShow() {
    if (state_ == State::Leaving) return;  // closed as it entered
    state_ = State::Open;
    panelScaleAct();
    fadeBackGround(0, backGroundOpacity());
}

void touchBaseView::close(Node*, engine::Phase phase) {
    if (phase != engine::Phase::Ended || state_ == State::Leaving) return;
    if (leave_) return leave_(*this);
    closePanel();
}

void touchBaseView::closePanel() {
    if (!node().inScene() && state_ == State::New) state_ = State::Refused;
    if (!node().inScene() || state_ == State::Leaving) return;
    state_ = State::Leaving;
    subjects_.clear();  // what he agreed to may end them
    shield_ = engine::create<Node>();
    shield_->setSize(node().size());
    engine::setTouch(*shield_, engine::Touch::Swallow);
    node().add(shield_, 1e6f);
    panelScaleActBack();
    fadeBackGround(backGroundOpacity(), 0);
}

void touchBaseView::onExitOther() {
    state_ = State::Gone;
    if (const auto shield = std::exchange(shield_, nullptr)) shield->remove();
    basePanel::onExitOther();
    std::exchange(closed_, {})(exitType_);
}
