#pragma once
#include "base/records/mainCity.h"
#include "engine/list/scrollView.h"
#include "screens/city/buildings/cityBuildBaseEntity.h"
#include "screens/city/mainCityDefine.h"
#include "ui/baseView.h"

struct CitySite;
class buildTipPanel;
class cityGround;
struct MESSAGE_REQUEST_REFUSED;

/// The player's city: a ground larger than the screen with a building on each site, and what they are tapped for. Bubbles, countdowns,
/// effects, camera moves, walls and whatever else stands or moves there are parts of their own, see cityParts.h.
class mainCityView : public baseView {
public:
    mainCityView();
    void finishCreation() override;
    void onMessageListener() override;
    void onEnterOther() override;
    void onExitOther() override;
    bool takesBack() override;  // closes the ring

    cityBuildBaseEntity* getBuildByIndex(int64_t index) const;
    /// The site of that building; without `iid` of the highest of its kind.
    std::optional<int64_t> getBuildIndexByBid(int64_t bid, std::optional<int64_t> iid = {}) const;
    std::vector<cityBuildBaseEntity*> buildsOf(int64_t bid = 0) const;  // 0: of all kinds
    engine::Node* getBuildBtnByIndex(int64_t index) const;              // what is tapped
    engine::Node* getBufferNodeByName(std::string_view name) const { return marks->find(name, true); }

    /// Points of the ground: where a building stands, and over its roof.
    engine::Vec2 footOf(int64_t index) const;
    engine::Vec2 headOf(int64_t index) const;
    engine::Vec2 getDefaultOuterCityPos() const;  // the fields before the gate
    void disableMoveForDuration(float seconds);

    /// What a tap on that site does.
    void tapped(int64_t index);
    void collectFrom(cityBuildBaseEntity& build);  // what it has ready
    void openRing(int64_t index);
    void showWholeRing();                         // if one is open
    void showSigns(bool shown);                   // levels, locks, bubbles
    std::function<bool(int64_t index)> takesTap;  // comes first; false: the tap does what it usually does
    void hideTip(std::optional<int64_t> index = {});
    int64_t ringAt() const { return ringAt_; }  // the building that shows what can be done with it; 0: none

    cityBuildBaseEntity* currentSelectBuild = nullptr;
    bool isNight = false;      // its lamps are lit
    bool isFoughtFor = false;  // its people stay at home
    float minScale = mainCityDefine::minScale, maxScale = mainCityDefine::maxScale;
    engine::ScrollView* viewScrollView;
    engine::Node* containerView;  // the ground, with all that stands on it
    engine::Node *buildings, *names, *marks;
    ViewNodes viewNodes;  // groups that stand over the buildings
    engine::Node *batchNodeFightBullet, *batchNodeFightBuilds, *batchNodeFightBuildWalls, *batchNodeFightSoldiers,
        *effectFightNode;  // of the opening battle
    static constexpr std::string_view buildTopTipHandNodeName = "build_topTipHand", fireworksNodeName = "fireworks";

private:
    bool isPlayerAtWork() const;
    struct Standing {
        engine::Ref<cityBuildBaseEntity> build;
        engine::Node* tile = nullptr;    // touched when the building has no area of its own, or none stands
        engine::Ref<engine::Node> plot;  // marks a free site
        bool isAsked = false;            // a request about it is under way: taps wait
    };
    void addScenery();
    void makeSite(const CitySite& site);
    void stand(int64_t index, int64_t bid);
    void clear(int64_t index);
    void bindAll();
    void prepareBuildings();
    void bind(int64_t index);
    void showPlot(const CitySite& site, bool shown);
    void touched(const MESSAGE_MAINCITYVIEW_BUILD_BTN_EVENT& event);
    void groundTouched(engine::Phase phase);
    void refused(const MESSAGE_REQUEST_REFUSED& refusal);

    cityGround* ground_;
    engine::Node* signs_;  // levels and marks
    std::map<int64_t, Standing> sites_;
    engine::Ref<buildTipPanel> ring_;
    int64_t pressed_ = 0;  // site under the finger
    int64_t ringAt_ = 0;
    std::optional<engine::Vec2> ringView_;  // where the camera is going, so that the whole ring is seen
    bool drawn_ = false;                    // tests don't draw: nothing is painted for them
    bool opened_ = false;                   // by the touch that is ending
};
