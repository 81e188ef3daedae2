#pragma once
#include "base/records/seasonalWar.h"
#include "engine/list/scrollView.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class anchorSearchBase;

/// A column of players, one below the other from its own top down.
class teamInfoSingle : public baseView {
public:
    using baseView::baseView;
    void setHandle(engine::Fn<const RemainsPlayer&> profile) { profile_ = std::move(profile); }  // asked for one of them
    void initData(std::vector<RemainsPlayer> players);

protected:
    virtual void updateNodeData() = 0;  // makes the rows
    engine::Node& getSingle();

    std::vector<RemainsPlayer> tableSingleData;
    std::vector<engine::Ref<engine::Node>> scrollItems;
    engine::Fn<const RemainsPlayer&> profile_;
};

/// The players of one side of a battle, with what they have done in it.
class anchorTeamInfoSingle : public teamInfoSingle {
public:
    explicit anchorTeamInfoSingle(engine::Body body = "anchorTeamInfoSingle");
    void open(const engine::Value& record) override;
    void setIsWar(bool isWar) { isWar_ = isWar; }  // on the shown map: taps lead to their cities
    void setShowStatus(bool isShown);
    float getHeight() const;

protected:
    void updateNodeData() override;

private:
    void setSingleView(engine::Node& row, const RemainsPlayer& player);
    void showDeeds(engine::Node& row, const RemainsPlayer& player) const;
    void showStatus(engine::Node& row, const RemainsPlayer& player) const;
    void showPlace(engine::Node& row, const RemainsPlayer& player) const;

    const bool isXianXia_;
    bool isWar_ = false, showsStatus_ = true;
};

/// Both sides of a battle: of one that the search found, or of the watched one.
class anchorTeamInfo : public basePanel {
public:
    anchorTeamInfo();
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    void initView(const AnchorRoom& room);
    void initViewWar();

private:
    void showParts();
    void requestTeams();
    void showTeams(const std::map<int, std::vector<RemainsPlayer>>& players);
    void showStatus(bool isShown);
    void watch();

    bool isWar_ = false;
    int64_t mapId_ = 0;
    anchorSearchBase& score_ = widget<anchorSearchBase>("CCS_anchorSearchBase_title");
    engine::ScrollView& scroll_ = child<engine::ScrollView>("Top_Size_ScrollView_team");
    anchorTeamInfoSingle& left_ = widget<anchorTeamInfoSingle>("CCS_anchorTeamInfoSingle_left");
    anchorTeamInfoSingle& right_ = widget<anchorTeamInfoSingle>("CCS_anchorTeamInfoSingle_right");
    engine::CheckBox& statusBox_ = child<engine::CheckBox>("CheckBox_status");
};
