#pragma once
#include "engine/input/phase.h"
#include "ui/baseView.h"

namespace engine {
class Button;
}

/// A screen or dialog over a layout: it fits the device, stands on the panel stack and closes by button and back key.
class basePanel : public ccsView {
public:
    explicit basePanel(engine::Body body);

    bool isHideCurrentSceneView = false;  // the city or map is hidden while this panel is open
    bool isHidePrePanel = true;           // so is the panel below
    bool isTranslucentView = false;
    int showPanelPowerValue = 1;  // a higher one closes all others, a lower one is not shown
    std::optional<float> fadeInDelay;
    engine::Node* scaleActTarget = nullptr;  // pops in and out
    bool needCallBack2SDK = false;           // somebody outside waits for its end
    bool isAddToPopManager = false;          // opened by the queue of pop-ups, which goes on when it closes
    bool isNews = false;                     // a reward or a notice, which stays when the panel ends above which it came
    bool isCantCloseByReturn = false;
    engine::Button* closeButton = nullptr;
    std::string viewName;  // of screens of the newer user-interface system

    /// Puts it on the scene's panel layer and on the stack; null when it may not be shown.
    basePanel* show(engine::Node* parent = nullptr, float zOrder = 1);
    /// Every way of closing comes here; it acts on Ended. Code that closes a panel passes no sender.
    virtual void close(engine::Node* sender = nullptr, engine::Phase phase = engine::Phase::Ended);
    virtual void closePanel();
    void bindBtnClose();
    /// For what asks the player something: once its subject has ended it closes by itself, and the text of that key says why.
    void onlyWhile(std::function<bool()> lasts, std::string_view ended = {});
    /// For the page of an event: once that is over it closes, with all that was opened from it, and the player reads why.
    void onlyDuring(std::function<bool()> event);
    /// It ends with the panel that it was opened from, unless that is on its way out as it asks.
    void closeWithAsker();
    /// With all that was opened from it; news above it stay.
    void closeWithAllOpened();
    /// Closes it at once if what it is about has ended: whoever is about to act on an answer asks first.
    bool closesAsEnded();

    virtual void onEnterPanel() {}
    virtual void onExitPanel() {}
    virtual void onLeavePanel() {}  // covered by another panel
    virtual void onIntoPanel() {}   // the panel above has gone
    virtual void endShow() {}
    virtual bool isLeaving() const { return false; }  // it still fades, and hears no touch
    /// The node that the guide points at.
    virtual engine::Node* gameGuide_getTarget(std::string_view itemName) { return node().find(itemName); }

protected:
    virtual bool judgeShowPanelPower() const;
    void panelFadeIn();
    void panelScaleAct();
    void panelScaleActBack();
    void onEnterOther() override;
    void onExitOther() override;
    struct Subject {
        std::function<bool()> lasts;
        std::string ended;
        bool takesAllOpened = false;
    };
    std::vector<Subject> subjects_;  // until it closes

private:
    void endWith(Subject subject);
    void deviceFitOffset();
    void makeRoomForAdvert();
    engine::Node* addRechargeADNode(engine::Node& titleBar);
    void autoCheckTexMemary() const;
};
