#pragma once
#include "screens/alliance/science/allianceScienceMenuSingle.h"
#include "ui/basePanel.h"
#include "ui/widgets/lists/FoldingList.h"

class commonTabBtn;

/// The alliance's sciences by groups: first those that the officers recommend, last the group that isn't open yet.
class allianceScienceView : public basePanel {
public:
    allianceScienceView();
    void open(const engine::Value& record) override;  // `tech`: leads to that science
    void onMessageListener() override;
    void endShow() override;
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;  // "science": the one to donate for
    /// Opens its group and closes the others.
    void jumpToSicence(int64_t science);

private:
    void updateData();
    void updateScrollView();
    void fold(int place);
    void btn_onClick_btns(int tag);
    void greenPointUpdate();

    std::vector<ScienceCategory> categories_;
    FoldingList list_;
    commonTabBtn& tabs_;
    engine::Text& honour_ = child<engine::Text>("Text_point");
    engine::Text& score_ = child<engine::Text>("Text_score");
    engine::Text& total_ = child<engine::Text>("Text_lv");
};
