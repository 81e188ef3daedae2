#include "state/alliance/allianceHelp.h"

#include "app/constdef/buildDef.h"
#include "app/constdef/errDef.h"
#include "app/constdef/wholeDefine.h"
#include "engine/phone/phone.h"
#include "state/alliance/alliances.h"
#include "state/city/city.h"
#include "state/queues/queueCtrl.h"
#include "state/queues/queues.h"

static constexpr int64_t alliesAskEvery = 1800;  // s

bool allianceHelp::getIsCanHelp() const {
    const Membership& own = player<Membership>();
    return own.aid && serverTime() >= own.helpedAllies + alliesAskEvery;
}

bool allianceHelp::isNeedReqHelp(int64_t queueType) const {
    using namespace gAbbrSpeedUpType;
    const Membership& own = player<Membership>();
    const int family = queueCtrl::getSpeedUpFamily(queueType);
    const bool helps = family == BUILD_UPGRADE || family == TECH || family == CURE;
    return own.aid && helps && player<Queues>().find(queueType) && !own.asked.contains(queueType);
}

/// The embassy brings more of them.
void allianceHelp::reqAllianceHelp(int64_t queueType) {
    request("reqAllianceHelp", {queueType}, [=](Realm& realm) -> ErrCode {
        if (!realm.player<Membership>().aid) return gErrDef::ERR_NO_PERMISSION;
        const Queue* queue = realm.player<Queues>().find(queueType);
        if (!queue) return gErrDef::Err_QUEUE_NOT_FOUND;
        constexpr int always = 5;
        realm.player<Membership>().asked.try_emplace(queueType, Membership::Help{queue->totaltime, realm.now() + 2, always + realm.player<City>().levelOf(BUILDID::EMBASSY)});
        realm.post(MESSAGE_ALLIACNE_GET_ALLIANCE_HELP_LIST_SUCCESS{});
        return gErrDef::Err_None;
    });
}

void allianceHelp::reqHelpAll() {
    request("reqHelpAll", {}, [](Realm& realm) -> ErrCode {
        if (!realm.player<Membership>().aid) return gErrDef::ERR_NO_PERMISSION;
        realm.player<Membership>().helpedAllies = realm.now();
        realm.post(MESSAGE_ALLIACNE_GET_ALLIANCE_HELP_LIST_SUCCESS{});
        return gErrDef::Err_None;
    });
}

static const bool provided = [] {
    engine::provide("allianceHelp", [](std::string_view question, const engine::Value& about) -> std::optional<engine::Value> {
        auto& help = VeskDGetCtrl<allianceHelp>();
        if (question == "reqAllianceHelp") help.reqAllianceHelp(about.value("queueType", int64_t{0}));
        else if (question == "reqHelpAll") help.reqHelpAll();
        else return help.getIsCanHelp();
        return engine::Value{};
    });
    return true;
}();
