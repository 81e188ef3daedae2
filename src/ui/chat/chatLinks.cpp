/*
 * Carries out what a tapped link in a chat leads to: a place on the map, a rally, a report, a pet
 * or hero, the alliance's storehouse, an altar, a party or a valley team. Most functions check a
 * condition against the player's state, show a tip where it fails, and return whether it went well
 * so that the caller can decide about closing. The one state kept here is the rally handler, which
 * a RallyFollower installs and joinRally calls.
 */
#include "ui/chat/chatLinks.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/text/i18n.h"
#include "state/alliance/territory/allianceTerritoryAPI.h"
#include "state/city/cityCtrl.h"
#include "state/descriptions/featureNames.h"
#include "state/wars/conquestWarCtrl.h"
#include "state/wars/devilValleyCtrl.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/activities/clientEventMgr.h"
#include "ui/navigation.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"

using engine::Value;

bool chatLinks::goToMap(const MapTarget& target) {
    const bool goes = VeskDGotoWorldMapPoint(target);
    // Panels close only once the move has been accepted; after a refusal the player stays where he
    // was.
    if (goes) VeskDRemoveAllPanelFromManager();
    return goes;
}

// Both must be whole numbers. If either is missing or has a fraction there is no place, rather
// than one with a 0 in it.
std::optional<Tile> chatLinks::placeOf(const Value& x, const Value& y) {
    return x.whole() && y.whole() ? std::optional(Tile{int(*x.whole()), int(*y.whole())}) : std::nullopt;
}

// Set by constructing a RallyFollower, which must happen before the first joinRally, as that calls
// it without a test. A later one replaces it.
static void (*followRally)(int64_t queueId) = nullptr;
chatLinks::RallyFollower::RallyFollower(void (*follow)(int64_t)) { followRally = follow; }
bool chatLinks::hasRally(int64_t queueId) { return VeskDGetCtrl<kingdomMapCtrl>().isHasWarHallQueues(queueId); }
void chatLinks::joinRally(int64_t queueId) { followRally(queueId); }
void chatLinks::showReport(const Value& mid) { VeskDOpenPanel("mailView", {{"mid", mid}}); }

bool chatLinks::showPet(const Value& values) {
    // A pet counts as known if it has a name; a missing petid is looked up as 0.
    const bool isKnown = !petDesRead::getName(values.value("petid", int64_t{0})).empty();
    if (isKnown) VeskDOpenPanel("petShareView", values);
    else VeskDShowMsgTip(i18n("common_text_1437", {{"des", i18n("common_text_2975")}}));
    return isKnown;
}

bool chatLinks::showHero(const Value& values) { return !values["heroID"].isNothing() && VeskDOpenPanel("heroShowHeroView", values); }

bool chatLinks::mayOpenStorehouse() {
    // Leaves without a tip of its own, before the two conditions that have one.
    if (worldMapDefine::isInWarForbid(false, true)) return false;
    const bool isAway = VeskDGetCtrl<conquestWarCtrl>().isPlayerConquestWarMigration();
    const bool isReady = VeskDGetCtrl<cityCtrl>().getBuildMaxLv(BUILDID::DEPOT).lv >= DEPOT_LV_ALLIANCE_TRRASURE;
    // If both conditions fail, the tip about being away wins, so one tap gives one tip.
    if (isAway || !isReady) VeskDShowMsgTip(i18n(isAway ? "common_text_4264" : "allitreas_text_03"));
    return !isAway && isReady;
}
void chatLinks::openStorehouse() { VeskDOpenPanel("allianceStoreHouseView", {{"tab", 3}}); }

bool chatLinks::joinParty() {
    using namespace gActivityTimeActivityID;
    // Open first, castle level second: a player with a low castle isn't told to build for an
    // activity that is closed.
    const bool isOpen = clientEventMgr::judgeIsOpen(PARTY_ACTIVITY, true);
    if (!isOpen) VeskDShowMsgTip(i18n("common_text_1859"));
    else if (VeskDGetCtrl<cityCtrl>().getCastleLevel() < CASTLE_LV6_LIMITED)
        VeskDShowMsgTip(i18n("common_text_1795", {{"num", CASTLE_LV6_LIMITED}}));
    else return clientEventMgr::singleClickEvent(PARTY_ACTIVITY, clientEventMgr::Entrance::chat).trigger;
    return false;
}

std::optional<Tile> chatLinks::altarOfAlliance() {
    const auto altar = VeskDGetCtrl<allianceTerritoryAPI>().getMainBuildingPos(gAllianceBuilding::ALTAR);
    if (!altar) VeskDShowMsgTip(i18n("alliance_beast_notice_04"));
    return altar;
}

void chatLinks::followValleyTeam(const Value& data) {
    auto& valley = VeskDGetCtrl<devilValleyCtrl>();
    const std::string team = data.value("teamIdEx", "");
    // Without a team, or with one other than that of the link, he asks to join. The steps below
    // therefore deal with his own team only.
    if (!valley.hasTeams() || valley.getMyTeamIdEx() != team) return valley.sendReqJoinTeam(team, data.value("challengeLv", 0));
    if (!valley.isTeamStarted()) return (void)VeskDOpenPanel("newTrialMyTeamView");
    // He has begun already, so there is nothing to confirm.
    if (valley.getSelfIsStart()) return VeskDShowMsgTip(i18n("devilvalley_text_44"));
    VeskDShowMsgBox(i18n("devilvalley_tips_07"), i18n("devilvalley_btn_14"), i18n("devilvalley_btn_13"), [](int answer, commonPromptBox&) {
        // The answer may come much later, so the controller is fetched and the entry condition
        // checked at that moment, not when the box opens.
        auto& entered = VeskDGetCtrl<devilValleyCtrl>();
        if (answer == MSGBOX_CALLBACK_YES && entered.checkEnterCondition()) entered.sendReqStartChallenge();
    });
}
