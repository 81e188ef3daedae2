#pragma once
#include "base/records/league.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class alliancePBLMatchSingle;
class commonDropDownBox;

/// The sixteen legions of the finals: they draw their places, fight in four rounds, and the last match can be watched.
class alliancePBLMatchView : public basePanel {
public:
    alliancePBLMatchView();
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    using Place = std::pair<int, int>;  // column and slot, from 1

    void spread(float scale);
    void initLine();
    void initMatchSingle();
    void initView();
    void publicView();
    void onSelDropDownBox(int tag);
    void updateView();
    void showPlace();
    void updateReadLine();
    void updateLine();
    void hiddleLine();
    void light(Place place, bool isCurrent);
    void openTimeUp();
    void refreshBtnLook(const std::vector<WatchEntry>& battles);
    void btnClickCallBack();
    void btnVideoCallBack();

    float scale_ = 1;  // of the bracket
    int seasonState_ = 0;
    std::vector<Legion> legionList_;
    std::optional<Legion> ownlegion_, curlegion_;
    BracketResult battleResult_;
    std::set<int64_t> top16Group_;
    std::map<int64_t, DrawnLegion> top16GroupInfo_;
    std::optional<int64_t> watchKid_;
    std::map<Place, alliancePBLMatchSingle*> singles_;
    std::map<std::tuple<int, int, int>, engine::Sprite*> lines_;  // by column, slot and piece

    engine::Node &choice_ = child("Node_sel"), &timeArea_ = child("Node_time"), &group_ = child("Node_group"),
                 &badge_ = child("CCS_alliancePBLBigIconNode_pbl");
    engine::Text &timeTitle_ = child<engine::Text>("Text_timeTitle"), &time_ = child<engine::Text>("Text_time"),
                 &round_ = child<engine::Text>("Text_round"), &end_ = child<engine::Text>("Text_end"),
                 &des_ = child<engine::Text>("Text_des");
    engine::Button &draw_ = child<engine::Button>("Button_draw"), &video_ = child<engine::Button>("Button_video");
    commonDropDownBox& chooser_;
};
