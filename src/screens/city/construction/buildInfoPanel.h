#pragma once
#include "engine/list/scrollView.h"
#include "engine/text/text.h"
#include "screens/city/buildings/cityBuildStarLoadingBar.h"
#include "ui/basePanel.h"

class commonPromptBox;
class warLevelDial;
struct MESSAGE_SERVER_MAINCITYVIEW_BUILDINFO_QUEUE_END;

/// What a building is and gives. Its buttons open the level table, stop what is done there, or demolish it.
class buildInfoPanel : public basePanel {
public:
    explicit buildInfoPanel(engine::Body body = "buildInfoPanel", std::string_view description = "Text_buildDes");
    void open(const engine::Value& record) override;
    void initData(int64_t bid, int64_t iid);
    void onMessageListener() override;
    void onEnterPanel() override;
    void onExitPanel() override;

protected:
    virtual void showLevel(int level, int starLv);

    int64_t bid_ = 0, iid_ = 0;
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& description_;

private:
    void buildQueueCallback(const MESSAGE_SERVER_MAINCITYVIEW_BUILDINFO_QUEUE_END& end);
    void closeByBuildLock();
    void followWork();
    void refresh();
    void nameRows(const std::string& title);
    int workState() const;  // BUILD_STATE, with what is done inside; NORMAL: nothing
    void updateState();
    void refreshCancelStarBtn();
    bool hasLevels() const;
    void initScroll();
    void btnMoreCallBack();
    void btnCancelCallBack();
    void btnCancelStarCallBack();
    void ask(const std::vector<std::string>& questions, std::optional<int64_t> queueType);
    void cancelQueue(std::optional<int64_t> queueType);
    std::optional<int64_t> starQueue() const;
    void askToDemolish();
    void dismantleBuild();

    engine::Button& more_ = child<engine::Button>("Button_more");
    engine::Button& cancel_ = child<engine::Button>("Button_cancel");
    engine::Button& cancelStar_ = child<engine::Button>("Button_cancelStar");
    engine::Ref<cityBuildStarLoadingBar> starBar_;
    std::pair<int, std::optional<int64_t>> shownWork_;  // and the queue of its stars
    engine::Text& info_ = child<engine::Text>("Text_info");
    engine::ScrollView& scroll_ = child<engine::ScrollView>("ScrollView_info");
    float room_ = scroll_.size().h;  // for the list, at most
    warLevelDial* dial_ =
        node().find("CCS_warLevelDial_war") ? &widget<warLevelDial>("CCS_warLevelDial_war") : nullptr;  // the statue has none
};
