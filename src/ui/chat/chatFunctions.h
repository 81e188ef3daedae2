#pragma once
#include "base/constants/mapDef.h"
#include "base/records/chatRecord.h"
#include "base/records/tile.h"
#include "base/settings.h"

namespace Config {
inline constexpr Setting<int64_t> chat_castleLv{"Game:chat:castleLv~integer", engine::Scope::Player};
}  // namespace Config

struct OperatedPlayer;
class chatPopupMenu;

/// What all of the chat asks: who the player is, what one may do with a row, how it looks.
namespace chatFunctions {

// --- Who the player is

Uid getSelfId();
bool getIsPlayerSelf(Uid playerId);
bool getIsShield(Uid uid);  // he blocked that player
bool getIsSelfKing();
bool getIsSelfLegendKing();
bool getIsSelfKingStar();
bool getIsSelfHegemon();
bool getIsSelfGM();

/// On one day where the player is.
bool getIsSameDay(int64_t time1, int64_t time2);

/// The least castle level of those whom he hears in public channels; 0: he hears everybody.
int64_t leastCastleHeard();
bool hearsCastleOf(const ChatRecord& record, int64_t least = leastCastleHeard());

// --- Conversations, and senders who are no players

/// A partner's or a room's key; empty for other channels.
std::string getChatMailKey(int64_t target, int chatChannel);
/// The one to which a private message belongs, or one in a room.
ChatChannelInfo getConversation(const ChatRecord& record);
std::string nameInChat(const ChatRecord& record);  // of who speaks, with his alliance's tag where others have another one
std::string getNpcName();
std::string_view getNpcHead();

// --- Red packets and drop boxes

bool getIsRPClaimedAll(const RedPacket& packet);
bool getIsRPExpired(const RedPacket& packet);
bool getIsRPExpiredByTime(int64_t sendTime);
bool getIsSelfClaimedRP(const RedPacket& packet);
bool getIsPlayerRPSender(Uid playerId, const RedPacket& packet);
bool getIsSelfRPSender(const RedPacket& packet);
/// There is nothing to open: who looks at it sees who got what.
bool isNeedShowRedPacketDetail(const RedPacket& packet);
bool isNeedShowDropBoxDetail(const RedPacket& packet);
void ShowRedPacketTip(const std::string& text);

// --- Looks

int64_t getSelfDefaultBubbleId(int theme);  // gChatTheme
int64_t getOtherDefaultBubbleId(int theme);
/// The bubble that is drawn now: by default in the theme's look. With `checkRes` the default one stands in while the picture of another
/// is on its way, and the row hears when it has come.
int64_t getShowBubbleId(const ChatRecordRef& record, bool checkRes, std::optional<int> theme = {});
int64_t getShowAvatarFrameId(const ChatRecordRef& record, bool checkRes);
int64_t getShowHeadWearId(const ChatRecordRef& record, bool checkRes);
/// The row shows a dress of its sender, which others may buy: not one of the client's own bubbles.
bool isBubbleForSale(const ChatRecord& record);
int64_t wishIn(const ChatRecord& record);  // for a fragment, by its number; 0: it asks for none
/// It says how a fight ended, and there is no mail with more.
bool isBareReport(const ChatRecord& record);

// --- What one may do with a row, and with whom

struct Menu {
    std::vector<int> operations;       // chatConst::OpId, one more than once where it names several players
    std::vector<Tile> coordinates;     // that stand in the text
    std::vector<ChatPartner> players;  // whom an escort's news names
};
std::optional<Menu> getMenuDataForData(const ChatRecord& record);
Menu getMenuDataForSelf(const ChatRecord& record);
std::optional<Menu> getMenuDataForAllianceChat(const ChatRecord& record);  // none on another alliance's board
Menu getMenuDataForEscortLog(const ChatRecord& record);
/// Null when nothing may be done with it.
engine::Ref<chatPopupMenu> ShowPlayerMenu(const ChatRecordRef& record);

// --- Complaints

struct Complaint {
    Uid complainid = 0, bycomplainid = 0;  // who complains of whom
    std::string message;                   // his words, or the id of a clip
    int64_t serverid = 0;                  // his kingdom
    std::string targetName;
    std::optional<int> reportReason, complaintype;
};
/// To the service that whoever installs the client names (GAME_COMPLAINT_ADDRESS, GAME_COMPLAINT_KEY, GAME_COMPLAINT_YUL,
/// GAME_COMPLAINT_WIB). Nobody waits for its answer.
void sendComplain(const Complaint& complaint);
/// Whichever menu he reports it from, a message is reported once.
std::string getReportKey(const ChatRecord& record);
}  // namespace chatFunctions
