// The forge, the pet centre, the prison, the training ground and the cenotaph have no screens here: cheats bring about what they show.
#include "app/records/mainCity.h"
#include "state/heroes/godArmsCtrl.h"
#include "state/heroes/heroCenotaphCtrl.h"
#include "state/heroes/heroJailCtrl.h"
#include "state/heroes/heroltCtrl.h"
#include "state/heroes/heroTrainGroundCtrl.h"
#include "state/heroes/petCtrl.h"
#include "state/kingdom/cheats.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"

namespace {
ErrCode offerArtifact(Realm& realm, std::string what, std::optional<int> given) {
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

/// Heroes of lords of his size, who can be executed in a day.
ErrCode holdPrisoners(Realm& realm, int count) {
    if (count < 0 || count > std::ssize(heroltCtrl::heroes())) return Cheat::misused;
    auto& prisoners = realm.player<HeroJail>().prisoners;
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
    if (seconds == 0) {
        realm.drop<HeroTraining>(realm.uid());
        heroIsTrained.cancel(realm, realm.uid());
        realm.post(MESSAGE_SERVER_HEROTRAIN_STOPSUCCESS{});
    } else {
        realm.player<HeroTraining>().ends = {{heroes.front().id, realm.now() + seconds}};
        heroIsTrained.at(realm, realm.now() + seconds, realm.uid());
        realm.post(MESSAGE_SERVER_HEROTRAIN_TRAINSUCCESS{});
    }
    return Cheat::done;
}

const Cheat artifactCheat("artifact", "unlock|refine|none [NUMBER]",
                          "the forge offers to unlock an artifact (1 to 6) that he lacks, or to refine one that he has", offerArtifact);
const Cheat petsCheat("pets", "unlock|advance|tool|none", "lets that wait in the pet centre", letPetsWait);
const Cheat heroBlessingCheat("heroBlessing", "0|1", "opens or closes the blessing of the fallen heroes", openHeroBlessing);
const Cheat prisonersCheat("prisoners", "COUNT", "puts so many heroes of others into his prison", holdPrisoners);
const Cheat heroTrainingCheat("heroTraining", "SECONDS", "his best hero, if he has one, trains for so long; 0 takes him home",
                              trainBestHero);
}  // namespace
