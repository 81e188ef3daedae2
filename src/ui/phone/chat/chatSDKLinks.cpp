/*
 * Follows a link in a message of the phone's chat to its screen or place in the game. The
 * message's data type picks a row of `actions`, and that row's function gets the message's custom
 * data. Most rows close the chat, open something and register the chat's return under the name of
 * the view opened; those that lead to the map register none. The same table tells chatDataClient
 * whether a message has a link at all.
 */
#include "base/constants/activityDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/chatLineDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/lists.h"
#include "base/text/i18n.h"
#include "state/city/cityCtrl.h"
#include "state/descriptions/featureNames.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/activities/activityScreens.h"
#include "ui/activities/clientEventMgr.h"
#include "ui/chat/chatLinks.h"
#include "ui/navigation.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/phone/chat/chatSDKManager.h"

using engine::Value;
using namespace chatSDKManager;

// Where the links in messages of the phone's chat lead. What is refused before the chat closes is said in the chat.

namespace {
// Only references, valid while `follow` runs. A callback that is kept for later must copy what it
// needs.
struct Link {
    const Value &data, &values;
};

// The return is registered under the same name as the panel, so both must stay equal.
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
    // An open activity is entered as from its card, with the chat as entrance; otherwise its
    // screen is opened directly. The view's name is needed in both cases, for the way back.
    if (clientEventMgr::judgeIsOpen(activity)) clientEventMgr::singleClickEvent(activity, clientEventMgr::Entrance::chat);
    else clientEventMgr::openScreenOf(activity, view);
    reopenAfter(view);
}
/// False, and told in the chat, while the castle is too low.
bool castleReaches(int level) {
    const auto castle = VeskDGetCtrl<cityCtrl>().getBuildCell(BUILDID::CASTLE);
    // Told by the phone's own tip, as the chat is still open at this point. For level 8, a castle
    // of 7 gets the tip and false, one of 8 gets true; with no castle found the answer is false
    // without a tip.
    if (castle && castle->lv < level) ShowMsgTip(i18n("common_text_1151", {{"blv", level}}));
    return castle && castle->lv >= level;
}

void showReport(const Link& link) {
    Dismiss();
    if (const Value& mail = link.data["mid"]; !mail.isNothing()) chatLinks::showReport(mail);
    reopenAfter("mailView");
}

void joinRally(const Link& link) {
    const int64_t rally = link.data.value("queueId", int64_t{0});
    // Asked before the chat closes, so that a rally that is gone leaves the player where he was.
    if (!chatLinks::hasRally(rally)) return VeskDShowMsgTip(i18n("assembled_text_01"));
    Dismiss();
    chatLinks::joinRally(rally);
    reopenAfter("allianceWarView");
}

void showPet(const Link& link) {
    Dismiss();
    // The return is registered only if `showPet` reports success; otherwise no such view would be
    // there to return from.
    if (!link.values["petid"].isNothing() && chatLinks::showPet(link.values)) reopenAfter("petShareView");
}

void showHero(const Link& link) {
    // Does not close the chat itself. The prison link, which uses this too, closes it beforehand.
    if (chatLinks::showHero(link.values)) reopenAfter("heroShowHeroView");
}

void goToTreasure(const Link& link) {
    Dismiss();
    // Without a valid place the map does not move, though the chat has been closed.
    if (const auto tile = chatLinks::placeOf(link.values["buildX"], link.values["buildY"]))
        chatLinks::goToMap({.tilePoint = tile, .isSelected = true});
}

void openStorehouse(const Link&) {
    Dismiss();
    // Asked only after the chat has closed: a refusal leaves the player in the game, with no
    // return registered.
    if (!chatLinks::mayOpenStorehouse()) return;
    chatLinks::openStorehouse();
    reopenAfter("allianceStoreHouseView");
}

void goToThrone(int64_t kingdom) {
    Dismiss();
    chatLinks::goToMap({.kingdomID = kingdom, .tilePoint = Tile{150, 150}});
}
void goToHegemonWar(const Link& link) {
    Dismiss();
    // A missing subMapType is looked up as 0. A type without coordinates leads nowhere.
    if (const auto place = hegemonRead::getBuildCoordinateByType(link.values.value("subMapType", int64_t{0})))
        chatLinks::goToMap({.kingdomID = worldMapDefine::LEGENDLORD_KINGDOM_ID, .tilePoint = place});
}

void goToAltar(const Link&) {
    // Looked up first, so that the chat stays open for an alliance without an altar.
    const auto altar = chatLinks::altarOfAlliance();
    if (!altar) return;
    Dismiss();
    chatLinks::goToMap({.tilePoint = altar, .isSelected = true});
}

/// A data type is the same in both editions or has a number in each.
struct DataType : EditionValue {
    constexpr DataType(int number) : EditionValue{number, number} {}
    constexpr DataType(EditionValue value) : EditionValue(value) {}
};
struct Action {
    DataType dataType;
    // Where this is false, the link does nothing while the player is on that map.
    bool inTrial;  // also on the map of the new trial
    void (*follow)(const Link& link);
};
using namespace gChatDataType;
// A new kind of link needs just a row here; the menu entry for it follows, as `hasMessageAction`
// searches the same rows. Checks that may refuse stand before the closing of the chat where their
// tip is shown in it.
constexpr Action actions[] = {
    {dataType_equip_create, true, [](const Link& link) { closeAndOpen("storageBoxInfoView", link.data); }},
    {dataType_fightReport, true, showReport},
    {dataType_pyramid_share, false,
     [](const Link&) {
         if (castleReaches(CASTLE_LV8_LIMITED)) closeAndOpen("pyramidView");
     }},
    {dataType_eliminateGame_share, false, [](const Link&) { closeAndOpen("EliminateGameView"); }},
    {dataType_rally, false, joinRally},
    {dataType_alliance_beast_rally, false, joinRally},
    {dataType_groupbuy_good, false,
     [](const Link&) {
         // Asked here already, so that an ended group buy is told in the chat and does not lead to
         // its screen, as `closeAndOpenActivity` would do.
         if (clientEventMgr::judgeIsOpen(gActivityTimeActivityID::GROUP_BUY))
             closeAndOpenActivity(gActivityTimeActivityID::GROUP_BUY, "groupBuyView");
         else ShowMsgTip(i18n("common_text_1859"));
     }},
    {dataType_pet, true, showPet},
    {dataType_party_share, false,
     [](const Link&) {
         Dismiss();
         chatLinks::joinParty();
     }},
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
    {dataType_lengendWar, false, [](const Link&) { goToThrone(worldMapDefine::LEGENDLORD_KINGDOM_ID); }},
    {dataType_starking, false, [](const Link&) { goToThrone(worldMapDefine::KINGSTAR_KINGDOM_ID); }},
    {dataType_hegemonWar, false, goToHegemonWar},
    {dataType_open_escort_buff_alliance, true,
     [](const Link&) {
         // The closing is handed over as a callback, so `GotoEscort` decides whether and when the
         // chat closes. If it returns false, the activity's screen is opened instead, and the chat
         // is closed on that way.
         if (!worldMapFunction::GotoEscort([] { Dismiss(); }))
             closeAndOpenActivity(gActivityTimeActivityID::ALLIANCE_ESCORT_ACTIVITY, "allianceEscortView");
     }},
    {dataType_alliance_beast_call, false, goToAltar},
    {dataType_alliance_beast_trial, true, goToAltar},
    {dataType_remains_war_team_invite, true,
     [](const Link& link) {
         Dismiss();
         clientEventMgr::openScreenOf(gActivityTimeActivityID::RUINS_WAR, "remainsWarView", link.values);
     }},
    {dataType_king_of_glory, false,
     [](const Link&) {
         if (castleReaches(CASTLE_LV6_LIMITED)) closeAndOpenActivity(gActivityTimeActivityID::KING_OF_GLORY_ACTIVITY, "kingOfGloryView");
     }},
    {dataType_devil_valley_team, true,
     [](const Link& link) {
         Dismiss();
         chatLinks::followValleyTeam(link.data);
     }},
};
}  // namespace

bool hasMessageAction(int dataType) {
    return std::ranges::any_of(actions, [=](const Action& each) { return each.dataType == dataType; });
}
// Reached in two ways: by the phone's call "messageAction", and from the menu through
// `chatDataClient::onMenuCallBack`, which passes the message as the parameter.
void chatSDKManager_MessageActionCallBack(const Value&, const Value& parameter) {
    const int dataType = parameter.value("dataType", -1);
    const auto* action = findIf(actions, [&](const Action& each) { return each.dataType == dataType; });
    // Unknown types and links barred on the trial map are dropped without a tip.
    if (!action || (!action->inTrial && worldMapDefine::isInNewTrial())) return;
    const Value& data = parameter["customData"];
    action->follow({data, data["values"]});
}
