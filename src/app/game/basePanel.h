#pragma once
#include "app/game/baseView.h"
#include "engine/input/touch.h"

namespace engine { class Button; }

/// A screen or dialog over a layout: it fits the device, stands on the panel stack and closes by button and back key.
class basePanel : public ccsView {
public:
    explicit basePanel(engine::Body body);

    bool isHaveTextField = false;
    bool isHideCurrentSceneView = false;  // the city or map is hidden while this panel is open
    bool isHidePrePanel = true;           // so is the panel below
    bool isTranslucentView = false;
    int showPanelPowerValue = 1;
    std::optional<float> fadeInDelay;
    engine::Node* scaleActTarget = nullptr;  // pops in and out
    bool isAddToPopManager = false;          // opened by the popup queue, which goes on when it closes
    bool isCantCloseByReturn = false;
    std::string viewName;  // of screens of the newer user-interface system

    /// Puts it on the scene's panel layer and on the stack; null when a panel of higher priority stands on top.
    basePanel* show(engine::Node* parent = nullptr, float zOrder = 1);
    /// Every way of closing comes here; it acts on Ended.
    virtual void close(engine::Node* sender = nullptr, engine::Phase phase = engine::Phase::Ended);
    virtual void closePanel();
    void bindBtnClose();
    float backgroundOpacity() const { return backgroundOpacity_; }

    virtual void onEnterPanel() {}
    virtual void onExitPanel() {}
    virtual void onLeavePanel() {}  // covered by another panel
    virtual void onIntoPanel() {}   // the panel above has gone
    virtual void endShow() {}
    /// The node that the guide points at.
    virtual engine::Node* gameGuide_getTarget(std::string_view itemName) { return node().find(itemName); }

protected:
    void panelFadeIn();
    void panelScaleAct();
    void panelScaleActBack();
    void onEnterOther() override;
    void onExitOther() override;
    float backgroundOpacity_ = 0;

private:
    void deviceFitOffset();
    bool judgeShowPanelPower() const;
};
