#include "engine/sound/sound.h"

namespace engine {
std::optional<int> playSound(std::string_view, std::optional<float>) { return {}; }
void playMusic(std::string_view, bool) {}
void stopSound(int) {}
void stopSounds(SoundGroup) {}
void pauseSounds(SoundGroup, bool) {}
void setVolume(SoundGroup, float) {}
float volume(SoundGroup) { return 0; }
}  // namespace engine
