/*
 * Looks up a place in the sound list and hands the result to AudioEngine; for effects play() tells
 * a place the list lacks, which clicks, from an empty entry, which is silent.
 */
#include "ui/sound.h"

#include "base/constants/soundDataList.h"
#include "ui/phone/audioEngine.h"

static std::optional<int> play(std::optional<std::string_view> cue, std::optional<float> guard) {
    if (cue && cue->empty()) return {};  // listed as silence
    return AudioEngine::playEffect(cue.value_or("city_click"), guard);
}

std::optional<int> VeskDPlaySound(std::optional<float> guard) { return play({}, guard); }
std::optional<int> VeskDPlaySound(std::string_view group, int64_t index, std::optional<float> guard) {
    return play(gSoundDataList(group, index), guard);
}
std::optional<int> VeskDPlaySound(std::string_view group, std::string_view index, std::optional<float> guard) {
    return play(gSoundDataList(group, index), guard);
}
void VeskDPlayStopEffect(int soundId) { AudioEngine::stopEffect(soundId); }

void VeskDPlayMusic(std::string_view group, std::string_view index, bool isLoop) {
    // An empty entry is not caught here as it is for effects: it goes on to playMusic as the name.
    AudioEngine::playMusic(gSoundDataList(group, index).value_or(index), isLoop);
}
void VeskDPlayStopMusic() { AudioEngine::stopMusic(); }
