#include "app/common/core/byName.h"
#include "app/common/helpers/activities/activityScreens.h"
#include "app/common/helpers/activities/clientEventMgr.h"
#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/loading.h"
#include "app/common/helpers/navigation.h"
#include "app/common/helpers/panelManager.h"
#include "app/common/helpers/panels.h"
#include "app/common/phone/chatSDKManager.h"
#include "app/common/text/i18n.h"
#include "app/constdef/activityDef.h"
#include "app/constdef/allianceTerritoryDef.h"
#include "app/constdef/buildDef.h"
#include "app/constdef/chatTypeDef.h"
#include "app/constdef/gameConstantVarDef.h"
#include "app/constdef/gameDefines.h"
#include "app/constdef/mapDef.h"
#include "state/city/cityCtrl.h"
#include "state/wars/conquestWarCtrl.h"
#include "state/worldmap/worldMapDefine.h"

using engine::Value;
using namespace chatSDKManager;

// Where the links in messages of the phone's chat lead. What is refused before the chat closes is said in the chat.

namespace {
struct Link {
    const Value &data, &values, &sender;
};

void openScreen(std::string_view view, const Value& record = {}) {
    VeskDOpenPanel(view, record);
    reopenAfter(view);
}
void closeAndOpen(std::string_view view, const Value& record = {}) {
    Dismiss();
    openScreen(view, record);
}
/// As a tap on its card. The link of an activity that has ended still leads to its screen.
void closeAndOpenActivity(int64_t activity, std::string_view view) {
    Dismiss();
    if (clientEventMgr::judgeIsOpen(activity)) clientEventMgr::singleClickEvent(activity, clientEventMgr::Entrance::chat);
    else clientEventMgr::openScreenOf(activity, view);
    reopenAfter(view);
}
void go(const MapTarget& target) {
    if (VeskDGotoWorldMapPoint(target)) VeskDRemoveAllPanelFromManager();
}
std::optional<Tile> tileOf(const Value& x, const Value& y) {
    return x.whole() && y.whole() ? std::optional(Tile{int(*x.whole()), int(*y.whole())}) : std::nullopt;
}
/// False, and told in the chat, while the castle is too low.
bool castleReaches(int level) {
    const auto castle = VeskDGetCtrl<cityCtrl>().getBuildCell(BUILDID::CASTLE);
    if (castle && castle->lv < level) ShowMsgTip(i18n("common_text_1151", {{"blv", level}}));
    return castle && castle->lv >= level;
}

void showReport(const Link& link) {
    Dismiss();
    if (const Value& mail = link.data["mid"]; !mail.isNothing()) {
        VeskDShowLoading();
        engine::ask("mailFunctions", "doRequestMailReport", {{"mid", mail}, {"playerId", link.sender}});
    }
    reopenAfter("mailView");
}

void joinRally(const Link& link) {
    const Value rally = {{"queueId", link.data["queueId"]}};
    if (!VeskDAsk("kingdomMapCtrl", "isHasWarHallQueues", false, rally)) return VeskDShowMsgTip(i18n("assembled_text_01"));
    Dismiss();
    engine::ask("allianceCtrl", "joinRally", rally);
    reopenAfter("allianceWarView");
}

void showPet(const Link& link) {
    Dismiss();
    if (link.values["petid"].isNothing()) return;
    if (!engine::ask("petDesRead", "getPetCfg", link.values))
        return VeskDShowMsgTip(i18n("common_text_1437", {{"des", i18n("common_text_2975")}}));
    openScreen("petShareView", link.values);
}

void joinParty(const Link& link) {
    Dismiss();
    if (!clientEventMgr::judgeIsOpen(gActivityTimeActivityID::PARTY_ACTIVITY, true)) return VeskDShowMsgTip(i18n("common_text_1859"));
    if (VeskDGetCtrl<cityCtrl>().getCastleLevel() < CASTLE_LV6_LIMITED)
        return VeskDShowMsgTip(i18n("common_text_1795", {{"num", CASTLE_LV6_LIMITED}}));
    engine::ask("partyCtrl", "sendGetOnePartyInfo", {{"partyID", link.data["partyID"]}});
    VeskDShowLoading(nullptr, {.isShadow = true});
}

void showHero(const Link& link) {
    if (!link.values["heroID"].isNothing()) openScreen("heroShowHeroView", link.values);
}

void goToTreasure(const Link& link) {
    Dismiss();
    if (const auto tile = tileOf(link.values["buildX"], link.values["buildY"])) go({.tilePoint = tile, .isSelected = true});
}

void openStorehouse(const Link&) {
    Dismiss();
    if (worldMapDefine::isInWarForbid(false, true)) return;
    if (VeskDGetCtrl<conquestWarCtrl>().isPlayerConquestWarMigration()) return VeskDShowMsgTip(i18n("common_text_4264"));
    if (VeskDGetCtrl<cityCtrl>().getBuildMaxLv(BUILDID::DEPOT).lv < DEPOT_LV_ALLIANCE_TRRASURE)
        return VeskDShowMsgTip(i18n("allitreas_text_03"));
    openScreen("allianceStoreHouseView", {{"tab", 3}});
}

void goToThrone(int64_t kingdom) {
    Dismiss();
    go({.kingdomID = kingdom, .tilePoint = Tile{150, 150}});
}
void goToHegemonWar(const Link& link) {
    Dismiss();
    const Value place =
        engine::ask("hegemonRead", "getBuildCoordinateByType", {{"subMapType", link.values["subMapType"]}}).value_or(Value{});
    if (const auto tile = tileOf(place["x"], place["y"])) go({.kingdomID = GAME_KINGDOM_ID_ASSIGN::LEGEND.START, .tilePoint = tile});
}

void goToEscort(const Link&) {
    if (!VeskDAsk("worldMapFunction", "GotoEscort", false)) return;
    VeskDRemoveAllPanelFromManager();
    Dismiss();
}

void goToAltar(const Link&) {
    const Value place =
        engine::ask("allianceTerritoryAPI", "getMainBuildingPos", {{"building", gAllianceBuilding::ALTAR}}).value_or(Value{});
    const auto tile = tileOf(place["x"], place["y"]);
    if (!tile) return VeskDShowMsgTip(i18n("alliance_beast_notice_04"));
    Dismiss();
    go({.tilePoint = tile, .isSelected = true});
}

void joinValleyTeam(const Link& link) {
    static constexpr std::string_view valley = "devilValleyCtrl";
    Dismiss();
    const Value &team = link.data["teamIdEx"], own = engine::ask(valley, "getMyTeamIdEx").value_or(Value{});
    if (!VeskDAsk(valley, "hasTeams", false) || !(own == team)) {
        engine::ask(valley, "sendReqJoinTeam", {{"teamIdEx", team}, {"challengeLv", link.data["challengeLv"]}});
        return;
    }
    if (!engine::ask(valley, "getMyTeams").value_or(Value{}).value("start", false)) return (void)VeskDOpenPanel("newTrialMyTeamView");
    if (VeskDAsk(valley, "getSelfIsStart", false)) return VeskDShowMsgTip(i18n("devilvalley_text_44"));
    VeskDShowMsgBox(i18n("devilvalley_tips_07"), i18n("devilvalley_btn_14"), i18n("devilvalley_btn_13"), [](int answer, commonPromptBox&) {
        if (answer == MSGBOX_CALLBACK_YES && VeskDAsk(valley, "checkEnterCondition", false)) engine::ask(valley, "sendReqStartChallenge");
    });
}

/// A data type is the same in both editions or has a number in each.
struct DataType : EditionValue {
    constexpr DataType(int number) : EditionValue{number, number} {}
    constexpr DataType(EditionValue value) : EditionValue(value) {}
};
struct Action {
    DataType dataType;
    bool inTrial;  // also on the map of the new trial
    void (*follow)(const Link& link);
};
using namespace gChatDataType;
constexpr Action actions[] = {
    {dataType_equip_create, true, [](const Link& link) { closeAndOpen("storageBoxInfoView", link.data); }},
    {dataType_fightReport, true, showReport},
    {dataType_pyramid_share, false,
     [](const Link&) {
         if (castleReaches(CASTLE_LV8_LIMITED)) closeAndOpen("pyramidView");
     }},
    {dataType_eliminateGame_share, false,
     [](const Link&) {
         Dismiss();
         engine::ask("eliminateGameCommon", "enterGame");
         reopenAfter("EliminateGameView");
     }},
    {dataType_rally, false, joinRally},
    {dataType_alliance_beast_rally, false, joinRally},
    {dataType_groupbuy_good, false,
     [](const Link&) {
         if (clientEventMgr::judgeIsOpen(gActivityTimeActivityID::GROUP_BUY))
             closeAndOpenActivity(gActivityTimeActivityID::GROUP_BUY, "groupBuyView");
         else ShowMsgTip(i18n("common_text_1859"));
     }},
    {dataType_pet, true, showPet},
    {dataType_party_share, false, joinParty},
    {dataType_hero_share, true, showHero},
    {dataType_hero_prison_share, false,
     [](const Link& link) {
         Dismiss();
         showHero(link);
     }},
    {dataType_arms_share, true,
     [](const Link& link) {
         if (!link.values["armsID"].isNothing()) VeskDOpenPanel("artifactShareView", link.values);
     }},
    {dataType_ancient_treasure, false, goToTreasure},
    {dataType_ancient_treasure_rally, false, goToTreasure},
    {dataType_allianceTreasure, false, openStorehouse},
    {dataType_lengendWar, false, [](const Link&) { goToThrone(GAME_KINGDOM_ID_ASSIGN::LEGEND.START); }},
    {dataType_starking, false, [](const Link&) { goToThrone(GAME_KINGDOM_ID_ASSIGN::LEGEND.END); }},
    {dataType_hegemonWar, false, goToHegemonWar},
    {dataType_open_escort_buff_alliance, true, goToEscort},
    {dataType_alliance_beast_call, false, goToAltar},
    {dataType_alliance_beast_trial, true, goToAltar},
    {dataType_remains_war_team_invite, true,
     [](const Link& link) {
         if (VeskDAsk("remainsWarUtil", "doAllianceInvite", false, link.values)) Dismiss();
     }},
    {dataType_king_of_glory, false,
     [](const Link&) {
         if (castleReaches(CASTLE_LV6_LIMITED)) closeAndOpenActivity(gActivityTimeActivityID::KING_OF_GLORY_ACTIVITY, "kingOfGloryView");
     }},
    {dataType_devil_valley_team, true, joinValleyTeam},
};
}  // namespace

bool hasMessageAction(int dataType) {
    return std::ranges::any_of(actions, [=](const Action& each) { return each.dataType == dataType; });
}
void chatSDKManager_MessageActionCallBack(const Value&, const Value& parameter) {
    const int dataType = parameter.value("dataType", -1);
    const auto action = std::ranges::find_if(actions, [&](const Action& each) { return each.dataType == dataType; });
    if (action == std::end(actions) || (!action->inTrial && worldMapDefine::isInNewTrial())) return;
    const Value& data = parameter["customData"];
    action->follow({data, data["values"], parameter["playerId"]});
}
