#pragma once
#include "ui/touchBaseView.h"

class castleChangeCartList;
namespace engine {
class CheckBox;
class Text;
}  // namespace engine

/// The dress shop's cart as a pop-up, which ticks all at once and tells how much gold there is.
class castleChangeCartPopView : public touchBaseView {
public:
    castleChangeCartPopView();
    void onMessageListener() override;

private:
    void showGold();

    castleChangeCartList& list_;
    engine::CheckBox& all_ = child<engine::CheckBox>("CheckAll");
    engine::Text& gold_ = child<engine::Text>("text_gold");
};
