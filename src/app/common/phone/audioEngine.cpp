#include "app/common/phone/audioEngine.h"

#include "app/common/settings.h"
#include "app/constdef/gameDefines.h"
#include "engine/sound/sound.h"

using engine::SoundGroup;

/// Whole per cent, so that what is read is what was set.
static float wholePercent(float volume) { return std::floor(std::clamp(volume, 0.f, 1.f) * 100 + 1e-3f) / 100; }
static int percentOf(SoundGroup group) { return int(std::lround(engine::volume(group) * 100)); }
static void pauseEffects(bool paused) {
    for (const SoundGroup group : {SoundGroup::Effects, SoundGroup::Voice}) engine::pauseSounds(group, paused);
}

void AudioEngine::init() {
    setMusicVolume(VeskDConfigGet(Config::GameOptionsView_musicVolume).value_or(1));
    setEffectsVolume(VeskDConfigGet(Config::GameOptionsView_soundVolume).value_or(1));
}
void AudioEngine::playMusic(std::string_view name) { engine::playMusic(name); }
void AudioEngine::stopMusic() { engine::stopSounds(SoundGroup::Music); }
void AudioEngine::pauseMusic() { engine::pauseSounds(SoundGroup::Music, true); }
void AudioEngine::resumeMusic() { engine::pauseSounds(SoundGroup::Music, false); }
void AudioEngine::setMusicVolume(float volume) { engine::setVolume(SoundGroup::Music, wholePercent(volume)); }
int AudioEngine::getMusicVolume() { return percentOf(SoundGroup::Music); }

std::optional<int> AudioEngine::playEffect(std::string_view name, std::optional<float> delay) {
    return gIsGameSoundEffectMuted ? -1 : engine::playSound(name, delay);
}
void AudioEngine::stopEffect(int id) { engine::stopSound(id); }
void AudioEngine::pauseAllEffects() { pauseEffects(true); }
void AudioEngine::resumeAllEffects() { pauseEffects(false); }
void AudioEngine::stopAllEffects() {
    for (const SoundGroup group : {SoundGroup::Effects, SoundGroup::Voice}) engine::stopSounds(group);
}
void AudioEngine::setEffectsVolume(float volume) {
    gIsGameSoundEffectMuted = volume <= 0;
    engine::setVolume(SoundGroup::Effects, wholePercent(volume));
}
int AudioEngine::getEffectsVolume() { return percentOf(SoundGroup::Effects); }
bool AudioEngine::checkEffectFileExist(std::string_view name) { return engine::hasSound(name); }
