#pragma once
#include "base/records/city.h"
#include "engine/text/text.h"
#include "state/city/buildLogic.h"
#include "ui/basePanel.h"

class buildCreateScrollSingle;
class wheelScrollView;

/// Chooses what is built on a free site: a wheel of buildings, and what is said of the one in its middle, which the city already shows
/// there.
class buildCreatePanel : public basePanel {
public:
    buildCreatePanel();
    void open(const engine::Value& record) override;
    /// The kind of site (BUILD_TYPE) and its index.
    void setBuildTypeAndData(int buildType, int64_t buildIndex);
    void selectWheelByBid(int64_t bid);
    void onMessageListener() override;
    void onEnterPanel() override;
    void onExitPanel() override;
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;

private:
    void makeWheel();
    void selected(int place);
    void refresh();
    void build();
    void leadToTent();  // while his tasks ask for it
    void learnToTurnWheel();
    void showWheelGuide();
    void endWheelGuide();

    int buildType = 0;
    int64_t buildIndex = 0;
    std::vector<buildLogic::Buildable> tableBuildList;
    int tableCurIndex = 0;
    engine::Ref<wheelScrollView> selectWheel;
    std::vector<engine::Ref<buildCreateScrollSingle>> items_;
    engine::Ref<engine::Node> guide_;
    engine::Node& centre_ = child("Center_Node");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& description_ = child<engine::Text>("Text_des");
    engine::Text& need_ = child<engine::Text>("Text_need");
    engine::Text& count_ = child<engine::Text>("Text_count");
    engine::Button& build_ = child<engine::Button>("Button_build");
};
