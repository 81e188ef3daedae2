#pragma once
#include "engine/widget/widgets.h"
#include "ui/panels/asking.h"
#include "ui/touchBaseView.h"

/// An officer writes the notice that all members read in the log.
class allianceChangeNoticeView : public touchBaseView {
public:
    allianceChangeNoticeView();

private:
    void btnClickCallBack();

    Asking new_;
    engine::EditBox& field_ = child<engine::EditBox>("TextField_notice");
    engine::Button& save_ = child<engine::Button>("Button_save");
};
