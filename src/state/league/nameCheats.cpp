#include <array>

#include "base/constants/constValue.h"
#include "base/constants/gameConstantVarDef.h"
#include "state/developer/cheats.h"
#include "state/kingdom/lords.h"
#include "state/league/pinnacle.h"

namespace {
/// In Latin letters and in Arabic ones by turns. Which of the two widest stands where tells one name from another.
std::string widestName(int letters, int number) {
    const auto [widest, other] = number % 2 ? std::pair("س", "ص") : std::pair("W", "M");
    std::string name;
    for (int place = letters; place > 0; --place) name += (number >> place) % 2 ? other : widest;
    return name;
}

std::string widestAbbr(int number) {
    constexpr std::array latin{"W", "M", "Q", "O", "G", "N"}, arabic{"س", "ص", "ش", "ض", "ث", "ت"};
    const auto& letters = number % 2 ? arabic : latin;
    const auto letter = [&](int place) { return letters[size_t(place) % letters.size()]; };
    const int left = number / 2, count = int(letters.size());
    return std::string(letter(left / count / count)) + letter(left / count) + letter(left);
}

const Cheat widestNames("widestNames", "", "gives all lords, alliances and legions names as long and as wide as players may choose them",
                        [](Realm& realm) -> ErrCode {
                            constexpr int longest = gConstValue::ALLIANCE_NAME_LENGTH.max;
                            int lords = 0, alliances = 0, legions = 0;
                            for (int64_t kid = 1; kid <= kingdomCount; ++kid) {
                                for (const Uid lord : lordsOf(realm, kid)) renameLord(realm, lord, widestName(MAX_NICKNAME_LEN, lords++));
                                for (const int64_t aid : alliancesOf(realm, kid)) {
                                    AllianceRecord& alliance = changeAlliance(realm, aid);
                                    alliance.abbr = widestAbbr(alliances);
                                    alliance.fullName = widestName(longest, alliances++);
                                }
                            }
                            for (const int64_t legion : allLegions(realm))
                                realm.of<LegionRecord>(legion).title = widestName(longest, legions++);
                            for (const int64_t season : realm.owners<PinnacleSeason>())
                                for (auto& [legion, portrait] : realm.of<PinnacleSeason>(season).portraits)
                                    portrait = portraitOf(realm, legion);
                            return Cheat::done;
                        });
}  // namespace
