#pragma once
#include "app/game/baseView.h"
#include "app/game/cityBuild/cityBuildBaseEntity.h"
#include "app/records/mainCity.h"
#include "engine/list/scrollView.h"

struct CitySite;
class cityGround;

/// The player's city: a ground larger than the screen with a building on each site, and what they are tapped for.
class mainCityView : public baseView {
public:
    mainCityView();
    void finishCreation() override;
    void onMessageListener() override;
    void onEnterOther() override;
    void onExitOther() override;

    cityBuildBaseEntity* getBuildByIndex(int64_t index) const;
    /// The site of that building; without `iid` of the highest of its kind.
    std::optional<int64_t> getBuildIndexByBid(int64_t bid, std::optional<int64_t> iid = {}) const;
    engine::Node* getBuildBtnByIndex(int64_t index) const;  // what is tapped
    engine::Node* getBufferNodeByName(std::string_view name) const { return marks->find(name, true); }

    cityBuildBaseEntity* currentSelectBuild = nullptr;
    engine::ScrollView* viewScrollView;
    engine::Node* containerView;  // the ground, with all that stands on it
    engine::Node *buildings, *marks;
    ViewNodes viewNodes;          // groups that stand over the buildings

private:
    struct Standing {
        engine::Ref<cityBuildBaseEntity> build;
        engine::Node* tile = nullptr;  // touched when the building has no area of its own, or none stands
    };
    void addScenery();
    void makeSite(const CitySite& site);
    void stand(int64_t index, int64_t bid);
    void bind(int64_t index);
    void touched(const MESSAGE_MAINCITYVIEW_BUILD_BTN_EVENT& event);
    void tapped(int64_t index);
    void hideTip();

    cityGround* ground_;
    engine::Node* signs_;  // levels and marks
    std::map<int64_t, Standing> sites_;
    int64_t pressed_ = 0;  // site under the finger
};
