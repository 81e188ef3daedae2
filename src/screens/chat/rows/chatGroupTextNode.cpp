/*
 * Puts words into the common row and decides what a tap on them does: follow a link, answer a
 * wish, or open the menu. The text's handler notes in isClickOnRichText_ whether a link took the
 * touch, and onClickHandler reads and clears that note when the bubble hears the same touch.
 */
#include "screens/chat/rows/chatGroupTextNode.h"

#include "base/constants/chatLineDef.h"
#include "engine/input/touch.h"
#include "screens/chat/rows/chatNodeFactory.h"
#include "screens/chat/rows/chatTextNode.h"
#include "state/items/treasures/collectSalaryCtrl.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMenuHandlerMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/sound.h"

static const chatNodeClass textRow = chatNodeClass::of<chatGroupTextNode>({gChatNodeType::group_text, gChatNodeType::group_sys_text});

chatGroupTextNode::chatGroupTextNode() : chatGroupBaseNode(gChatNodeType::text) {
    static_cast<chatTextNode&>(contentNode()).setRichHandle([this](engine::Text& text, engine::Touch& touch) {
        const auto element = text.hit(touch.point);
        // A touch that hits no element sets this to false too.
        isClickOnRichText_ = element && onRichClickHandler(*element);
    });
}

engine::Size chatGroupTextNode::measureSize(const ChatRecordRef& data) {
    return measureSizeWithContent(data, chatTextNode::measureSize(data));
}

void chatGroupTextNode::onClickHandler() {
    // Cleared before either way out, so that the mark cannot swallow a later tap.
    const bool isTaken = std::exchange(isClickOnRichText_, false);
    // A wish is answered whether or not a link took the touch, and no menu opens for it.
    if (chatFunctions::wishIn(*data())) return giveFragment();
    if (!isTaken) chatGroupBaseNode::onClickHandler();
}

/// To somebody who asks for one.
void chatGroupTextNode::giveFragment() {
    const engine::Value& wish = data()->customData["values"];
    const Uid asker = wish.value("reqUid", Uid{0});
    // A tap on one's own wish does nothing.
    if (asker == chatFunctions::getSelfId()) return;
    VeskDGetCtrl<collectSalaryCtrl>().reqGetSendCheckData(asker, wish.value("fragmentID", ItemId{0}), chatFunctions::wishIn(*data()));
}

/// False: the bubble may take the tap.
bool chatGroupTextNode::onRichClickHandler(const engine::TextHit& element) {
    if (element.name == gChatReplaceName::iconSys) return false;
    VeskDPlaySound();
    auto& actions = gChatMgrs().getMgr<chatMenuHandlerMgr>();
    if (element.name == gChatLinkName::coordinate) actions.goToCoordinate(*data(), element.custom);
    else actions.onMenuCommonView(*data());
    return true;
}
