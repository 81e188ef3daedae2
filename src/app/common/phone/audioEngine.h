#pragma once
#include <optional>
#include <string_view>

/// All sound of the client. Volumes are set as fractions and read as per cent.
namespace AudioEngine {
void init();
void playMusic(std::string_view name);          // heard as soon as the volume allows
void stopMusic();
void pauseMusic();
void resumeMusic();
void setMusicVolume(float volume);
int getMusicVolume();

/// An id; -1 while muted, or when the same sound was heard less than `delay` seconds ago; nothing for an unknown one.
std::optional<int> playEffect(std::string_view name, std::optional<float> delay = {});
void stopEffect(int id);
void pauseAllEffects();                         // voices too
void resumeAllEffects();
void stopAllEffects();
void setEffectsVolume(float volume);            // 0 mutes them
int getEffectsVolume();
bool checkEffectFileExist(std::string_view name);
}  // namespace AudioEngine
