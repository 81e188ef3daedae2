#pragma once
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

/// In which the anchor writes what he talks about.
class djTopicView : public touchBaseView {
public:
    djTopicView();

private:
    void send();
    engine::EditBox& field_ = child<engine::EditBox>("TextField_topic");
    engine::Button& ok_ = child<engine::Button>("Button_ok");
};
