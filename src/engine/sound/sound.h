#pragma once
#include "engine/object/fn.h"
#include "engine/object/object.h"

namespace engine {
enum class SoundGroup { Music, Effects, Voice };

/// Cues stand in res/tables/sounds.csv. A file of their name in res/sounds/ wins, for voices the one in the language's folder there;
/// else the sound is made as the table says. The first cue of a sheet (res/tables/cueSheets.csv) loads the others too.

/// An id; -1 when muted, paused or refused because the same cue sounded less than `guard` seconds ago; nothing for an unknown cue.
/// Only a call with a guard starts that time, but every call is held against it (0.1 s without one of its own).
std::optional<int> playSound(std::string_view cue, std::optional<float> guard = {});
/// A sound file outside res/sounds/, such as a recorded voice clip; one that can't be read is silent for a moment.
int playVoiceFile(const std::string& path);
/// Ends the music before. The last one asked for begins as soon as the volume allows.
void playMusic(std::string_view cue, bool loop = true);
void stopSound(int id);
void stopSounds(SoundGroup group);
void pauseSounds(SoundGroup group, bool paused);
void holdSounds(bool hold);                        // all, as while nobody looks; what was paused stays so afterwards
void setVolume(SoundGroup group, float from0to1);  // music is silent until its volume is first set; effects at 0 are muted
float volume(SoundGroup group);

bool hasSound(std::string_view cue);
std::optional<SoundGroup> groupOfSound(std::string_view cue);
/// The sheet of a cue, empty for one that stands alone. What plays from a freed sheet goes on.
std::string_view sheetOfSound(std::string_view cue);
void loadSheet(std::string_view sheet);
void freeSheet(std::string_view sheet);
bool isSheetLoaded(std::string_view sheet);
bool isPaused(SoundGroup group);
/// How many of the group, or of one cue, are playing or paused.
int countSounds(SoundGroup group, std::string_view cue = {});
std::optional<int> newestSound(SoundGroup group);
/// Once, in a later step, however the sound ends; also when it is not playing any more. A loop ends only when it is stopped.
void onSoundEnd(int id, OwnerId owner, Fn<> fn);
/// As at the start: everything stops, volumes are forgotten, the device is opened anew. The last music asked for is remembered.
void restartSound();
}  // namespace engine
