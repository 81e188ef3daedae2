#pragma once
#include <array>
#include <string_view>

#include "base/constants/edition.h"

// clang-format off

/// Settings of the sound engine. A cue sheet is the file MusicPath + name + ".acb", its waves beside it as ".awb".
namespace gCriwareAdxDef {

inline constexpr TextValue AcfPath = "music/yul.acf";       // the project's own settings, for both editions
inline constexpr int MaxVoices = 32, MaxSamplingRate = 48000;

/// The three players.
namespace MusicType { inline constexpr int BGM = 0, SOUND = 1, VOICE = 2; }
inline constexpr TextValue MusicPath[] = {"music/BGM/", "music/SFX/", "music/VO/"};     // by MusicType
struct Volume {
    TextValue control;
    double defaultValue, lowest, highest;       // of the control: a volume of 0 to 100 per cent lies between the two ends
};
inline constexpr Volume VolumeInfo[] = {        // by MusicType
    {"Music_volume", 0.8, 0, 1},
    {"SFX_volume", 0.8, 0, 1},
    {"VO_volume", 0.8, 0, 1},
};

/// Folder of the voices in a game language; the English ones where a language has none.
std::string_view LanguagePath(std::string_view language);

inline constexpr TextValue CommonAcb[] = {"Common"};        // loaded at the start
inline constexpr TextValue MainAcb[] = {                    // loaded outside battles
    "BGM",     "BGM_Loading",    "SFX",       "General_UI",     "Epic_War",    "Hero_Ceremony",     "Bowmen", "City",
    "Smithy",  "Infantry",       "Hunting",   "Pet",            "War_Chariot", "Material_Workshop", "AMB",    "Cavalry",
    "Pyramid", "Monster_Palace", "World_Map", "Monster_Battle",
};
inline constexpr std::array<TextValue, 0> BattleAcb;        // loaded in a battle instead: none so far
inline constexpr TextValue LanguageAcb[] = {"VO"};          // in the folder of the language

namespace PlayerStatus { inline constexpr int STOP = 0, PREP = 1, PLAYING = 2, PLAYEND = 3, ERROR = 4; }
namespace VideoStatus {
inline constexpr int
    Stop = 0,           DecHdr = 1, WaitPrep = 2, Prep = 3, Ready = 4, Playing = 5, PlayEnd = 6, Error = 7,
    StopProcessing = 8;
}

}
// clang-format on
