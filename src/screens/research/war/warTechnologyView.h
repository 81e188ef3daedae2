#pragma once
#include "screens/research/war/warTechnologyScrollView.h"
#include "ui/basePanel.h"

/// One type of war technology: its tree, and the research under way when it is of this type.
class warTechnologyView : public basePanel {
public:
    warTechnologyView();
    void initData(std::string_view type);
    void open(const engine::Value& record) override;  // {type}
    void onEnterPanel() override;
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;  // also "warSingle:TID"

private:
    engine::Ref<warTechnologyScrollView> tree_;
};
