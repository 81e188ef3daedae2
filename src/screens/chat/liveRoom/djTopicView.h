#pragma once
#include "app/game/commonView/touchBaseView.h"
#include "engine/widget/widgets.h"

/// In which the anchor writes what he talks about.
class djTopicView : public touchBaseView {
public:
    djTopicView();

private:
    void send();
    engine::EditBox& field_ = child<engine::EditBox>("TextField_topic");
    engine::Button& ok_ = child<engine::Button>("Button_ok");
};
