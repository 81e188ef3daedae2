#include "state/alliance/beast/alliancePetCtrl.h"

#include <algorithm>
#include <functional>

#include "base/constants/errDef.h"
#include "state/alliance/beast/alliancePetRead.h"
#include "state/alliance/beast/beasts.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/science/donors.h"
#include "state/alliance/science/sciences.h"
#include "state/alliance/territory/buildings.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"

using namespace gAlliancePetState;

static PetData describe(const Realm& realm, const Beast& beast) {
    PetData data{.point = beast.points, .reduceNum = std::ssize(beast.cuts)};
    for (const auto& [lord, seconds, time] : beast.cuts) data.reduceList.push_back({cardOf(realm, lord).nickName, seconds, time});
    return data;
}

const Beast& alliancePetCtrl::beast() const { return read<Beast>(allianceIdOf(realm(), realm().uid())); }

int alliancePetCtrl::getAlliancePetState() const { return beast().state; }
int64_t alliancePetCtrl::getAlliancePetType() const { return beast().type; }
int alliancePetCtrl::getAlliancePetLv() const { return beast().level; }
PetData alliancePetCtrl::getAlliancePetData() const { return describe(realm(), beast()); }
int alliancePetCtrl::getAlliancePetLeftLife() const { return beastLifeOf(beast()); }

int64_t alliancePetCtrl::leftIn(int state) const { return beast().state == state ? beast().left(realm().now()) : 0; }
int64_t alliancePetCtrl::getAlliancePetBlessingTimeCD() const { return leftIn(BLESS); }
int64_t alliancePetCtrl::getAlliancePetReturnTimeCD() const { return leftIn(DONATE) + leftIn(TRIAL); }
int64_t alliancePetCtrl::getAlliancePetCallTimeCD() const { return leftIn(CALL); }
int64_t alliancePetCtrl::getAlliancePetTotalTime() const { return beastWait; }
int64_t alliancePetCtrl::getDonateTimeCD() const { return player<Donor>().beast.left(realm().now()); }
bool alliancePetCtrl::checkDonateLock() const { return player<Donor>().beast.blocks(realm().now()); }

bool alliancePetCtrl::checkDonateType(int type) const { return beastGiftAskedOf(realm(), realm().uid(), type).has_value(); }
std::optional<ItemId> alliancePetCtrl::getDonateResID(int64_t petType, int key) const {
    return alliancePetRead::isKnown(petType) ? beastGiftAskedOf(realm(), realm().uid(), key) : std::nullopt;
}

bool alliancePetCtrl::checkScienceTotalLv(int64_t lv) const {
    return totalScienceLevelOf(realm(), allianceIdOf(realm(), realm().uid())) >= lv;
}
int64_t alliancePetCtrl::getMapAltarId() const {
    const LandBuilding* altar = landBuildingOf(realm(), allianceIdOf(realm(), realm().uid()), gAllianceBuilding::ALTAR);
    return altar ? altar->id : 0;
}

void alliancePetCtrl::ask(std::string_view name, std::vector<int64_t> args, Realm::Work work) {
    request(name, std::move(args), [work = std::move(work)](Realm& realm) {
        const ErrCode err = allianceIdOf(realm, realm.uid()) ? work(realm) : allianceErrors::notMember;
        if (err) realm.post(MESSAGE_ALLIACNE_PET_NORMAL_ERR{});
        return err;
    });
}

/// The whole answer of a request that was accepted.
template <class Message>
static ErrCode answer(Realm& realm, ErrCode err, Message message = {}) {
    if (!err) realm.post(std::move(message));
    return err;
}
static PetData ownData(const Realm& realm) { return describe(realm, realm.read<Beast>(allianceIdOf(realm, realm.uid()))); }

void alliancePetCtrl::sendReqPetInfo() {
    ask("reqPetInfo", {},
        [](Realm& realm) { return answer(realm, gErrDef::Err_None, MESSAGE_ALLIACNE_PET_REQ_INFO_BACK{ownData(realm)}); });
}
void alliancePetCtrl::sendReqCallPet(int64_t petType, bool forGold) {
    ask("reqCallPet", {petType, forGold},
        [=](Realm& realm) { return answer<MESSAGE_ALLIACNE_PET_CALLBACK>(realm, summonBeast(realm, realm.uid(), petType, forGold)); });
}
void alliancePetCtrl::sendReqReducePetCD(int64_t gold) {
    ask("reqReducePetCD", {gold}, [=](Realm& realm) {
        const ErrCode err = cutBeastWait(realm, realm.uid(), gold);
        return answer(realm, err, MESSAGE_ALLIACNE_PET_DONATE_BACK{ownData(realm)});
    });
}
void alliancePetCtrl::sendReqReducePetCDList() {
    ask("reqReducePetCDList", {},
        [](Realm& realm) { return answer(realm, gErrDef::Err_None, MESSAGE_ALLIACNE_PET_DONATE_LIST_BACK{ownData(realm)}); });
}
void alliancePetCtrl::reqDonatePet(int type) {
    ask("reqDonatePet", {type},
        [=](Realm& realm) { return answer<MESSAGE_ALLIACNE_PET_DONATE_SUCCESS>(realm, donateToBeast(realm, realm.uid(), type)); });
}
void alliancePetCtrl::sendReqCleanWorshipCD() {
    ask("reqCleanWorshipCD", {}, [](Realm& realm) {
        return answer<MESSAGE_ALLIACNE_PET_DONATE_CD_CLEAN_SUCCESS>(realm, payOffWait(realm, realm.uid(), &Donor::beast));
    });
}
void alliancePetCtrl::sendReqTrial() {
    ask("reqTrial", {}, [](Realm& realm) { return beginBeastTrial(realm, realm.uid()); });
}
void alliancePetCtrl::sendReqWorshipRank() {
    ask("reqWorshipRank", {}, [](Realm& realm) {
        const int64_t aid = allianceIdOf(realm, realm.uid());
        MESSAGE_ALLIACNE_PET_WORSHIP_RANK ranking;
        for (const auto& [lord, points] : realm.read<Beast>(aid).gave)
            if (allianceIdOf(realm, lord) == aid) ranking.donors.push_back({cardOf(realm, lord), points});
        std::ranges::stable_sort(ranking.donors, std::greater{}, &PetDonor::points);
        return answer(realm, gErrDef::Err_None, std::move(ranking));
    });
}
