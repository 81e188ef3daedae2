// The forge, the pet centre, the prison, the training ground and the cenotaph have no screens here: cheats bring about what they show.
#include "base/constants/buildDef.h"
#include "base/records/mainCity.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/developer/cheats.h"
#include "state/heroes/godArmsCtrl.h"
#include "state/heroes/heroCenotaphCtrl.h"
#include "state/heroes/heroJailCtrl.h"
#include "state/heroes/heroltCtrl.h"
#include "state/heroes/heroTrainGroundCtrl.h"
#include "state/heroes/petCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"

namespace {
/// He unlocks the artifact that the forge offers, and refines the other.
ErrCode takeOffer(Realm& realm) {
    const ArtifactOffer offer = realm.player<ArtifactOffer>();
    realm.drop<ArtifactOffer>(realm.uid());
    if (offer.toUnlock) {
        gain(realm, realm.uid(), {{godArmsCtrl::artifactNumbered(*offer.toUnlock), 1}});
        realm.post(MESSAGE_SERVER_GODEQUIP_UNLOCK{});
    }
    if (offer.toRefine) realm.post(MESSAGE_SERVER_GODEQUIP_REFINE_BACK{});
    return Cheat::done;
}

ErrCode offerArtifact(Realm& realm, std::string what, std::optional<int> given) {
    if (what == "take") return takeOffer(realm);
    const int64_t number = given.value_or(1);
    if (!std::ranges::count(heroltCtrl::artifacts(), godArmsCtrl::artifactNumbered(number), &heroltCtrl::Aid::id)) return Cheat::misused;
    if (what == "unlock") realm.player<ArtifactOffer>().toUnlock = number;
    else if (what == "refine") realm.player<ArtifactOffer>().toRefine = number;
    else if (what == "none") realm.drop<ArtifactOffer>(realm.uid());
    else return Cheat::misused;
    realm.post(MESSAGE_MAINCITYVIEW_UPDATE_BLACKSMITH_VIEW{});
    return Cheat::done;
}

ErrCode letPetsWait(Realm& realm, std::string what) {
    if (what == "unlock") realm.player<Pets>().canUnlock = true;
    else if (what == "advance") realm.player<Pets>().canAdvance = true;
    else if (what == "tool") ++realm.player<Pets>().skillTools;
    else if (what == "none") realm.drop<Pets>(realm.uid());
    else return Cheat::misused;
    realm.post(MESSAGE_MAINCITYVIEW_UPDATE_PET_CENTER_VIEW{});
    return Cheat::done;
}

ErrCode openHeroBlessing(Realm& realm, int isOpen) {
    if (isOpen != 0 && isOpen != 1) return Cheat::misused;
    realm.player<HeroBlessing>().isOpen = isOpen;
    realm.post(MESSAGE_MAINCITYVIEW_UPDATE_MONUMENT_VIEW{});
    return Cheat::done;
}

/// Heroes of lords of his size, who can be executed in a day. Of too many those go who came first.
ErrCode holdPrisoners(Realm& realm, int count) {
    constexpr int cells = 7;
    if (count < 0 || count > cells) return Cheat::misused;
    auto& prisoners = realm.player<HeroJail>().prisoners;
    if (const auto tooMany = std::ssize(prisoners) - count; tooMany > 0) {
        const bool isExecuted = prisoners.front().executeFrom <= realm.now();
        prisoners.erase(prisoners.begin(), prisoners.begin() + tooMany);
        if (isExecuted) realm.post(MESSAGE_SERVER_HEROJAIN_EXECUTESUCCESS{});
        else realm.post(MESSAGE_SERVER_HEROJAIN_RELEASESUCCESS{});
        return Cheat::done;
    }
    prisoners.clear();
    for (const Uid owner : lordsOfSize(realm, castleLevelOf(realm, realm.uid()), size_t(count)))
        prisoners.push_back({heroltCtrl::heroes()[prisoners.size()].id, owner, realm.now() + span::day});
    realm.post(MESSAGE_SERVER_HEROJAIN_NOTICEOTHERHERO{});
    return Cheat::done;
}

const LordEvent heroIsTrained("heroIsTrained",
                              [](Realm& realm, Uid lord, int64_t) { realm.postTo(lord, MESSAGE_SERVER_HEROTRAIN_NOTIFY{}); });

ErrCode trainBestHero(Realm& realm, int seconds) {
    const std::vector<Hero> heroes = heroesOf(realm, realm.uid());
    if (seconds < 0 || heroes.empty()) return Cheat::misused;
    const NumberMap before = realm.read<HeroTraining>(realm.uid()).ends;
    const bool isUnderWay = !before.empty() && before.begin()->second > realm.now();
    if (seconds == 0) {
        realm.drop<HeroTraining>(realm.uid());
        heroIsTrained.cancel(realm, realm.uid());
        if (isUnderWay) realm.post(MESSAGE_SERVER_HEROTRAIN_STOPSUCCESS{});
        else realm.post(MESSAGE_SERVER_HEROTRAIN_GAINSUCCESS{});
    } else {
        realm.player<HeroTraining>().ends = {{heroes.front().id, realm.now() + seconds}};
        heroIsTrained.at(realm, realm.now() + seconds, realm.uid());
        if (isUnderWay) realm.post(MESSAGE_SERVER_HEROTRAIN_SPEEDSUCCESS{});
        else realm.post(MESSAGE_SERVER_HEROTRAIN_TRAINSUCCESS{});
    }
    return Cheat::done;
}

const Cheat artifactCheat("artifact", "unlock|refine|take|none [NUMBER]",
                          "the forge offers to unlock an artifact (1 to 6) that he lacks, or to refine one that he has; he takes the offer",
                          offerArtifact);
const Cheat petsCheat("pets", "unlock|advance|tool|none", "lets that wait in the pet centre", letPetsWait);
const Cheat heroBlessingCheat("heroBlessing", "0|1", "opens or closes the blessing of the fallen heroes", openHeroBlessing);
const Cheat prisonersCheat("prisoners", "COUNT", "puts so many heroes of others into his prison, as far as it has room", holdPrisoners);
const Cheat heroTrainingCheat("heroTraining", "SECONDS", "his best hero, if he has one, is done in so long; 0 takes him home",
                              trainBestHero);
}  // namespace
