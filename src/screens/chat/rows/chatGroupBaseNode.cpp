/*
 * Builds a message row from its parts and lays them out for either side of the list. The factory
 * makes the content from the kind that a subclass passes in, and subclasses measure their rows
 * through measureSizeWithContent. init binds the record, fills the parts, and only then sizes the
 * row and places them, because the positions follow from the parts' sizes. Later updates read the
 * bound record again, and touches on the bubble reach the virtual click handlers.
 */
#include "screens/chat/rows/chatGroupBaseNode.h"

#include "screens/chat/rows/chatHeadNode.h"
#include "screens/chat/rows/chatMenu.h"
#include "screens/chat/rows/chatNameNode.h"
#include "screens/chat/rows/chatNodeFactory.h"
#include "screens/chat/rows/chatStatusNode.h"
#include "ui/chat/chatMenuMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatSendMgr.h"
#include "ui/sound.h"

using engine::Size;

static constexpr float nameBelowHead = 20;  // from the top of the portrait's square

chatGroupBaseNode::chatGroupBaseNode(int content)
    : headNode_(add(engine::create<chatHeadNode>(), 1)),
      nameNode_(add(engine::create<chatNameNode>(), 1)),
      statusNode_(add(engine::create<chatStatusNode>(), 1)),
      contentNode_(static_cast<chatContentNode&>(add(chatNodeFactory::createNode(content), 1))) {
    nameNode_.name = "nameNode", statusNode_.name = "statusNode", contentNode_.name = "contentNode";
    // The virtual call happens at the touch, not here, so a subclass's override is reached
    // although that subclass is not constructed yet.
    contentNode_.bubble().setClickHandle([this](engine::Touch&) { onClickHandler(); });
    contentNode_.bubble().setLongClickHandle([this](engine::Touch&) { onLongClickHandler(); });
    statusNode_.setHandle([this] {
        VeskDPlaySound();
        gChatMgrs().getMgr<chatSendMgr>().handleNodeStatusClick(data());
    });
}

void chatGroupBaseNode::setCaches(chatNodeCacheMgr* caches) {
    chatBaseNode::setCaches(caches);
    nameNode_.setCaches(caches);
}

void chatGroupBaseNode::init(const ChatRecordRef& data) {
    bind(data);
    for (chatBaseNode* part : std::initializer_list<chatBaseNode*>{&headNode_, &nameNode_, &statusNode_, &contentNode_}) part->init(data);
    // The content knows its size only after its own init, so this has to follow the loop.
    setSize(measureSizeWithContent(data, contentNode_.size()));
    alignContent();
    outline(*data);
    showIds();
}

/// Beside the row, for developers.
void chatGroupBaseNode::showIds() {
    // Removed first, so that a reused row neither stacks labels nor keeps the ids of an earlier
    // record.
    if (ids_) std::exchange(ids_, {})->remove();
    if (!isDebug(*data())) return;
    ids_ = &add(engine::create<engine::Text>(), 9);
    ids_->setStyle({.size = 13, .colour = {0, 255, 0}});
    ids_->setText(std::to_string(data()->chatId) + " · " + std::to_string(data()->playerId));
    ids_->setPosition({size().w / 2, 8});
}

Size chatGroupBaseNode::measureSizeWithContent(const ChatRecordRef& data, Size content) {
    const Size head = chatHeadNode::measureSize(data), name = chatNameNode::measureSize(data);
    // The taller column wins. With a hat that adds 30, a portrait of 162, a name of 24 and a
    // content of 100, the right column is 30 + 20 + 24 + 100 = 174, so the row is 174 high.
    return {head.w + std::max(name.w, content.w), std::max(head.h, chatHeadNode::addedHeight(*data) + nameBelowHead + name.h + content.h)};
}

/// From the outer edge of the list inwards.
void chatGroupBaseNode::alignContent() {
    const bool isRight = data()->direction == gChatDirection::right;
    const Size head = headNode_.size(), name = nameNode_.size(), content = contentNode_.size(), status = statusNode_.size();
    // Turns a distance from the outer edge into an x: in a row 500 wide, a part 132 wide at
    // distance 0 gets 0 on the left and 500 - 132 = 368 on the right.
    const auto across = [&](float fromEdge, Size part) { return isRight ? size().w - fromEdge - part.w : fromEdge; };
    // Counted down from the top, in step with measureSizeWithContent: 174 - 30 - 20 - 24 = 100,
    // which leaves exactly the content's 100 below the name.
    const float nameY = size().h - headNode_.addedH() - nameBelowHead - name.h;
    headNode_.setPosition({across(0, head), size().h - head.h});
    nameNode_.setPosition({across(head.w, name), nameY});
    contentNode_.setPosition({across(head.w, content), nameY - content.h});
    // Level with the content's middle: a status 20 high beside a content from 0 to 100 gets 100 -
    // 120 / 2 = 40.
    statusNode_.setPosition({across(head.w + content.w, status), nameY - (content.h + status.h) / 2});
}

void chatGroupBaseNode::reInit(bool ignoreUpdateScroll) { drawAnew(data(), ignoreUpdateScroll); }

void chatGroupBaseNode::updateNetStatus() { statusNode_.setNetStaus(data()->netStatus); }
void chatGroupBaseNode::updateReadStatus() { statusNode_.setReadStatus(data()->readStatus); }
void chatGroupBaseNode::onThemeUpdate() { nameNode_.onThemeUpdate(); }

/// Its list draws it anew with the others that waited.
void chatGroupBaseNode::onNotifyFileDownloaded(const std::string&, int) {
    data()->resetMetaInfo();
    data()->markDirty = true;
}

void chatGroupBaseNode::onClickHandler() {
    VeskDPlaySound();
    showMenu();
}

void chatGroupBaseNode::showMenu() {
    std::vector<int> menus = gChatMgrs().getMgr<chatMenuMgr>().getMenus(*data());
    // Without an operation no menu is created, so no empty strip appears.
    if (menus.empty()) return;
    const auto [worldPos, alignv] = contentNode_.bubble().getMenuWorldPos();
    const auto menu = engine::create<chatMenu>();
    menu->show();
    menu->init({.menus = std::move(menus), .worldPos = worldPos, .alignv = alignv, .customData = data()});
}
