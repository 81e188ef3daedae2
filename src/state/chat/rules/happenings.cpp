#include "state/chat/rules/happenings.h"

#include "state/chat/rules/posting.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"

using engine::Value;

static void tellAlliance(Realm& realm, int64_t aid, Uid from, Value content) {
    if (findAlliance(realm, aid))
        postToChat(realm, {.chatChannel = gChatChannel::ALLIANCE, .group = aid, .from = from, .content = std::move(content)});
}

void tellOfRally(Realm& realm, Uid leader, const MapObject& goal, int64_t march) {
    using namespace gMapObjTypeDef;
    Value content;
    if (goal.isCity()) {
        const PlayerCard target = cardOf(realm, goal.holder);
        content =
            noticeOf(gChatSysMsgType::player_rally, {{"abbr", target.allianceAbbr}, {"name", target.nickName}, {"mapId", goal.mapId}});
    } else if (goal.type == mapObjTypeBoss || goal.type == mapObjTypeNpc) {
        content = noticeOf(gChatSysMsgType::boss_rally, {{"lv", goal.level}, {"bossType", goal.subType}, {"mapId", goal.mapId}});
    } else {
        content = noticeOf(gChatSysMsgType::build_rally,
                           {{"mapObjType", goal.type}, {"buildType", goal.subType}, {"buildId", goal.classId}, {"mapId", goal.mapId}});
    }
    content.set("queueId", march);
    tellAlliance(realm, allianceIdOf(realm, leader), leader, std::move(content));
}

void tellOfPost(Realm& realm, int64_t aid, Uid member, int post) {
    tellAlliance(realm, aid, 0,
                 noticeOf(gChatSysMsgType::alliance_official_appoint, {{"name", cardOf(realm, member).nickName}, {"official", post}}));
}

void tellOfPlacing(Realm& realm, Uid officer, const MapObject& building) {
    tellAlliance(realm, building.aid, 0,
                 noticeOf(gChatSysMsgType::res_placement, {{"name", cardOf(realm, officer).nickName},
                                                           {"superRes", building.classId},
                                                           {"mapId", building.mapId},
                                                           {"x", building.x},
                                                           {"y", building.y}}));
}
