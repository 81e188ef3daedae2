/*
 * Builds the record by which the phone's chat knows the player, gathered afresh from the lord,
 * alliance, wardrobe and chat state on each call. playerRecord() does the collecting; worn() turns
 * a dress into the id of its look, and forbiddenTypes() lists the channels closed to him with the
 * text to show there. Nothing is kept between calls, so a later change in that state shows only in
 * the next record.
 */
#include "base/constants/chatClientDef.h"
#include "base/constants/dressDef.h"
#include "base/constants/lordDef.h"
#include "base/text/i18n.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceMsg.h"
#include "state/alliance/memberMgr.h"
#include "state/chat/chatCtrl.h"
#include "state/chat/chatSkinRead.h"
#include "state/chat/kingdomSettingAPI.h"
#include "state/player/lordInfoCtrl.h"
#include "state/wardrobe/dressCtrl.h"
#include "ui/chat/chatFunctions.h"
#include "ui/phone/chat/chatSDKManager.h"
#include "ui/playerFacts.h"

using engine::Value;

/// What a worn dress looks like in the chat. Without a look of its own it is plain, and a king's is royal.
static int64_t worn(const char* dressType, int64_t (*lookOf)(int64_t dress), int64_t plain, int64_t royal) {
    const int64_t look = lookOf(VeskDGetCtrl<dressCtrl>().getCurDressID(dressType));
    // A look of 0 and the plain look both give way to the last argument, so the caller decides
    // what that is: a king in the plain bubble gets BUBBLE_ID_KING, anyone else gets
    // BUBBLE_ID_NORMAL back.
    return look && look != plain ? look : royal;
}

/// Where he may not write, and from which castle level on he may.
static Value forbiddenTypes() {
    struct Kind {
        std::string_view type, text;
        kingdomSettingAPI::Gate gate;
    };
    const Kind kinds[] = {
        {"kingdom", "common_text_3669", kingdomSettingAPI::canChatInWorld()},
        {"alliance", "common_text_3667", kingdomSettingAPI::canChatInAlliance()},
        {"horn", "common_text_3670", kingdomSettingAPI::canUseKingdomBugle()},
    };
    std::vector<Value> forbidden;
    // Only a closed gate makes an entry, with its level filled in as lv; when all three are open
    // the list is empty.
    for (const auto& [type, text, gate] : kinds)
        if (!gate.isAllowed) forbidden.push_back({{"type", type}, {"message", i18n(text, {{"lv", gate.level}})}});
    return Value::list(std::move(forbidden));
}

Value chatSDKManager::playerRecord() {
    using namespace gBubbleId;
    using namespace gAvatarFrameId;
    using namespace gHeadWearId;
    const auto& lords = VeskDGetCtrl<lordInfoCtrl>();
    const OwnLord lord = lords.getLordInfo();
    // Without a uid there is nobody to describe: the record is then playerId 0 alone, and a reader
    // must not count on the other keys.
    if (!lord.uid) return {{"playerId", 0}};
    const bool isKing = lord.official == gShowOfficialType::KING || chatFunctions::getIsSelfKing();
    const int64_t origin = lords.getSourceKid();
    const Vip vip = lords.getVip();
    const auto alliance = VeskDGetCtrl<allianceMgr>().getAllianceInfo();
    // Outside an alliance the pointer is null, hence the 0 and the empty name. A source kingdom of
    // 0 falls back to the present one: origin 0 with partition 12 gives originalKId 12.
    return {
        {"playerId", lord.uid},
        {"allianceId", alliance ? alliance->aid : 0},
        {"allianceName", lord.abbr},
        {"allianceFullName", alliance ? alliance->name : ""},
        {"nickName", lord.nickName},
        {"isKing", isKing},
        {"isLegendKing", chatFunctions::getIsSelfLegendKing()},
        {"isLegendForSepKing", chatFunctions::getIsSelfKingStar()},
        {"isHegemon", chatFunctions::getIsSelfHegemon()},
        {"alv", VeskDGetCtrl<memberMgr>().getOwnRank()},
        {"bubbleId",
         worn(gDressType::CHAT_TEXT_FRAME, chatSkinRead::getBubbleIDByCid, BUBBLE_ID_NORMAL, isKing ? BUBBLE_ID_KING : BUBBLE_ID_NORMAL)},
        {"avatarFrameId",
         worn(gDressType::CHAT_AVATAR_FRAME, chatSkinRead::getHeadIDByCid, AVATAR_FRAME_ID_NORMAL, AVATAR_FRAME_ID_NORMAL)},
        {"headWearId",
         worn(gDressType::CHAT_AVATAR_CROWN, chatSkinRead::getHeadWearIDByCid, HEAD_ID_NORMAL, isKing ? HEAD_ID_KING : HEAD_ID_NORMAL)},
        {"isVip", vip.isActivated},
        {"vipLv", vip.level},
        {"imageId", lord.imageId},
        {"avatarUrl", lords.getAvatar()},
        {"isAllianceForbidden", VeskDGetCtrl<allianceMsg>().isLordInShieldList(lord.uid)},
        {"isForbidden", !VeskDGetCtrl<chatCtrl>().canChat()},
        {"kid", lord.partition},
        {"kname", VeskDGetKingdomName(lord.partition)},
        {"originalKId", origin ? origin : lord.partition},
        {"forbiddenTypes", forbiddenTypes().json()},
    };
}
