#pragma once
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class commonAutoScrollList;
class commonFramTitle;

/// One fortress with its two camps; arrows lead to the others.
class fortressDetailView : public basePanel {
public:
    fortressDetailView();
    void initData(int fortessType);
    void open(const engine::Value& record) override;

private:
    void fitToScreen() override;
    void bindArrow(std::string_view name, int step);

    int fortessType_ = 1;
    commonFramTitle& title_ = widget<commonFramTitle>("Top_CCS_commonFramTitle");
    engine::Image& icon_ = child<engine::Image>("Image_Icon_Fortress");
    commonAutoScrollList& camps_;
};

void showFortressHelp();
