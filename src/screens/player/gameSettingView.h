#pragma once
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class commonDropDownBox;
class commonIconSliderView;
class commonRedPoint;

/// The player's options: how loud it is, what the phone tells while he is away, the language, the account.
class gameSettingView : public basePanel {
public:
    gameSettingView();
    void onMessageListener() override;

private:
    void showVolumes();
    void showNotices();
    void showLanguages();
    void showAccount();

    commonIconSliderView& music_ = widget<commonIconSliderView>("CCS_commonIconSliderView_music");
    commonIconSliderView& sound_ = widget<commonIconSliderView>("CCS_commonIconSliderView_sound");
    commonDropDownBox& languages_ = widget<commonDropDownBox>("CCS_commonDropDownBox_language");
    commonRedPoint& reward_ = widget<commonRedPoint>("CCS_commonRedPoint_account");
};
