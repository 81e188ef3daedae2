/*
 * Shows a red packet or drop box in a bubble, with an icon at one side and wrapped words beside
 * it. measureSize lays out the words and the tip and stores them in the record's measures;
 * showContent only places what was measured, so it needs a measured record. The packet's status
 * chooses both the default tip and whether the row is faded.
 */
#include "screens/chat/rows/chatRedPacketNode.h"

#include "base/constants/wholeDefineItem.h"
#include "base/text/i18n.h"
#include "screens/chat/rows/chatNodeFactory.h"
#include "screens/chat/rows/chatTextNode.h"
#include "state/chat/chatSkinRead.h"

static const chatNodeClass packet = chatNodeClass::of<chatRedPacketNode>({gChatNodeType::redpacket, gChatNodeType::goldredpacket});

static constexpr engine::Size iconSize{41, 62};
static constexpr float besideIcon = 10, aboveIcon = 5;
static constexpr float iconRoom = iconSize.w + 2 * besideIcon;

chatRedPacketNode::chatRedPacketNode() : icon_(add(engine::create<engine::Sprite>(), 1)), text_(add(engine::create<engine::Text>(), 1)) {}

static int statusOf(const ChatRecord& data) { return data.redPacketInfo ? data.redPacketInfo->getStatus : gUserRedEnvelopesStatus::NONE; }

/// A row says what a tap on it does; by itself it says what the record does.
static std::string packetTip(const ChatRecord& data) {
    const bool hasOwn = data.nodeType != gChatNodeType::group_red_packet && data.preview && data.preview->bottomTextTip;
    if (hasOwn) return *data.preview->bottomTextTip;
    // A record without redPacketInfo has the status NONE and so gets the last text, like other
    // statuses not named here.
    return i18n(statusOf(data) == gUserRedEnvelopesStatus::ALREADY_GET  ? "common_text_1892"
                : statusOf(data) == gUserRedEnvelopesStatus::CANNOT_GET ? "chat_packet_gone"
                                                                        : "common_text_1776");
}

engine::Size chatRedPacketNode::measureSize(const ChatRecordRef& data) {
    if (isMeasured(*data)) return data->measures->bubble.size;
    const auto& skin = chatBubbleNode::chooseSkin(data);
    auto measures = std::make_shared<ChatMeasures>();
    const engine::TextStyle style{.size = skin.fontsize, .colour = skin.fontcolor_rgb, .align = alignOf(*data), .byPlayer = true};
    // The words give up the icon's room: 41 + 2 * 10 = 61, so they wrap at 300 - 61 = 239.
    measures->text = engine::layoutText(data->text, style, {chatTextNode::maxWidth - iconRoom, 0}, engine::Fit::Wrap);
    measureBottom(*data, skin, packetTip(*data), *measures);
    const engine::Size words = measures->text->size();
    // The content is at least 62 + 2 * 5 = 72 high, so a single line of words still leaves space
    // above and below the icon.
    measureBubble(data, {words.w + iconRoom, std::max(words.h, iconSize.h + 2 * aboveIcon)}, *measures);
    data->measures = std::move(measures);
    return data->measures->bubble.size;
}

static const char* iconOf(const ChatRecord& data) {
    // The bubble is asked first, so a super packet keeps its own icon even when its type is a drop
    // box.
    if (data.bubbleId == gBubbleId::BUBBLE_ID_SUPER_PACKET) return "icon_recharge_wallet_02.png";
    const bool isBox = data.redPacketInfo && data.redPacketInfo->redEnvelopesType == gRedEnvelopesType::DROP_BOX_ACTIVITY;
    return isBox ? "icon_tjbx_bx06.png" : "icon_redpacket_bag_02.png";
}

void chatRedPacketNode::showContent(const ChatRecord& data) {
    const ChatBubblePlan& bubble = data.measures->bubble;
    const bool fromRight = data.preview && data.preview->isRA.value_or(false);
    icon_.setFrame(iconOf(data));
    icon_.setFlip(!fromRight, false);
    text_.show(data.measures->text);
    const float left = bubble.contentPos.x, right = left + bubble.contentSize.w, middle = bubble.contentPos.y + bubble.contentSize.h / 2;
    // Both parts are placed by their centres, hence the half widths. With the content starting at
    // 0 and 161 wide, the icon's centre is at 30.5 and words 100 wide are centred at 111, filling
    // 61 to 161. From the right, the icon goes to 130.5 and the words to 50.
    const float iconInset = besideIcon + iconSize.w / 2, half = text_.size().w / 2;
    icon_.setPosition({fromRight ? right - iconInset : left + iconInset, middle});
    text_.setPosition({fromRight ? left + half : right - half, middle});
    fade(statusOf(data) == gUserRedEnvelopesStatus::ALREADY_GET || statusOf(data) == gUserRedEnvelopesStatus::CANNOT_GET);
}

void chatRedPacketNode::fade(bool isOver) {
    constexpr engine::Colour faded{180, 180, 180};
    // Both branches set colour and opacity, because the node may have shown a finished packet
    // before and would otherwise stay faded.
    setColour(isOver ? faded : engine::Colour{});
    setOpacity(isOver ? 180 : 255);
}
