#include "state/chat/rules/shares.h"

#include "base/constants/chatLineDef.h"
#include "base/constants/mailDef.h"
#include "base/constants/mapDef.h"
#include "state/chat/chatDesRead.h"
#include "state/chat/rules/posting.h"
#include "state/heroes/heroltCtrl.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"

using namespace gChatChannel;

/// The voice service makes up what it never heard, and takes the length from the name.
ChatWords clipOf(Realm& realm) {
    const std::string name = "lord" + std::string(size_t(realm.roll(1, 4)), '0') + std::to_string(realm.roll(100'000, 999'999));
    return {.kind = gChatTypeDef::chat_content_audio, .audioLen = 2 + int(name.size() % 4), .audioId = name};
}

ChatWords emoticonOf(Realm& realm) {
    const chatDesRead::EmoticonPackage& pack = realm.dice().pick(chatDesRead::getEmotionList());
    const auto emoticons = chatDesRead::getEmotionData(pack.packageid);
    return {.kind = gChatTypeDef::chat_content_expression,
            .text = std::to_string(realm.dice().pick(emoticons).id),
            .packetId = pack.packagename};
}

/// How he fared against a neighbour, or whom he has scouted.
static engine::Value reportOf(Realm& realm, Uid lord) {
    constexpr int near = 60;
    std::vector<Uid> neighbours = lordsNear(realm, lord, near);
    std::erase_if(neighbours, [&](Uid other) { return !isSimulated(other) || areAllies(realm, lord, other); });
    if (neighbours.empty()) return {};
    const PlayerCard other = cardOf(realm, realm.dice().pick(neighbours));
    engine::Value about = {{"uinfo", engine::Value{{"nickName", other.nickName}}}};
    if (other.aid) about.set("allianceInfo", {{"abbr", other.allianceAbbr}});
    if (realm.roll(0, 2) == 0)
        return {{"mailType", gMailType::SCOUT_REPORT}, {"source", gMailSource::SCOUT_CITY_SUCCESS}, {"brief", about}};
    const int64_t isLost = realm.roll(0, 3) == 0;
    return {{"mailType", gMailType::BATTLE_REPORT},
            {"source", isLost ? gMailSource::ATTACT_CITY_LOSE : gMailSource::ATTACT_CITY_VICTORY},
            {"brief", engine::Value{{"isSelfInAttack", true}, {"result", isLost}, {"playerInfo2", about}}}};
}

void shareSomething(Realm& realm, Uid lord, int chatChannel) {
    ChatPost post{.chatChannel = chatChannel, .group = chatChannel == ALLIANCE ? allianceIdOf(realm, lord) : 0, .from = lord};
    const int64_t what = realm.roll(0, 2);
    if (what == 0) {
        post.content = noticeOf(gChatSysMsgType::hero_share, {{"heroID", realm.dice().pick(heroltCtrl::heroes()).id}});
    } else if (what == 1) {
        const Tile home = tileOf(realm, lord);
        post.contentType = gChatTypeDef::chat_content_postion;
        post.content = noticeOf(gChatSysMsgType::pos_share, {{"mapType", gMapObjTypeDef::mapObjTypePlayer},
                                                             {"mapId", homeKingdom},
                                                             {"x", home.x},
                                                             {"y", home.y},
                                                             {"name", cardOf(realm, lord).nickName}});
    } else {
        post.contentType = gChatTypeDef::chat_content_fightReport;
        post.content = reportOf(realm, lord);
        if (post.content.isNothing()) return;
    }
    postToChat(realm, post);
}
