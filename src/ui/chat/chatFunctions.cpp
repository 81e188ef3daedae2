/*
 * Answers the questions the chat asks about a row: who sent it, what it looks like, which
 * operations a menu may offer and how it is reported. Most functions read a ChatRecord and the
 * player's state and keep nothing themselves. A tap on a row runs through ShowPlayerMenu, which
 * picks one of the getMenuDataFor... builders and hands its Menu to the operate panel. The look
 * functions may also register the row with chatResMgr as a listener for a picture that isn't there
 * yet. sendComplain is the one function here that talks to an outside service.
 */
#include "ui/chat/chatFunctions.h"

#include "base/calendar.h"
#include "base/constants/allianceDef.h"
#include "base/constants/chatConst.h"
#include "base/constants/chatLineDef.h"
#include "base/constants/escortDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/installation.h"
#include "base/constants/mailDef.h"
#include "base/constants/worldMapDef.h"
#include "base/http.h"
#include "base/settings.h"
#include "base/text/coordinates.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/dev/log.h"
#include "engine/store/files.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceMsg.h"
#include "state/alliance/permissionCtrl.h"
#include "state/chat/chatCtrl.h"
#include "state/chat/chatSkinRead.h"
#include "state/player/gametop.h"
#include "state/player/titles.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatResMgr.h"
#include "ui/chat/chatThemeMgr.h"
#include "ui/dialogs/chatPopupMenu.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/openers.h"
#include "ui/phone/language.h"
#include "ui/phone/userSDKManager.h"
#include "ui/playerFacts.h"

using engine::Value;
using namespace chatConst::OpId;

// --- Who the player is

Uid chatFunctions::getSelfId() { return gametop::getPlayerID(); }
// An id of 0 belongs to nobody, so it doesn't match even while getSelfId() itself gives 0.
bool chatFunctions::getIsPlayerSelf(Uid playerId) { return playerId && playerId == getSelfId(); }
bool chatFunctions::getIsShield(Uid uid) { return VeskDGetCtrl<chatCtrl>().isShielded(uid); }
// Either source is enough: the general king check, or being king of the realm that is seen now.
bool chatFunctions::getIsSelfKing() { return VeskDIsSelfKing() || isKing(Realm::seen(), getSelfId()); }

// Titles are read from the realm that is seen now and fetched anew on each call, so the four
// checks below follow a change of realm.
static const LordTitles& ownTitles() { return Realm::seen().player<LordTitles>(); }
bool chatFunctions::getIsSelfLegendKing() { return ownTitles().isLegendKing; }
bool chatFunctions::getIsSelfKingStar() { return ownTitles().isKingStar; }
bool chatFunctions::getIsSelfHegemon() { return ownTitles().isHegemon; }
bool chatFunctions::getIsSelfGM() { return ownTitles().isGM; }

// The year has to be compared too, since yday repeats: 5 January of two different years has the
// same yday. Times go through the local calendar, so two moments a minute apart around midnight
// fall on different days.
bool chatFunctions::getIsSameDay(int64_t time1, int64_t time2) {
    const LocalDate one = VeskDTimeToDate(time1), other = VeskDTimeToDate(time2);
    return one.year == other.year && one.yday == other.yday;
}

// A player who has set no limit gets 0.
int64_t chatFunctions::leastCastleHeard() { return VeskDConfigGet(Config::chat_castleLv).value_or(0); }
// His own messages pass whatever the limit. A message without a castleLv takes the limit itself as
// its level and so passes as well. With a limit of 10, level 8 is dropped, level 10 is heard, and
// a missing level counts as 10 >= 10.
bool chatFunctions::hearsCastleOf(const ChatRecord& record, int64_t least) {
    return record.isSelf || record.serverMsg.value("castleLv", least) >= least;
}

// --- Conversations, and senders who are no players

std::string chatFunctions::getChatMailKey(int64_t target, int chatChannel) {
    // A mail partner's key is the chat mail type, "@" and the target; room 7 gives "room@7". The
    // prefix keeps a room and a partner with the same number apart.
    if (chatChannel == gChatChannel::MAIL) return std::to_string(gMailType::CHAT) + "@" + std::to_string(target);
    return chatChannel == gChatChannel::CHATROOM ? "room@" + std::to_string(target) : "";
}
// Builds the channel info from the message alone, so it also works for a conversation that no list
// holds yet. A room takes its title from crName, a private one from the partner's tag and name;
// missing fields become empty text.
ChatChannelInfo chatFunctions::getConversation(const ChatRecord& record) {
    const bool isRoom = record.chatChannel == gChatChannel::CHATROOM;
    // The partner comes from data.playerInfo and not from the record's own sender, so the title
    // doesn't depend on who wrote this message.
    const Value& partner = record.serverMsg["data"]["playerInfo"];
    ChatChannelInfo talk{{record.chatChannel, gChatSet::TOTAL, record.key}};
    talk.target = record.target;
    talk.tab = record.chatChannel;
    talk.titleName = isRoom ? record.serverMsg["chatroom"].value("crName", "")
                            : formatPlayerName(partner.value("allianceAbbr", ""), partner.value("nickName", ""));
    return talk;
}
// Inside the alliance channel the tag is left out, because everybody there would carry the same
// one.
std::string chatFunctions::nameInChat(const ChatRecord& record) {
    return VeskCheckUtf8String(formatPlayerName(record.chatType == gChatTypeUI::alliance ? "" : record.alliance, record.nickName));
}
std::string chatFunctions::getNpcName() { return i18n("mail_text_26"); }
std::string_view chatFunctions::getNpcHead() { return "icon_mail_guidenpc.png"; }

// --- Red packets and drop boxes

bool chatFunctions::getIsRPClaimedAll(const RedPacket& packet) { return packet.left == 0; }
// Either sign is enough: the packet's own flag, or its age. The age test also covers packets whose
// flag hasn't been set yet.
bool chatFunctions::getIsRPExpired(const RedPacket& packet) { return packet.isExpired || getIsRPExpiredByTime(packet.begintime); }
// The limit itself already counts as expired: at exactly gChatExpired::redPacket after sending,
// this is true. The time must be in the same unit as systemTime().
bool chatFunctions::getIsRPExpiredByTime(int64_t sendTime) { return serviceFunctions::systemTime() - sendTime >= gChatExpired::redPacket; }
// Looks for his own id among the claims in the packet's log, so the answer is only as fresh as
// that log.
bool chatFunctions::getIsSelfClaimedRP(const RedPacket& packet) {
    return std::ranges::count(packet.log, getSelfId(), &RedPacket::Claim::uid) > 0;
}
bool chatFunctions::getIsPlayerRPSender(Uid playerId, const RedPacket& packet) { return playerId == packet.sender.uid; }
bool chatFunctions::getIsSelfRPSender(const RedPacket& packet) { return getIsPlayerRPSender(getSelfId(), packet); }
// Having sent it makes no difference for a drop box. That is the one respect in which it differs
// from a red packet below.
bool chatFunctions::isNeedShowDropBoxDetail(const RedPacket& packet) {
    return getIsRPClaimedAll(packet) || getIsRPExpired(packet) || getIsSelfClaimedRP(packet);
}
// The sender sees the details of his own packet at once, even while others can still claim from
// it.
bool chatFunctions::isNeedShowRedPacketDetail(const RedPacket& packet) {
    return getIsSelfRPSender(packet) || isNeedShowDropBoxDetail(packet);
}
void chatFunctions::ShowRedPacketTip(const std::string& text) { VeskDShowMsgTip(text); }

// --- Looks

int64_t chatFunctions::getSelfDefaultBubbleId(int theme) {
    return theme == gChatTheme::dark ? gBubbleId::BUBBLE_ID_SELF_NIGHT : gBubbleId::BUBBLE_ID_SELF;
}
int64_t chatFunctions::getOtherDefaultBubbleId(int theme) {
    return theme == gChatTheme::dark ? gBubbleId::BUBBLE_ID_OTHER_NIGHT : gBubbleId::BUBBLE_ID_OTHER;
}

// Chooses in steps, and their order matters: default bubbles first, then system ones, then ids
// that need no check, and only then those whose look and picture must be at hand. With checkRes
// false the last group is returned by id without a look at resources.
int64_t chatFunctions::getShowBubbleId(const ChatRecordRef& record, bool checkRes, std::optional<int> givenTheme) {
    // A caller may draw for a theme other than the current one by giving it.
    const int theme = givenTheme.value_or(gChatMgrs().getMgr<chatThemeMgr>().getCurChatTheme());
    const int id = int(record->bubbleId);
    // Worked out early because it is the answer in three cases: a normal id, an id without a
    // config, and a picture that hasn't arrived.
    const int64_t plain = getIsPlayerSelf(record->playerId) ? getSelfDefaultBubbleId(theme) : getOtherDefaultBubbleId(theme);
    if (gBubbleIsNoraml(id)) return plain;
    if (gBubbleIsSystem(id)) return theme == gChatTheme::normal ? gBubbleId::BUBBLE_ID_SYSTEM : gBubbleId::BUBBLE_ID_SYSTEM_NIGHT;
    if (gBubbleIdNoCheck(id) || !checkRes) return id;
    const chatSkinRead::BubbleCfg* look = chatSkinRead::getBubbleCfg(id);
    // An id that the config doesn't know can't be drawn, so it falls back without waiting for
    // anything.
    if (!look) return plain;
    if (look->isLocal()) return id;
    // Rows on the left use leftbg where the look has one. If it is empty they share rightbg with
    // the rows on the right, so the file that is checked is the file that will be drawn.
    const std::string& picture = record->direction == gChatDirection::left && !look->leftbg.empty() ? look->leftbg : look->rightbg;
    auto& resources = gChatMgrs().getMgr<chatResMgr>();
    if (resources.hasRes(picture)) return id;
    // The listener gets the record itself, so that this row can be told once the file is there.
    // Until then each call comes back here and answers with the plain bubble.
    resources.addFileListener(record, picture, gChatFileType::bubble);
    return plain;
}

template <class Skin>
static void awaitPicture(const ChatRecordRef& record, const Skin* look, int fileType) {
    // Nothing is awaited for an id without a config, nor for a look whose picture comes with the
    // client.
    if (!look || look->isLocal()) return;
    auto& resources = gChatMgrs().getMgr<chatResMgr>();
    if (!resources.hasRes(look->img)) resources.addFileListener(record, look->img, fileType);
}
int64_t chatFunctions::getShowAvatarFrameId(const ChatRecordRef& record, bool checkRes) {
    if (checkRes) awaitPicture(record, chatSkinRead::getAvatarFrameCfg(record->avatarFrameId), gChatFileType::avatarframe);
    return record->avatarFrameId;
}
int64_t chatFunctions::getShowHeadWearId(const ChatRecordRef& record, bool checkRes) {
    if (checkRes) awaitPicture(record, chatSkinRead::getHeadWearCfg(record->headWearId), gChatFileType::headwear);
    return record->headWearId;
}
// A sysBubbleId above 0 isn't enough. The bubble id must also fall outside the three groups that
// getShowBubbleId answers without looking up a config.
bool chatFunctions::isBubbleForSale(const ChatRecord& record) {
    const int id = int(record.bubbleId);
    return record.customProperty.sysBubbleId > 0 && !gBubbleIsNoraml(id) && !gBubbleIsSystem(id) && !gBubbleIdNoCheck(id);
}
int64_t chatFunctions::wishIn(const ChatRecord& record) {
    // The data type is tested first, because indexID means a wish only in this kind of message.
    const bool isWish = record.dataType == gChatDataType::dataType_collect_torch_require;
    return isWish ? record.customData["values"].value("indexID", int64_t{0}) : 0;
}
bool chatFunctions::isBareReport(const ChatRecord& record) {
    // Without a mid there is no mail to open, which is why getMenuDataForData leaves out
    // OpViewBattleReport for such a row.
    return record.dataType == gChatDataType::dataType_fightReport && record.customData["mid"].isNothing();
}

// --- What one may do with a row, and with whom

static std::vector<Tile> coordinatesIn(const ChatRecord& record) {
    std::vector<Tile> tiles;
    // The map's largest coordinate bounds both x and y, so that number pairs beyond the map don't
    // become places.
    for (const TextCoordinate& place : VeskDGetCoordinateFromText(record.content, gMapMaxCoordinate, gMapMaxCoordinate))
        tiles.push_back({place.x, place.y});
    return tiles;
}
/// One button, for the first place, however many there are.
static void offerPlace(chatFunctions::Menu& menu, const ChatRecord& record) {
    // The list is filled before the button is decided on, and all places stay in it, although the
    // button appears once at most.
    menu.coordinates = coordinatesIn(record);
    if (!menu.coordinates.empty()) menu.operations.push_back(OpCoordinate);
}
static bool holdsNoWords(const ChatRecord& record) {
    // A clip and an emotion have no text worth copying.
    return record.dataType == gChatDataType::dataType_audio || record.dataType == gChatDataType::dataType_emotion;
}

chatFunctions::Menu chatFunctions::getMenuDataForSelf(const ChatRecord& record) {
    Menu menu;
    if (!holdsNoWords(record)) menu.operations.push_back(OpCopy);
    offerPlace(menu, record);
    return menu;
}

// Escort news and the alliance board have menus of their own and leave here first. Only the board
// can give no menu at all; every other row gets at least one.
std::optional<chatFunctions::Menu> chatFunctions::getMenuDataForData(const ChatRecord& record) {
    if (record.chatType == gChatTypeUI::escortKingdom || record.chatType == gChatTypeUI::escortAlliance)
        return getMenuDataForEscortLog(record);
    if (record.chatType == gChatTypeUI::allianceMsg) return getMenuDataForAllianceChat(record);
    Menu menu{.operations = {OpViewInfo}};
    // Without a sender's id there is nobody to write to, block or report, so only the view of the
    // info remains.
    if (!record.playerId) return menu;
    // Appends in the order of the calls, so moving a call below moves the entry in the list.
    const auto offer = [&](bool isOffered, int operation) {
        if (isOffered) menu.operations.push_back(operation);
    };
    const bool hasAlliance = VeskDGetCtrl<allianceMgr>().hasJoinAlliance(),
               isPlayersText =
                   record.dataType == gChatDataType::dataType_text && record.textType == gChatTextType::text_plain && !record.isSysMsg;
    offer(VeskDGetCastleLv() >= CASTLE_LV10_LIMITED, OpSendFlower);
    offer(!holdsNoWords(record), OpCopy);
    // One button with two faces: while the translation is shown it leads back to the original,
    // otherwise to the translation. System messages and special text types get neither.
    offer(isPlayersText, record.isShowTranslate ? OpOriginText : OpTranslate);
    offer(record.dataType == gChatDataType::dataType_fightReport && !isBareReport(record), OpViewBattleReport);
    offer(record.chatType != gChatTypeUI::mail, OpSendEmail);
    offer(true, OpShield);
    offer(true, OpReport);
    offer(!record.avatarUrl.empty(), OpReportHeadImg);
    // This and the next offer exclude each other. Inviting needs a sender without an alliance and
    // a player who has one and may recruit; joining needs just the opposite.
    offer(!record.allianceId && hasAlliance && VeskDGetCtrl<permissionCtrl>().hasPlayerPermission(gAPermission::RECRUIT), OpInvite);
    offer(record.allianceId && !hasAlliance, OpJoin);
    offerPlace(menu, record);
    const auto& board = VeskDGetCtrl<allianceMsg>();
    // Only for alliance chat, and only for a lord who may be shielded and isn't yet. Lifting it
    // again is offered on the alliance board's menu.
    offer(record.chatType == gChatTypeUI::alliance && board.mayShieldLord(record.playerId) && !board.isLordInShieldList(record.playerId),
          OpForbidLord);
    offer(isBubbleForSale(record), OpBuy);
    return menu;
}

std::optional<chatFunctions::Menu> chatFunctions::getMenuDataForAllianceChat(const ChatRecord& record) {
    const int64_t own = VeskDGetCtrl<allianceMgr>().getOwnAid();
    // A player without an alliance has 0 here. Testing that first keeps 0 from matching a record
    // whose targetAllianceId is 0 as well.
    if (!own || own != record.targetAllianceId) return {};
    const auto& board = VeskDGetCtrl<allianceMsg>();
    Menu menu{.operations = {OpTranslate, OpViewInfo, OpCopy, OpSendEmail}};
    if (VeskDGetCastleLv() >= CASTLE_LV10_LIMITED) menu.operations.push_back(OpSendFlower);
    if (VeskDGetCtrl<permissionCtrl>().hasPlayerPermission(gAPermission::MESSAGE_SHIELD)) {
        // Someone from another alliance: he has one, but the record doesn't mark him as a member.
        const bool isStranger = record.allianceId && !record.member;
        if (isStranger)
            menu.operations.push_back(board.isAllianceInShieldList(record.allianceId) ? OpUnShieldThisAlliance : OpShieldThisAlliance);
        // Unshielding comes first and doesn't ask mayShieldLord, so that an existing entry can be
        // removed even if the lord could no longer be added.
        if (board.isLordInShieldList(record.playerId)) menu.operations.push_back(OpUnShieldThisLord);
        else if (board.mayShieldLord(record.playerId)) menu.operations.push_back(OpShieldThisLord);
        if (isStranger) menu.operations.push_back(OpViewAlliance);
        if (!record.allianceId) menu.operations.push_back(OpInvite);
    }
    offerPlace(menu, record);
    menu.operations.push_back(OpReport);
    return menu;
}

// Each offer adds one operation and one player, so the two lists have equal length and entry n of
// one belongs to entry n of the other. Keep them in step.
chatFunctions::Menu chatFunctions::getMenuDataForEscortLog(const ChatRecord& record) {
    Menu menu;
    const Value& news = record.serverMsg["data"];
    const auto offer = [&](const Value& player) {
        menu.operations.push_back(OpViewPlayer);
        menu.players.push_back({player.value("uid", Uid{0}), player.value("alliance", ""), player.value("nickName", "")});
    };
    const int kind = news.value("intelType", 0);
    const auto& robbed = news["targetPlayers"].items();
    // News of a kind outside this range names nobody, and the menu stays empty. The comparison
    // relies on the order of the values in gEscortIntelType.
    if (kind < gEscortIntelType::ESCORT_WITH_MAX_LEVEL_CART || kind > gEscortIntelType::ESCORT_ROB) return menu;
    // For a robbery the first of those robbed comes before the one who acted. With targetPlayers A
    // and B and opPlayer C, the menu names A and C.
    if (kind == gEscortIntelType::ESCORT_ROB && !robbed.empty()) offer(robbed.front());
    offer(news["opPlayer"]);
    return menu;
}

engine::Ref<chatPopupMenu> chatFunctions::ShowPlayerMenu(const ChatRecordRef& record) {
    const ChatRecord& it = *record;
    const bool isOwn = getIsPlayerSelf(it.playerId);
    // His own rows skip the other builders entirely, whichever channel they stand in.
    const auto menu = isOwn ? std::optional(getMenuDataForSelf(it)) : getMenuDataForData(it);
    if (!menu) return nullptr;
    // A menu that names players opens under a general title, since it isn't about the sender of
    // the row.
    if (!menu->players.empty()) return VeskDShowPlayerOperatePanel(i18n("common_text_705"), menu->operations, {.players = menu->players});
    // The panel gets what its operations may need, and the record itself as data. A kid of 0 is
    // passed as no kingdom at all, so it can't be taken for a real one.
    return VeskDShowPlayerOperatePanel(formatPlayerName(it.alliance, it.nickName), menu->operations,
                                       {.playerId = it.playerId,
                                        .kid = it.kid ? std::optional(it.kid) : std::nullopt,
                                        .nickName = it.nickName,
                                        .allianceAbbr = it.alliance,
                                        .avatarUrl = it.avatarUrl,
                                        .allianceId = it.allianceId,
                                        .content = it.content,
                                        .chatId = getReportKey(it),
                                        .coordinates = menu->coordinates,
                                        .mid = it.customData.value("mid", int64_t{0}),
                                        .sysBubbleId = it.customProperty.sysBubbleId,
                                        .data = record});
}

// --- Complaints

std::string chatFunctions::getReportKey(const ChatRecord& record) {
    // The separator keeps keys distinct: type 1 with id 23 gives "1_23", type 12 with id 3 gives
    // "12_3". The type is needed because ids are only combined with it here, not compared alone.
    return std::to_string(record.chatType) + "_" + std::to_string(record.chatId);
}

void chatFunctions::sendComplain(const Complaint& complaint) {
    const std::string address(installationSetting("GAME_COMPLAINT_ADDRESS"));
    // Comes before the test of the address, so the report is noted in the chat even where no
    // complaint service is set up.
    VeskDGetCtrl<chatCtrl>().chatReportUser(complaint.bycomplainid);
    if (address.empty()) return;
    // Taken once and used twice: createtime and the sign must hold the same text, or the service
    // couldn't recompute the sign.
    const std::string now = std::to_string(int64_t(VeskDGetSocketTime()));
    const bool isYul = userSDKManager::isAR();
    HttpOptions::Form form = {
        {"game", VeskDGetPackageName()},
        {"complainid", std::to_string(complaint.complainid)},
        {"bycomplainid", std::to_string(complaint.bycomplainid)},
        {"message", complaint.message},
        {"serverid", std::to_string(complaint.serverid)},
        {"usercenterid", userSDKManager::userid()},
        {"createtime", now},
        {"other", Value{{"name", complaint.targetName}}.json()},
        {"appid", std::string(isYul ? installationSetting("GAME_COMPLAINT_YUL", "100000001")
                                    : installationSetting("GAME_COMPLAINT_WIB", "100000002"))},
    };
    // Both kinds of reason are optional, and a missing one is left out of the form instead of
    // being sent as 0.
    if (complaint.reportReason) form.push_back({"type", std::to_string(*complaint.reportReason)});
    if (complaint.complaintype) form.push_back({"complaintype", std::to_string(*complaint.complaintype)});
    // The md5 of the time directly followed by the key. The order of the two parts belongs to the
    // agreement with the service.
    form.push_back({"sign", engine::md5(now + std::string(installationSetting("GAME_COMPLAINT_KEY")))});
    // The answer is only logged; success or failure doesn't reach the player from here.
    VeskDHttpRequestText([](const std::string& answer) { engine::log(engine::LogLevel::Info, "complaint", answer); }, address,
                         {.method = "POST", .postData = form});
}
