#pragma once
#include "base/records/alliance.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

class commonPopBox;

/// An officer chooses what another alliance is to be to his own. Without one it explains the three relations.
class allianceRelationApplyView : public touchBaseView {
public:
    allianceRelationApplyView();
    void initData(const std::optional<Alliance>& other = {});
    void open(const engine::Value& record) override;  // "aid"
    void onMessageListener() override;

private:
    void showApply();
    void showHelp();
    void setCheck(std::optional<int> kind);
    void btnClickCallBack();
    std::string sentenceAbout(std::optional<int> kind) const;
    void answered(const MESSAGE_ALLIANCE_RELATION_DATA_CHANGE& change);
    engine::Node& rowOf(int kind) const;

    std::optional<Alliance> other_;
    std::optional<int> oldType_, chosen_;  // gAllianceRelationType
    commonPopBox& box_ = widget<commonPopBox>("CCS_commonPopBox_bg");
    engine::Text& description_ = child<engine::Text>("Text_des");
    engine::Text& notice_ = child<engine::Text>("Text_notice");
    engine::Button& apply_ = child<engine::Button>("Button_apply");
};
