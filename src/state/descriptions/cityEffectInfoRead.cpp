#include "state/descriptions/cityEffectInfoRead.h"

#include "base/text/i18n.h"
#include "engine/store/table.h"

namespace {
struct CityEffect {
    int64_t effect = 0;
    std::string icon = "icon_buff_1";  // also of an effect that has no row
    int quality = 1, clashType = 0;
    bool isListed = false;  // items give it
    void read(const engine::Cells& cells) { cells(NAMED(effect, icon, quality, clashType)), cells("listed", isListed); }
};
const engine::Table<CityEffect> cityEffects("cityEffects");

const CityEffect& cityEffect(int64_t effect) {
    static const CityEffect none;
    const CityEffect* row = cityEffects.find(effect);
    return row ? *row : none;
}

/// Words of its own kind, else those for everybody.
std::string wordsFor(std::string_view what, int64_t effect, cityEffectInfoRead::Kind kind, int64_t buffID) {
    const std::string stem = "cityBuff_" + std::string(what) + "_";
    const std::string own =
        kind == cityEffectInfoRead::OfAchievements ? stem + "buff" + std::to_string(buffID) : stem + "new" + std::to_string(effect);
    return i18n(kind != cityEffectInfoRead::OfItems && hasText(own) ? own : stem + std::to_string(effect));
}
}  // namespace

std::vector<int64_t> cityEffectInfoRead::getList() {
    std::vector<int64_t> list;
    for (const CityEffect& row : cityEffects.rows())
        if (row.isListed) list.push_back(row.effect);
    return list;
}

std::string cityEffectInfoRead::getName(int64_t effect, Kind kind, int64_t buffID) { return wordsFor("name", effect, kind, buffID); }
std::string cityEffectInfoRead::getDes(int64_t effect, Kind kind, int64_t buffID) { return wordsFor("des", effect, kind, buffID); }
std::string cityEffectInfoRead::getTip(int64_t effect) { return wordsFor("tip", effect, OfItems, 0); }
std::string cityEffectInfoRead::getIcon(int64_t effect, Kind, int64_t) { return cityEffect(effect).icon + ".png"; }
int cityEffectInfoRead::getQuaitly(int64_t effect, Kind, int64_t) { return cityEffect(effect).quality; }
int cityEffectInfoRead::getClashType(int64_t effect) { return cityEffect(effect).clashType; }

const std::vector<cityEffectInfoRead::WinnerEffect>& cityEffectInfoRead::getKingBattleInfoInfo() {
    static const engine::Table<WinnerEffect> effects("winnerEffects");
    return effects.rows();
}
