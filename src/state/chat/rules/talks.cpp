#include "state/chat/rules/talks.h"

#include "base/constants/chatClientDef.h"
#include "base/constants/wholeDefineItem.h"
#include "engine/text/unicode.h"
#include "state/chat/rules/handwriting.h"
#include "state/chat/rules/packets.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/simulated.h"
#include "state/player/titles.h"
#include "state/wardrobe/dresses.h"
#include "state/wars/legendTeamCtrl.h"
#include "state/worldMap/worldMapDefine.h"

using engine::Value;

/// In the war for the Throne of Legends the player speaks for his team, if he has one.
static void speakForTeam(const Realm& realm, ChatSpeaker& speaker) {
    const LegendTeam& team = realm.read<LegendTeam>(speaker.uid);
    if (!team.id) return;
    speaker.allianceAbbr = team.abbr;
    speaker.aid = team.id;
    speaker.allianceFlag = 0;
}

ChatSpeaker speakerOf(const Realm& realm, Uid lord) {
    if (!isLord(realm, lord)) return {};
    const PlayerCard card = introductionOf(realm, lord);
    const Vip vip = vipOf(realm, lord);
    const LordTitles& titles = realm.read<LordTitles>(lord);
    const AllianceRecord* alliance = findAlliance(realm, card.aid.value_or(0));
    ChatSpeaker speaker{.uid = lord,
                        .nickName = card.nickName,
                        .avatar = card.avatar,
                        .imageId = card.iconID,
                        .kid = card.kid,
                        .allianceAbbr = card.allianceAbbr,
                        .aid = card.aid.value_or(0),
                        .allianceFlag = alliance ? alliance->flag : 0,
                        .rank = membershipOf(realm, lord).rank,
                        .vipLevel = vip.level,
                        .castleLevel = card.cityLevel,
                        .isVip = vip.isActivated,
                        .isKing = isKing(realm, lord),
                        .isLegendKing = titles.isLegendKing,
                        .isLegendForSepKing = titles.isKingStar,
                        .isHegemon = titles.isHegemon,
                        .isGM = titles.isGM,
                        .bubbleId = dressOf(realm, lord, gDressType::CHAT_TEXT_FRAME),
                        .headWearId = dressOf(realm, lord, gDressType::CHAT_AVATAR_CROWN),
                        .avatarFrameId = dressOf(realm, lord, gDressType::CHAT_AVATAR_FRAME)};
    if (lord == realm.uid() && worldMapDefine::isInLegendLord()) speakForTeam(realm, speaker);
    return speaker;
}

std::string ChatLine::text() const {
    const bool isText = contentType == gChatTypeDef::chat_content_text || contentType == gChatTypeDef::chat_content_dj_text;
    if (!isText || isNotice() || !content["chatSysMsgType"].isNothing()) return {};
    return content.text() ? *content.text() : content.value("text", "");
}

const std::vector<int64_t>& Talk::ofSet(int chatSet) const {
    if (chatSet == gChatSet::NOTICE) return notices;
    if (chatSet == gChatSet::RED_PACKET) return redPackets;
    return chatSet == gChatSet::DROP_BOX ? dropBoxes : lines;
}

/// An id stands for both, whoever asks.
constexpr int uidBits = 31;
int64_t talkBetween(Uid one, Uid other) { return std::min(one, other) << uidBits | std::max(one, other); }
Uid partnerIn(int64_t talk, Uid lord) {
    const Uid one = talk >> uidBits, other = talk & ((int64_t{1} << uidBits) - 1);
    return one == lord ? other : other == lord ? one : 0;
}

int64_t talkOfPlayer(const Realm& realm, int chatChannel) {
    if (chatChannel != gChatChannel::ALLIANCE) return talkIn(chatChannel, homeKingdom);
    const int64_t aid = allianceIdOf(realm, realm.uid());
    return aid ? talkIn(chatChannel, aid) : 0;
}

/// The shorter lists in which that line stands, too.
static std::vector<std::vector<int64_t>*> furtherSets(Talk& talk, const ChatLine& line) {
    const int64_t packet = line.content["redPacketInfo"].value("redEnvelopesType", int64_t{0});
    if (packet == gRedEnvelopesType::DROP_BOX_ACTIVITY) return {&talk.redPackets, &talk.dropBoxes};
    if (packet) return {&talk.redPackets};
    return line.isNotice() ? std::vector{&talk.notices} : std::vector<std::vector<int64_t>*>();
}

static void dropLine(Realm& realm, int64_t id) {
    if (const int64_t packet = packetIn(realm.read<ChatLine>(id))) forgetPacket(realm, packet);
    realm.drop<ChatLine>(id);
}

/// What a simulated lord says from the table.
static void writeByHand(const Realm& realm, ChatLine& line) {
    auto known = isSimulated(line.speaker.uid) ? knownWords(line.text()) : std::nullopt;
    if (!known) return;
    if (known->row->ar == known->row->en) known->language = languageOf(realm, line.speaker.uid);  // signs are of no language
    line.meant = line.text();
    line.content.set("text", engine::beginningIn(known->language, writtenBy(realm, line.speaker.uid, *known)));
}

int64_t keepLine(Realm& realm, ChatLine line) {
    writeByHand(realm, line);
    SimulatedLord::noteDeed(realm, line.speaker.uid, line.date);
    const int64_t id = realm.newId("chatLines");
    Talk& talk = realm.of<Talk>(line.talk);
    talk.lines.push_back(id);
    for (auto* set : furtherSets(talk, line)) set->push_back(id);
    realm.of<ChatLine>(id) = std::move(line);
    if (talk.lines.size() > Talk::most) {
        const int64_t oldest = talk.lines.front();
        for (auto* set : {&talk.lines, &talk.notices, &talk.redPackets, &talk.dropBoxes})
            if (!set->empty() && set->front() == oldest) set->erase(set->begin());
        dropLine(realm, oldest);
    }
    return id;
}

void forgetTalk(Realm& realm, int64_t talk) {
    for (const int64_t id : realm.read<Talk>(talk).lines) dropLine(realm, id);
    realm.drop<Talk>(talk);
}
