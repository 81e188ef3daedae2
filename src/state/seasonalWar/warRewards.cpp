#include "state/seasonalWar/warRewards.h"

#include <algorithm>

#include "base/records/seasonalWar.h"
#include "state/chat/rules/smallTalk.h"
#include "state/items/prizesCtrl.h"
#include "state/kingdom/lords.h"
#include "state/seasonalWar/atlantisActivityRead.h"
#include "state/worldMap/cityLook.h"

using namespace gAtlantisRewardType;

namespace {
constexpr int titles[] = {gAtlantisTitleType::killer, gAtlantisTitleType::warrior, gAtlantisTitleType::shadow, gAtlantisTitleType::judger};

struct RewardTypes {
    int kingdom, personal, title;
};

/// What his kingdom's place, his own and his titles earn him.
std::vector<ItemStack> earned(const Realm& realm, Uid player, const SeasonScores& scores, RewardTypes types,
                              const std::vector<int64_t>& kingdoms) {
    if (!scores.players.contains(player)) return {};
    std::vector<ItemStack> goods;
    const auto add = [&](int type, int place) {
        const auto award = atlantisActivityRead::awardFor(type, place);
        goods.insert(goods.end(), award.begin(), award.end());
    };
    add(types.kingdom, placeIn(kingdoms, kingdomOf(realm, player)));
    add(types.personal, placeIn(rankedPlayers(realm, scores), player));
    for (const int title : titles)
        if (placeIn(rankedPlayers(realm, scores, title), player) == 1) add(types.title, title);
    return goods;
}

struct SignaturePlates {
    static constexpr std::string_view name = "signaturePlates";
    bool hang = false;
    KEPT(hang)
};

/// A player signs with his name, the others with a saying of theirs.
std::string signatureOf(const Realm& realm, Uid lord) {
    if (!isSimulated(lord)) return cardOf(realm, lord).nickName;
    const std::vector<const SmallTalk*> sayings = smallTalk("signature");
    return sayings[size_t(lord) % sayings.size()]->in(languageOf(realm, lord));
}

/// Lords who fought for a season's first kingdom have plates with their signatures under their cities, until the next season ends.
void hangSignatures(Realm& realm, const SeasonScores& scores) {
    const std::vector<int64_t> kingdoms = rankedKingdoms(scores);
    if (kingdoms.empty()) return;
    realm.kingdom<SignaturePlates>().hang = true;
    for (const int64_t lord : realm.owners<CityLook>())
        if (realm.read<CityLook>(lord).signatureBox) realm.of<CityLook>(lord).signature = "", realm.of<CityLook>(lord).signatureBox = 0;
    for (const Uid lord : rankedPlayers(realm, scores, 0, kingdoms.front())) {
        CityLook& look = realm.of<CityLook>(lord);
        look.signature = signatureOf(realm, lord), look.signatureBox = 1;
    }
}

/// A new realm has had its seasons, too. Logins run in the order of their names: the timetable, which counts the seasons, comes first.
const AtLogin hangFirstSignatures("warSignatures", [](Realm& realm) {
    if (!realm.kingdom<SignaturePlates>().hang) hangSignatures(realm, lastSettledSeason(realm));
});
}  // namespace

void payBattle(Realm& realm, const SeasonalBattleResult& result) {
    const SeasonScores scores{.kingdoms = result.kingdoms, .players = result.players};
    for (const Uid player : realm.players())
        awardPrizes(realm, player, "common_text_prizesOfBattle",
                    earned(realm, player, scores, {Kingdon_Single, Personal_Single, Title_Single}, kingdomsByPlace(result)));
}

void paySeason(Realm& realm, const SeasonScores& scores) {
    std::vector<int64_t> byHonour = rankedKingdoms(scores);
    hangSignatures(realm, scores);
    const auto honourOf = [&](int64_t kid) { return scores.honours.contains(kid) ? scores.honours.at(kid) : 0; };
    std::ranges::stable_sort(byHonour, std::greater(), honourOf);
    for (const Uid player : realm.players()) {
        auto goods = earned(realm, player, scores, {Kingdon_Season, Personal_Season, Title_Season}, rankedKingdoms(scores));
        if (scores.players.contains(player)) {
            const auto honour = atlantisActivityRead::awardFor(Kingdon_Honor_Season, placeIn(byHonour, kingdomOf(realm, player)));
            goods.insert(goods.end(), honour.begin(), honour.end());
        }
        awardPrizes(realm, player, "common_text_prizesOfSeason", goods);
    }
}
