/*
 * Follows the link in a shared message to a view, an activity or a place on the map.
 * onMenuCommonView finds the record's data type in a table, wraps the record in a Share and calls
 * the function that stands there; goToCoordinate handles coordinates written in a text and doesn't
 * use the table. The functions join their conditions with short-circuit tests, so the first that
 * fails shows its tip and no second one follows. Some journeys are delayed by one step, and these
 * must copy what they need, because the Share is gone by then.
 */
#include "base/constants/gameConstantVarDef.h"
#include "base/lists.h"
#include "base/text/i18n.h"
#include "engine/dev/log.h"
#include "state/activities/ancientTreasureCtrl.h"
#include "state/alliance/enemies/allianceCounterSysCtrl.h"
#include "state/descriptions/featureNames.h"
#include "state/player/gametop.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/activities/activityScreens.h"
#include "ui/activities/clientEventMgr.h"
#include "ui/chat/chatLinks.h"
#include "ui/chat/chatMenuHandlerMgr.h"
#include "ui/chat/parser/chatDataParser.h"
#include "ui/navigation.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/phone/chat/voiceRoom.h"
#include "ui/playerFacts.h"
#include "ui/timers.h"

using engine::Value;
using namespace gActivityTimeActivityID;

// Where the links in messages lead. Whatever refuses says so and leaves the chat open.

namespace {
/// What a share holds: `values` stands in the content that its channel delivers.
struct Share {
    // Content comes in two shapes: `values` directly in customData, or one level deeper in
    // data.content. The deeper one is taken only if the first is missing and it exists itself;
    // otherwise `data` is customData, and `values` may be nothing.
    explicit Share(const ChatRecord& record)
        : record(record),
          data(record.customData["values"].isNothing() && !record.customData["data"]["content"].isNothing()
                   ? record.customData["data"]["content"]
                   : record.customData),
          values(data["values"]) {}
    const ChatRecord& record;
    // References into the record, so a Share must not outlive it. `data` has to be declared before
    // `values`, which is initialised from it.
    const Value &data, &values;
};

void open(std::string_view view, const Value& record = {}) { VeskDOpenPanel(view, record); }
/// False, and told, in a war against other kingdoms.
bool isAtHome(const char* tip) {
    if (worldMapDefine::inInCrossWar()) VeskDShowMsgTip(i18n(tip));
    return !worldMapDefine::inInCrossWar();
}
// `named` is the placeholder that the text of `tip` uses for the level: "num" in one, "blv" in
// another.
bool castleReaches(int level, const char* tip, const char* named, std::string_view icon = {}) {
    const bool reaches = VeskDGetCastleLv() >= level;
    if (!reaches) VeskDShowMsgTip(i18n(tip, {{named, level}}), icon);
    return reaches;
}
// Without a tip the refusal is silent.
bool isOpen(int64_t activity, const char* tip = nullptr) {
    const bool open = clientEventMgr::judgeIsOpen(activity);
    if (!open && tip) VeskDShowMsgTip(i18n(tip));
    return open;
}

/// In the next step, so that two quick taps make one journey.
void goLater(std::string_view key, int64_t kingdom, Tile tile) {
    // Kingdom and tile are captured by value, as the caller has returned when this runs.
    VeskDDelayCallOnce(engine::ownerKey("chatShareLinks"), key, [=] { chatLinks::goToMap({.kingdomID = kingdom, .tilePoint = tile}); });
}
// Shared by the lengendWar and starking links, which differ only in the kingdom.
constexpr Tile throne{150, 150};

void sharePos(const Share& share) {
    // The coordinates stand in `values` or one level above; whether `x` is there decides for both.
    const Value& place = share.values["x"].isNothing() ? share.data : share.values;
    const auto tile = chatLinks::placeOf(place["x"], place["y"]);
    // A missing mapId and a 0 mean the same: no kingdom is passed on.
    const int64_t map = place.value("mapId", int64_t{0});
    if (tile) chatLinks::goToMap({.kingdomID = map ? std::optional(map) : std::nullopt, .tilePoint = tile, .isSelected = true});
}

void rally(const Share& share) {
    const int64_t queue = share.data.value("queueId", int64_t{0});
    if (chatLinks::hasRally(queue)) return chatLinks::joinRally(queue);
    // The rally can't be joined, and the tip depends on where it was called. On map 15, a share
    // with mapId 12 gives worldwar_text_17; one with 15, or without a mapId, gives
    // assembled_text_01.
    const bool isHere = share.values.value("mapId", gametop::getMapID()) == gametop::getMapID();
    VeskDShowMsgTip(i18n(isHere ? "assembled_text_01" : "worldwar_text_17"));
}

void groupbuy_good(const Share&) {
    // The war is asked about first, so a player who is away gets that tip and not the one about
    // the activity.
    if (isAtHome("common_text_4479") && isOpen(GROUP_BUY, "common_text_1859")) clientEventMgr::openScreenOf(GROUP_BUY, "groupBuyView");
}

void alliance_beast(const Share& share) {
    // The map is read now, while the share exists; war and altar are checked when the step runs.
    // One key serves both data types that lead here, so quick taps on either make one journey.
    // Without an altar nothing happens.
    VeskDDelayCallOnce(engine::ownerKey("chatShareLinks"), "alliance_beast", [map = share.values.value("mapId", gametop::getMapID())] {
        if (!isAtHome("common_text_4479")) return;
        if (const auto altar = chatLinks::altarOfAlliance()) chatLinks::goToMap({.kingdomID = map, .tilePoint = altar, .isSelected = true});
    });
}

void hegemonWar(const Share& share) {
    // A share without subMapType counts as type 1. A type without a building leads nowhere,
    // without a tip.
    if (const auto place = hegemonRead::getBuildCoordinateByType(share.values.value("subMapType", int64_t{1})))
        goLater("hegemonWar", worldMapDefine::LEGENDLORD_KINGDOM_ID, *place);
}

/// A call for help that says too little opens nothing.
void alliance_counter_sys(const Share& share) {
    if (!isAtHome("common_text_3302")) return;
    // `nickName` tells the two kinds of share apart: with it the share describes the case itself
    // and is passed on whole, without it there is only the uid of an enemy to look up.
    if (!share.values["nickName"].isNothing()) {
        const engine::Value& place = share.values["coordinate"];
        // The view opens only with a uid other than 0 and a usable coordinate.
        if (share.values.value("uid", Uid{0}) && chatLinks::placeOf(place["x"], place["y"]))
            open("allianceOwnCounterInfoView", share.values);
        return;
    }
    const Uid enemy = share.values.value("uid", Uid{0});
    // The share may be older than the list of enemies, so the enemy must still be found there. The
    // view gets only the uid.
    if (VeskDGetCtrl<allianceCounterSysCtrl>().getAllianceEnemyInfo(enemy)) open("allianceCounterInfoView", {{"uid", enemy}});
    else VeskDShowMsgTip(i18n("CounterSystem_text_08"));
}

void ancient_treasure(const Share& share) {
    const auto& treasure = VeskDGetCtrl<ancientTreasureCtrl>();
    if (!isAtHome("common_text_4479") || !castleReaches(CASTLE_LV6_LIMITED, "common_text_1795", "num") ||
        !isOpen(ANCIENT_TREASURE_ACTIVITY, "common_text_2486"))
        return;
    // The activity can be open while its treasure stage is not, so this is a check of its own.
    if (!treasure.isTreasureStageOpen()) return VeskDShowMsgTip(i18n("common_text_608"));
    // The building is optional. If one is named, the alliance must have it; if none is, the
    // coordinates alone decide.
    const auto building = share.values["buildID"].whole();
    if (building && !treasure.getBuildInfoInAlliance(*building)) return VeskDShowMsgTip(i18n("common_text_2601"));
    const auto tile = chatLinks::placeOf(share.values["buildX"], share.values["buildY"]);
    if (tile) chatLinks::goToMap({.kingdomID = share.values.value("mapId", gametop::getMapID()), .tilePoint = tile, .isSelected = true});
}

void feast_share(const Share& share) {
    const Value& pos = share.values["pos"];
    const auto tile = chatLinks::placeOf(pos["x"], pos["y"]);  // the server counts from 1
    // A feast that the share puts at 11, 21 is at 10, 20 on the map. The tile is tested first, so
    // a share without a place stays silent even in a war.
    if (tile && isAtHome("tips_feast_across_limit")) chatLinks::goToMap({.tilePoint = Tile{tile->x - 1, tile->y - 1}, .isSelected = true});
}

void king_of_glory(const Share&) {
    if (castleReaches(CASTLE_LV6_LIMITED, "common_text_1151", "blv", "#btn_pyramid.png") &&
        isOpen(KING_OF_GLORY_ACTIVITY, "common_text_2486"))
        clientEventMgr::singleClickEvent(KING_OF_GLORY_ACTIVITY, clientEventMgr::Entrance::chat);
}

using Follow = void (*)(const Share&);
// `follow` is a plain function pointer, so a lambda in the table can't capture anything and gets
// all it needs from the Share.
struct Link {
    int64_t dataType;
    Follow follow;
};
// Built at the first call and kept. Views differ in the level they expect, `share.data` or
// `share.values`, so check which one a view reads before changing an entry. Types that behave
// alike share one function.
const std::vector<Link>& commonViewHandlerList() {
    using namespace gChatDataType;
    using S = const Share&;
    static const std::vector<Link> links{
        {dataType_equip_create, [](S share) { open("storageBoxInfoView", share.data); }},
        {dataType_pos_share, sharePos},
        {dataType_fightReport,
         [](S share) {
             // A share without the id of its report opens nothing.
             if (!share.data["mid"].isNothing()) chatLinks::showReport(share.data["mid"]);
         }},
        {dataType_pyramid_share,
         [](S) {
             if (castleReaches(CASTLE_LV8_LIMITED, "common_text_1151", "blv", "#btn_pyramid.png")) open("pyramidView");
         }},
        {dataType_eliminateGame_share, [](S) { open("EliminateGameView"); }},
        {dataType_rally, rally},
        {dataType_alliance_beast_rally, rally},
        {dataType_groupbuy_good, groupbuy_good},
        {dataType_pet,
         [](S share) {
             if (!share.values["petid"].isNothing()) chatLinks::showPet(share.values);
         }},
        {dataType_hero_share, [](S share) { chatLinks::showHero(share.values); }},
        {dataType_hero_prison_share, [](S share) { chatLinks::showHero(share.values); }},
        {dataType_arms_share,
         [](S share) {
             // The view is given `values` as it is, so a share without the id is stopped here.
             if (!share.values["armsID"].isNothing()) open("artifactShareView", share.values);
         }},
        {dataType_share_voice_room, [](S) { VoiceChatSDKManager::getInstance().openView(); }},
        {dataType_allianceTreasure,
         [](S) {
             if (chatLinks::mayOpenStorehouse()) chatLinks::openStorehouse();
         }},
        {dataType_lengendWar, [](S) { goLater("lengendWar", worldMapDefine::LEGENDLORD_KINGDOM_ID, throne); }},
        {dataType_starking, [](S) { goLater("starking", worldMapDefine::KINGSTAR_KINGDOM_ID, throne); }},
        {dataType_hegemonWar, hegemonWar},
        {dataType_open_escort_buff_alliance,
         [](S) {
             // GotoEscort gets the function that clears the panels and so decides itself whether
             // the chat closes. Only if it returns false is the activity opened instead.
             if (!worldMapFunction::GotoEscort(VeskDRemoveAllPanelFromManager))
                 clientEventMgr::singleClickEvent(ALLIANCE_ESCORT_ACTIVITY, clientEventMgr::Entrance::chat);
         }},
        {dataType_alliance_beast_call, alliance_beast},
        {dataType_alliance_beast_trial, alliance_beast},
        {dataType_remains_war_team_invite,
         [](S share) {
             if (isAtHome("common_text_4479")) clientEventMgr::openScreenOf(RUINS_WAR, "remainsWarView", share.values);
         }},
        {dataType_remains_war_share_settle_info, [](S share) { open("remainsWarScoreView", share.data); }},
        {dataType_remains_war_share_season_info, [](S share) { open("remainsWarResultView", share.data); }},
        {dataType_party_share, [](S) { chatLinks::joinParty(); }},
        {dataType_alliance_counter_sys, alliance_counter_sys},
        {dataType_alliance_own_counter_sys, alliance_counter_sys},
        {dataType_ancient_treasure, ancient_treasure},
        {dataType_ancient_treasure_rally, ancient_treasure},
        {dataType_solomonKey_reward, [](S share) { open("solomonKeyView", share.values["item"]); }},
        {dataType_devil_valley_team, [](S share) { chatLinks::followValleyTeam(share.data); }},
        {dataType_feast_share, feast_share},
        {dataType_king_of_glory, king_of_glory}};
    return links;
}
}  // namespace

void chatMenuHandlerMgr::onMenuCommonView(const ChatRecord& record) {
    const auto* link = findIn(commonViewHandlerList(), record.dataType, &Link::dataType);
    // The temporary Share lives until `follow` returns, which is long enough for everything but a
    // delayed step.
    if (link) return link->follow(Share(record));
    // The player sees nothing for an unknown type; the log names it.
    engine::logOnce(engine::LogLevel::Warning, "chat", "nothing opens for data type " + std::to_string(record.dataType));
}

void chatMenuHandlerMgr::goToCoordinate(const ChatRecord& record, const std::string& link) {
    // Only rows marked with `checkSelfMap` are held back during a war; coordinates in other rows
    // may still be followed.
    if (record.checkSelfMap && worldMapDefine::inInCrossWar()) return (void)VeskDShowMsgTip(i18n("common_text_3302"));
    const auto place = chatDataParser::parseCoordinate(link);
    if (!place) return;
    // The panels go only after the map has accepted the journey, so a refused one leaves the chat
    // as it was.
    if (VeskDGotoWorldMapPoint({.kingdomID = place->k, .tilePoint = Tile{place->x, place->y}, .isSelected = true}))
        VeskDRemoveAllPanelFromManager();
}
