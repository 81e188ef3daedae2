#pragma once
#include "engine/sound/sound.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A volume of the options: heard at once, and kept when the slider is let go.
class commonIconSliderView : public baseView {
public:
    explicit commonIconSliderView(engine::Body body = "commonIconSliderView");
    void resetSpriteIcon(engine::SoundGroup kind);  // Music or Effects
    void readLocalSettings();                       // shows what is kept

private:
    void saveLocalSettings() const;
    void sliderCommonValueChange();
    void switchIcon();
    engine::SoundGroup kind_ = engine::SoundGroup::Music;
    engine::Image& icon_ = child<engine::Image>("Sprite_slider");
    engine::Slider& slider_ = child<engine::Slider>("Slider_common");
};
