#include "state/chat/rules/happenings.h"

#include "base/constants/chatLineDef.h"
#include "base/text/format.h"
#include "state/chat/rules/posting.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/worldMap/worldMapDefine.h"

using engine::Value;

/// Alliances that no player was ever in keep nothing of what is said there.
static void tellAlliance(Realm& realm, int64_t aid, Uid from, Value content) {
    const bool isHeard = aid && (allianceIdOf(realm, realm.uid()) == aid || realm.has<Talk>(talkIn(gChatChannel::ALLIANCE, aid)));
    if (isHeard && findAlliance(realm, aid))
        postToChat(realm, {.chatChannel = gChatChannel::ALLIANCE, .group = aid, .from = from, .content = std::move(content)});
}

/// Allies hunt all day long, and the war list has each of their rallies: the chat tells of one in three hours.
static bool isOneOfMany(const Realm& realm, Uid leader, const Value& rally) {
    const auto isSuch = [&](const ChatLine& line) {
        return realm.now() - line.date < 3 * span::hour && line.content["chatSysMsgType"] == rally["chatSysMsgType"];
    };
    return isSimulated(leader) && rally["chatSysMsgType"] == Value(gChatSysMsgType::boss_rally) &&
           std::ranges::any_of(newestIn(realm, talkIn(gChatChannel::ALLIANCE, allianceIdOf(realm, leader))), isSuch);
}

void tellOfRally(Realm& realm, Uid leader, const MapObject& goal, int64_t march) {
    using namespace gMapObjTypeDef;
    Value content;
    if (goal.isCity()) {
        const PlayerCard target = cardOf(realm, goal.holder);
        content =
            noticeOf(gChatSysMsgType::player_rally, {{"abbr", target.allianceAbbr}, {"name", target.nickName}, {"mapId", goal.mapId}});
    } else if (goal.type == mapObjTypeBoss || goal.type == mapObjTypeNpc || goal.type == mapTypeAtlantisWarBoss) {
        content = noticeOf(gChatSysMsgType::boss_rally, {{"lv", goal.level}, {"bossType", goal.subType}, {"mapId", goal.mapId}});
    } else if (goal.type == mapObjTypeAllianceBuild && goal.iid) {  // the beast at its altar
        content = noticeOf(gChatSysMsgType::alliance_beast_rally, {{"beastType", goal.iid}, {"mapId", goal.mapId}});
    } else {
        content = noticeOf(gChatSysMsgType::build_rally,
                           {{"mapObjType", goal.type}, {"buildType", goal.subType}, {"buildId", goal.classId}, {"mapId", goal.mapId}});
    }
    if (isOneOfMany(realm, leader, content)) return;
    content.set("queueId", march);
    tellAlliance(realm, allianceIdOf(realm, leader), leader, std::move(content));
}

void tellOfPost(Realm& realm, int64_t aid, Uid member, int post) {
    tellAlliance(realm, aid, 0,
                 noticeOf(gChatSysMsgType::alliance_official_appoint, {{"name", cardOf(realm, member).nickName}, {"official", post}}));
}

static Value placeOf(const MapObject& building) {
    return {{"superRes", building.classId}, {"mapId", building.mapId}, {"x", building.x}, {"y", building.y}};
}
void tellOfPlacing(Realm& realm, Uid officer, const MapObject& building) {
    Value place = placeOf(building);
    place.set("name", cardOf(realm, officer).nickName);
    tellAlliance(realm, building.aid, 0, noticeOf(gChatSysMsgType::res_placement, place));
}
void tellOfFinishedMine(Realm& realm, const MapObject& mine) {
    tellAlliance(realm, mine.aid, 0, noticeOf(gChatSysMsgType::res_complete, placeOf(mine)));
}

/// What has no kind of its own among the notices: a text with a name.
static void tellAlliance(Realm& realm, int64_t aid, std::string_view key, const std::string& name) {
    tellAlliance(realm, aid, 0, {{"textType", gChatTextType::text_id}, {"text", key}, {"values", Value{{"name", name}}}});
}
void tellOfNewMember(Realm& realm, int64_t aid, Uid member, bool isBack) {
    tellAlliance(realm, aid, isBack ? "alliance_society_back" : "alliance_chat_notice_02", cardOf(realm, member).nickName);
}
void tellOfNewName(Realm& realm, int64_t aid) {
    const AllianceRecord& alliance = *findAlliance(realm, aid);
    tellAlliance(realm, aid, "alliance_society_renamed", formatPlayerName(alliance.abbr, alliance.fullName));
}
void tellOfPaidDebt(Realm& realm, int64_t aid, Uid enemy) {
    tellAlliance(realm, aid, "CounterSystem_text_paid", cardOf(realm, enemy).nickName);
}

void tellOfChest(Realm& realm, Uid lord, int64_t treasure, int quality) {
    tellAlliance(realm, allianceIdOf(realm, lord), lord,
                 noticeOf(gChatSysMsgType::alliance_treasure, {{"teasureID", treasure}, {"quality", quality}}));
}

void tellOfEnemy(Realm& realm, int64_t aid, Uid attacker, Uid member) {
    const PlayerCard enemy = cardOf(realm, attacker);
    tellAlliance(
        realm, aid, 0,
        noticeOf(gChatSysMsgType::alliance_counter_sys,
                 {{"uid", attacker}, {"abbr", enemy.allianceAbbr}, {"name", enemy.nickName}, {"member", cardOf(realm, member).nickName}}));
}
void tellCallForHelp(Realm& realm, Uid member, const Value& enemy) {
    tellAlliance(realm, allianceIdOf(realm, member), member, noticeOf(gChatSysMsgType::alliance_own_counter_sys, enemy));
}

void tellOfPyramid(Realm& realm, const MapObject& place, int64_t pointsEachMinute) {
    if (cityPlaceOf(realm, realm.uid()).mapId != place.mapId) return;
    postToChat(realm, {.content = noticeOf(
                           gSystemNoticeKingdomMsgTypeDef::pyramid_occupy_build,
                           {{"name", place.camp}, {"build", place.subType}, {"buildId", place.classId}, {"num", pointsEachMinute}})});
}

void tellOfSeaFort(Realm& realm, int64_t fort, int64_t kid) {
    postToChat(realm, {.content = noticeOf(gSystemNoticeKingdomMsgTypeDef::atlantis_war_own_fort_cmd_post,
                                           {{"buildId", fort}, {"kid", kid}, {"kingdomName", worldMapDefine::getMapName(kid)}})});
}
void tellOfLeavingBoss(Realm& realm, int bossType) {
    postToChat(realm, {.content = noticeOf(gSystemNoticeKingdomMsgTypeDef::atlantis_war_boss_will_end, {{"bossType", bossType}})});
}

void tellOfLargeGift(Realm& realm, Uid giver, int chatChannel, bool isPaid) {
    using namespace gSystemNoticeKingdomMsgTypeDef;
    const PlayerCard card = cardOf(realm, giver);
    postToChat(realm, {.content = noticeOf(
                           isPaid ? cash_red_gift : big_red_gift,
                           {{"abbr", card.allianceAbbr}, {"name", card.nickName}, {"channel", gChatChannel2RPChatType(chatChannel)}})});
}

void tellOfAuction(Realm& realm, const ItemStack& item, int lowestBidder, std::optional<int64_t> minutesLeft) {
    using namespace gSystemNoticeKingdomMsgTypeDef;
    Value about = {{"item", item.id}, {"num", item.count}};
    if (minutesLeft) about.set("remainTime", *minutesLeft);
    postToChat(realm,
               {.content = noticeOf(minutesLeft ? auction_good_item_will_end : auction_good_item_begin, about), .forCastle = lowestBidder});
}

void tellOfMatch(Realm& realm, int64_t aid, int64_t begins, int64_t ends, bool ofPlayoffs) {
    const int64_t kind = ofPlayoffs ? gChatSysMsgType::pyramid_post_season_time : gChatSysMsgType::pyramid_register_success;
    tellAlliance(realm, aid, 0, noticeOf(kind, {{"beginTime", begins}, {"endTime", ends}}));
}

void tellOfBeast(Realm& realm, const MapObject& altar, int64_t beastType, bool isTrial) {
    const int64_t kind = isTrial ? gChatSysMsgType::alliance_beast_trial : gChatSysMsgType::alliance_beast_call;
    tellAlliance(realm, altar.aid, 0, noticeOf(kind, {{"beastType", beastType}, {"mapId", altar.mapId}}));
}
