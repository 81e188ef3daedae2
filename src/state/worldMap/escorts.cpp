#include "state/worldMap/escorts.h"

#include "base/constants/errDef.h"
#include "base/constants/escortDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/records/worldmap.h"
#include "state/developer/cheats.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/stages.h"
#include "state/worldMap/worldMapDefine.h"

using Stage = MarchRecord::Stage;
using Change = MarchListener::Change;

namespace {
constexpr int minutesToAnswer = 10;  // he reads of it in his watch tower alone, where half a minute is soon over

struct EscortHelp {
    static constexpr std::string_view name = "escortHelp";
    Renewed<int, Period::Day> times;
    KEPT(times)
};

/// That lord's invitation, which waits for the other.
const MarchRecord* findInvitation(const Realm& realm, Uid ally, Uid guest) {
    const Marches carts =
        marchesThat(realm, [&](const MarchRecord& march) { return march.lord == ally && isInvitedTo(realm, guest, march); });
    return carts.empty() ? nullptr : carts.front();
}

bool isHelper(const MarchRecord& march) { return march.purpose == worldMapDefine::worldMapTipButtonType_bangzhuyayun; }

/// The cart waits for its escort, and leaves when that is there.
const MarchListener waitForHelp([](Realm& realm, const MarchRecord& march, Change change) {
    if (change == Change::Home && march.purpose == marchPurpose::cart) realm.drop<Cart>(march.id);
    if (!isHelper(march) || !march.rally) return;
    MarchRecord& cart = changeMarch(realm, march.rally);
    if (change == Change::Started) {
        ++realm.of<EscortHelp>(march.lord).times.change(realm.now());
        realm.of<Cart>(cart.id).guest = 0;
        moveStageEnd(realm, cart, march.ends + span::minute);
    } else if (march.stage == Stage::Waiting) {
        moveStageEnd(realm, cart, realm.now() + 1);
    }
});

const Errand bringingCart(marchPurpose::cart, {gMapObjTypeDef::mapObjTypePlayer},
                          {.queueType = gMapMoveLineServerType::moveLineTypeEscort,
                           .arrive = [](Realm& realm, const Party& party, MapObject) {
                               for (MarchRecord* each : party) sendHome(realm, *each, MarchEnding::Delivered);
                           }});

const Habit alliesCarts("escort", {.who = Circle::Allies, .every = 5h},
                        [](Realm& realm, Uid ally) { inviteToEscort(realm, ally, realm.uid()); });

const Cheat cartCheat("escort", "", "the nearest ally who can invites the player to escort his cart", [](Realm& realm) -> ErrCode {
    constexpr int wholeMap = 1800;
    for (const Uid lord : lordsNear(realm, realm.uid(), wholeMap))
        if (isSimulated(lord) && areAllies(realm, lord, realm.uid()) && !inviteToEscort(realm, lord, realm.uid())) return Cheat::done;
    return marchErrors::notAllied;
});
}  // namespace

ErrCode inviteToEscort(Realm& realm, Uid ally, Uid guest) {
    if (castleLevelOf(realm, guest) < gEscortLimits().ESCORT_CITYLEVEL_MIN) return gErrDef::Err_CASTLE_LEVEL_IS_NOT_REACHED;
    if (!areAllies(realm, ally, guest) || findInvitation(realm, ally, guest)) return marchErrors::notAllied;
    if (!isAtHome(realm, ally) || !isAtHome(realm, guest)) return gErrDef::Err_NOT_IN_THIS_KINGDOM;
    std::vector<Uid> receivers = membersOf(realm, allianceIdOf(realm, ally));
    std::erase_if(receivers, [&](Uid lord) { return lord == ally || lord == guest || !isAtHome(realm, lord); });
    if (receivers.empty()) return marchErrors::goalGone;
    const MapObject goal = cityObjectOf(realm, realm.dice().pick(receivers));
    const int64_t id =
        launchMarch(realm, {.lord = ally, .purpose = marchPurpose::cart, .goal = goal, .terms = {.minutes = minutesToAnswer}});
    realm.of<Cart>(id) = {int(realm.roll(MIN_CAR_LV, MAX_CAR_LV)), guest};
    return gErrDef::Err_None;
}

bool isInvitedTo(const Realm& realm, Uid lord, const MarchRecord& march) {
    return lord && march.purpose == marchPurpose::cart && march.stage == Stage::Mustering && realm.read<Cart>(march.id).guest == lord &&
           areAllies(realm, march.lord, lord);
}

ErrCode checkEscort(const Realm& realm, Uid lord, const MarchRecord& march) {
    if (march.purpose != marchPurpose::cart) return gErrDef::Err_None;
    if (!isInvitedTo(realm, lord, march)) return marchErrors::rallyGone;
    const bool mayHelp = realm.read<EscortHelp>(lord).times.at(realm.now()) < gEscortLimits().ESCORT_ASSIST_DAY_MAX;
    return mayHelp ? gErrDef::Err_None : escortErrors::noMoreHelp;
}

bool escortCtrl::isReachAssistLimit() const {
    return player<EscortHelp>().times.at(realm().now()) >= gEscortLimits().ESCORT_ASSIST_DAY_MAX;
}

std::optional<int64_t> escortCtrl::getMovingEscort() const {
    for (const MarchRecord* march : marchesOf(realm(), realm().uid()))
        if (isHelper(*march) && march->stage != Stage::Back) return march->rally ? march->rally : march->id;
    const Marches carts = marchesThat(realm(), [](const MarchRecord& march) {
        return march.purpose == marchPurpose::cart && march.stage == Stage::Out && areAllies(realm(), march.lord, realm().uid());
    });
    return carts.empty() ? std::nullopt : std::optional(carts.front()->id);
}

void escortAssistCtrl::reqAcceptAssist(Uid uid) {
    request("reqAcceptAssist", {uid}, [=](Realm& realm) -> ErrCode {
        const MarchRecord* cart = findInvitation(realm, uid, realm.uid());
        if (const ErrCode err = cart ? checkEscort(realm, realm.uid(), *cart) : marchErrors::marchGone) return err;
        realm.post(MESSAGE_SERVER_ESCORT_WATCHTOWER_INVITE_ACCEPTED{uid});
        return gErrDef::Err_None;
    });
}

void escortAssistCtrl::reqRejectAssist(Uid uid) {
    request("reqRejectAssist", {uid}, [=](Realm& realm) -> ErrCode {
        const MarchRecord* cart = findInvitation(realm, uid, realm.uid());
        if (!cart) return marchErrors::marchGone;
        realm.of<Cart>(cart->id).guest = 0;
        finishStage(realm, cart->id);
        return gErrDef::Err_None;
    });
}
