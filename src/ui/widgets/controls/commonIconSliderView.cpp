#include "ui/widgets/controls/commonIconSliderView.h"

#include "base/settings.h"
#include "engine/input/touch.h"
#include "ui/phone/audioEngine.h"
#include "ui/phone/chat/voiceRoom.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonIconSliderView)

using engine::SoundGroup;

static const Setting<float>& settingOf(SoundGroup kind) {
    return kind == SoundGroup::Music ? Config::GameOptionsView_musicVolume : Config::GameOptionsView_soundVolume;
}

commonIconSliderView::commonIconSliderView(engine::Body body) : baseView(furnished(std::move(body), "commonIconSliderView")) {
    slider_.onChange([this](float) { sliderCommonValueChange(); });
    engine::observeTouch(slider_, [this](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Ended || phase == engine::Phase::Cancelled) saveLocalSettings();
    });
    resetSpriteIcon(SoundGroup::Music);
}

void commonIconSliderView::resetSpriteIcon(SoundGroup kind) {
    kind_ = kind;
    readLocalSettings();
}

void commonIconSliderView::readLocalSettings() {
    slider_.setValue(VeskDConfigGet(settingOf(kind_)).value_or(1));
    switchIcon();
}

void commonIconSliderView::saveLocalSettings() const { VeskDConfigSet(settingOf(kind_), slider_.value()); }

void commonIconSliderView::sliderCommonValueChange() {
    // Voice rooms are without music: leaving one brings it back at the volume that was saved.
    if (kind_ != SoundGroup::Music) AudioEngine::setEffectsVolume(slider_.value());
    else if (!VoiceChatSDKManager::getInstance().isInVoiceRoom) AudioEngine::setMusicVolume(slider_.value());
    switchIcon();
}

void commonIconSliderView::switchIcon() {
    const std::string kind = kind_ == SoundGroup::Music ? "music" : "sound";
    icon_.setFrame("icon_set_" + kind + (slider_.value() > 0 ? "_open" : "_close"));
}
