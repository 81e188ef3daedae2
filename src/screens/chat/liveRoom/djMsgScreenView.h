#pragma once
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

/// In which the anchor says how many points somebody must have given him to be read.
class djMsgScreenView : public touchBaseView {
public:
    djMsgScreenView();

private:
    int64_t typed() const;
    void checkOk();
    void save();

    int64_t screenPoint_;  // as it was
    engine::EditBox& field_ = child<engine::EditBox>("TextField_point");
    engine::Button& ok_ = child<engine::Button>("Button_ok");
};
