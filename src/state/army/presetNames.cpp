/*
 * Judges a name for a preset and reports the first fault it finds, from length to content. The
 * order decides which fault a name with several of them gets.
 */
#include "state/army/presetNames.h"

#include <algorithm>

#include "base/constants/gameConstantVarDef.h"
#include "base/text/textRules.h"
#include "state/descriptions/shieldedWordsltCtrl.h"

PresetNameFault judgePresetName(std::string_view name, std::span<const std::string> taken) {
    using enum PresetNameFault;
    const int length = int(serviceFunctions::convertStringToArray(name).size());
    if (length > longestPresetName) return TooLong;
    if (length < MIN_FLAGTEAM_NAME_LEN) return TooShort;
    if (name.starts_with('(')) return Bracket;
    // Wrong characters, shielded words and duplicates share one fault, Illegal.
    const bool isClean = serviceFunctions::isMatchEnNumAndArPerfectly(name) && !shieldedWordsltCtrl::isNameShieldWord(name);
    return isClean && !std::ranges::count(taken, name) ? None : Illegal;
}
