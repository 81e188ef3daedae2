#pragma once
#include "engine/object/types.h"

namespace engine {
enum class SoundGroup { Music, Effects, Voice };

/// An id; -1 when muted or refused because the same cue sounded less than `guard` seconds ago; nothing for an unknown cue.
std::optional<int> playSound(std::string_view cue, std::optional<float> guard = {});
void playMusic(std::string_view cue, bool loop = true);
void stopSound(int id);
void stopSounds(SoundGroup group);
void pauseSounds(SoundGroup group, bool paused);
void setVolume(SoundGroup group, float from0to1);  // music is silent until its volume is first set
float volume(SoundGroup group);
}  // namespace engine
