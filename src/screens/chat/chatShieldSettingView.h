#pragma once
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

/// What the player wants of the chat: the least castle level of those he hears, no strangers, a day's or night's look, another bubble.
/// Level and strangers count once it closes, the look at once.
class chatShieldSettingView : public touchBaseView {
public:
    chatShieldSettingView();
    void onExitPanel() override;

private:
    int64_t level() const;  // as it stands in the field
    void setLevel(int64_t level);
    void OnInputLevel(engine::EditBox::Event event);
    void btnClickAdd();
    void btnClickSub();
    void updateBtnState();
    std::array<engine::Node*, 2> choiceOf(int theme) const;
    void showTheme(int theme);
    void onClickImg(int theme);
    void btnClickGo();
    void initAnimation();

    engine::EditBox& level_ = child<engine::EditBox>("TextField_level");
    engine::Button& add_ = child<engine::Button>("Button_Add");
    engine::Button& sub_ = child<engine::Button>("Button_Sub");
    engine::CheckBox& strangers_ = child<engine::CheckBox>("CheckBox_Shield");
    engine::Image& light_ = child<engine::Image>("Image_Light");
    engine::Image& night_ = child<engine::Image>("Image_Night");
    engine::CheckBox& lightBox_ = child<engine::CheckBox>("CheckBox_Light");
    engine::CheckBox& nightBox_ = child<engine::CheckBox>("CheckBox_Night");
    engine::Image& selected_ = child<engine::Image>("Image_Selected");
};
