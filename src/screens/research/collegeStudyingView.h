#pragma once
#include "screens/research/collegeScrollView.h"
#include "ui/basePanel.h"

/// One category of the college: its tree under its title.
class collegeStudyingView : public basePanel {
public:
    collegeStudyingView();
    void initData(std::string_view category);
    /// {attr, tid}: the category, and the technology to scroll to.
    void open(const engine::Value& record) override;
    void jumpToTechnologyByID(int64_t tid);
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;  // also "collegeScrollSingle:TID"

private:
    void fitToScreen() override;
    engine::Ref<collegeScrollView> tree_;
};
