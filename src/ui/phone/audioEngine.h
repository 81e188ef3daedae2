#pragma once
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "base/settings.h"
#include "engine/object/types.h"
#include "engine/sound/sound.h"

namespace Config {
inline constexpr Setting<float> GameOptionsView_musicVolume{"System:GameOptionsView:musicVolume~float"};
inline constexpr Setting<float> GameOptionsView_soundVolume{"System:GameOptionsView:soundVolume~float"};
}  // namespace Config

/// All sound of the client. Volumes are set as fractions and read as per cent.
namespace AudioEngine {
void init();
void useChosenVolumes();  // those of the settings
void preloadMusic(std::string_view name);
void preloadEffect(std::string_view name);
/// Heard as soon as the volume allows; an id when that is now.
std::optional<int> playMusic(std::string_view name, bool isLoop = true);
void stopMusic();
void pauseMusic();
void resumeMusic();
bool isMusicPlaying();
void setMusicVolume(float volume);
int getMusicVolume();

/// An id; -1 while muted, or when the same sound was heard less than `delay` seconds ago; nothing for an unknown one.
/// One with a tag comes from a place in space: accepted with 0, and not heard.
std::optional<int> playEffect(std::string_view name, std::optional<float> delay = {}, std::optional<int> tag3D = {});
void stopEffect(int id);
void pauseAllEffects();  // voices too
void resumeAllEffects();
void stopAllEffects();
void setEffectsVolume(float volume);  // 0 mutes them
int getEffectsVolume();
bool checkEffectFileExist(std::string_view name);
}  // namespace AudioEngine

/// What stands below it: sheets of cues, and each kind of sound by itself. A sheet that is not loaded comes with its first cue.
namespace criAdxAux {
using MusicType = engine::SoundGroup;
using Sheets = std::span<const char* const>;

/// Everything anew: silence, no volumes, and the sheets that are always needed.
void init();
void loadLanguageAcb();  // the voices of the language that is shown, when others are loaded
void loadAcbList(Sheets sheets);
void unloadAcbList(Sheets sheets);
void preloadAcb(std::string_view sheet);
void preloadName(std::string_view cue);  // with all that stands on its sheet
bool isLoadedAcb(std::string_view sheet);
void initBatle();  // the sheets of a battle take the place of the others
void quitBattle();
void freeAudio();  // every sheet
/// Sheets that hold cues and stand in none of the lists, so that they would never be freed; and those listed that hold none.
std::vector<std::string> checkAcbConfig();

/// Plays what the selector has under that label (res/tables/soundSelectors.csv), in place of what it played before. An id; nothing when
/// the same music plays already, or there is no such label.
std::optional<int> switchSelector(std::string_view sheet, std::string_view selector, std::string_view label);

int getPlayerStatus(MusicType type);  // gCriwareAdxDef::PlayerStatus
int getMusicPlayingCount(std::string_view cue);
bool isPause(MusicType type);
void stopLastMusic(MusicType type);  // the newest of that kind
/// Where the sounds with a tag are, and who listens. As they aren't heard, nothing changes.
inline void set3DSourcePos(int /*tag3D*/, engine::Vec3 /*at*/) {}
inline void set3DListionerPos(engine::Vec3 /*at*/) {}
void pauseMusicType(MusicType type);
void restoreMusicType(MusicType type);
void stopMusicType(MusicType type);
/// A volume in per cent as the value of its control, and back.
double parseVolumePercent(MusicType type, double percent);
double parseVolumeValue(MusicType type, double value);
void setVolumePercentMusicType(MusicType type, double percent);
int getVolumePercentMusicType(MusicType type);
void resetVolumeMusicType(MusicType type);

void pauseAll();
void restoreAll();
void stopAll();
void setAllVolumePercent(double percent);
}  // namespace criAdxAux
