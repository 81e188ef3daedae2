#pragma once
#include <deque>

#include "base/records/scenes.h"
#include "base/testLink.h"
#include "engine/scene/node.h"

class baseView;
class commonPromptTip;
class mainUI;
struct MESSAGE_REALM_CATCHES_UP;

/// What is shown, from the constants VIEW_TYPE_...; 0: what was asked for when the login began.
struct ShowView {
    bool isFromLogin = false;
    int viewType = 0;
};

/// The one running scene of play: city or map, above it the main interface, panels and effects.
class MainScene : public engine::Node {
public:
    static engine::Ref<MainScene> enter();
    static MainScene* running();  // null in any other scene
    /// Where panels stand; null outside the main scene.
    static engine::Node* panelLayer();
    /// It floats past when it has room and can be read.
    void tellLater(engine::Ref<commonPromptTip> message);
    bool hasRing() const { return hasRing_; }  // of a building, whose name stands where news do

    MainScene();
    engine::Node& getPanelView() { return *panelView; }
    engine::Node* panelView;

    /// "mainCityView" or "worldMapView".
    baseView* currentSceneShowView() const { return shown_.get(); }
    mainUI* currentMainUI() const;
    /// At once, without a curtain.
    void showView(ShowView what);
    /// Views whose messages a developer may pause.
    std::vector<baseView*> getCheckViewList() const;
    TestLink& getTest() { return test_; }

    /// Ends the play that runs, and goes on to that view after the login.
    void createLoginView(int showViewType = 1, const std::string& kingdomClass = {});
    void removeLoginView();
    baseView* loginView = nullptr;  // while it is shown

    /// The resources of the kingdom by region.
    engine::Node* createWorldResourceMap();
    void removeWorldResourceMap();

    /// The tutorial's step, while one runs.
    std::optional<int> getGameGuideStep() const;
    /// The back key, from front to back: the guide, the panel on top, the main interface, city or map. If none takes it: leave the game?
    bool goBack();

protected:
    void onEnter() override;
    void onExit() override;

private:
    using AfterShow = decltype(MESSAGE_MAINSCEN_ONSHOW::otherData);
    void listen();
    void loggedIn();
    void change(const MESSAGE_MAINSCEN_ONSHOW& message);
    void arrived(const AfterShow& then);
    void wish(const MESSAGE_MAINSCEN_HIDE_SCENEVIEW_MAINUI& message);
    void hideWhatPanelsWish();
    void cover(const MESSAGE_REALM_CATCHES_UP& absence);
    void showIconTip(const MESSAGE_MAINSCEN_COMMON_ICON_TIP& message);
    void tell(const std::string& notice);
    void tellNext();

    engine::Ref<baseView> shown_, interface_, resourceMap_;
    engine::Ref<engine::Node> iconTip_;
    int wanted_ = 1;  // VIEW_TYPE_... after the login
    bool loggingIn_ = true;
    bool isStale_ = false;               // the login that runs has ended the timers of all that stands
    bool cityIsUnseen_ = false;          // since the last login
    int64_t powerWon_ = 0, expWon_ = 0;  // not shown yet
    std::optional<MESSAGE_MAINSCEN_ONSHOW> afterLogin_;
    std::deque<engine::Ref<commonPromptTip>> untold_;  // the most urgent first
    bool isLooking_ = false;                           // since the last login: he reads news
    bool hasRing_ = false;
    TestLink test_;
    std::unordered_map<engine::OwnerId, HideData> wishes_;  // of panels
    std::optional<HideData> lastWish_;                      // of nobody: until the next one
};
