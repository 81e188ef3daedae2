#include "screens/chat/chatScrollView.h"

#include <ranges>

#include "base/constants/chatConst.h"
#include "base/constants/chatLineDef.h"
#include "base/constants/mailDef.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "screens/chat/commonChatBg.h"
#include "state/chat/chatroomCtrl.h"
#include "state/chat/keywordsOfFastivalltCtrl.h"
#include "state/chat/mailCtrl.h"
#include "ui/chat/chatCoverMgr.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatSendMgr.h"
#include "ui/chat/chatTranslateMgr.h"
#include "ui/chat/chatUnReadMgr.h"
#include "ui/panels/commonLoading.h"
#include "ui/panels/loading.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(chatScrollView)

namespace {
constexpr float heightNotice = 40, heightEnableNotice = 55;  // of the line above the rows; a pull that loads more
constexpr float belowNotice = 10;
constexpr float scrollSeconds = 0.3f;
const LoadingOptions chatLoading{.mark = gShowLoadingMark::chat};

template <class Manager>
Manager& manager() {
    return gChatMgrs().getMgr<Manager>();
}

/// What stands in a cell, which is as wide as the list.
chatBaseNode& rowIn(const engine::Node& cell) { return static_cast<chatBaseNode&>(*cell.children().front()); }

/// Channels whose talk the player may filter by the senders' castles, and which count as read once he leaves them.
bool isPublic(int channel) {
    return channel == gChatChannel::KINGDOM || channel == gChatChannel::ALLIANCE || channel == gChatChannel::TEAM;
}
/// A bubble whose translation comes under the reader's eyes jumps: so many are asked for before he sees them.
constexpr size_t translatedAhead = 12;
}  // namespace

chatScrollView::chatScrollView(engine::Body body, const Manner& manner)
    : baseView(furnished(std::move(body), "chatScrollView")), manner_(manner) {
    scrollView.setFlow(engine::VirtualList::Flow::Up);
    scrollView.setPadding(0, aboveRows());
    scrollView.setReach(0, 0);
    scrollView.content().add(notice_.detach(), 1);
    notice_.setVisible(false);
    setNewNumber(0);
    scrollView.onMoved([this] { moved(); });
    scrollView.onEnded([this] { traverseNodesOnce(); });
    scrollView.onArmed([this](bool armed) {
        if (hasMore_) notice_.setText(i18n(armed ? "common_text_084" : "common_text_074"));
    });
    if (manner_.hasHistory) scrollView.onMore([this] { requestMore(); }, heightEnableNotice);
    newButton_.onClick([this] { scrollToNewest(manner_.jumpSeconds); });
    VeskdCreateTimer(id(), [this](float) {
        if (std::exchange(isScrollCellDirty_, false)) VeskDSendMessage(MESSAGE_UPDATE_UNREAD_WHEN_SCROLL{channel_.chatChannel});
        if (isUnseen_) markRead();
    });
}

void chatScrollView::onMessageListener() {
    readOnChatBg(*this, onGround_, veil_);
    VeskDAddMessage<MESSAGE_CHAT_ADD_MESSAGE>(this, [this](auto& news) {
        if (hears(news)) messagesCame(news);
    });
    VeskDAddMessage<MESSAGE_MAIL_UI_GET_COVER_BACK>(this, [this](auto&) {
        if (isShown_) markRead();  // what a lord wrote while he was blocked counts as new only after it has come
    });
    VeskDAddMessage<MESSAGE_CHAT_HISTORY_END>(this, [this](auto& end) {
        if (isOurs(end)) historyEnded();
    });
    VeskDAddMessage<MESSAGE_CHAT_UPDATE_SCROLLVIEW>(this, [this](auto& change) {
        if (hears(change)) rowsChanged(change);
    });
    VeskDAddMessage<MESSAGE_CHAT_SCROLL_JUMPTO_TOP>(this, [this](auto& wish) {
        if (!isOurs(wish)) return;
        scrollView.scrollTo(engine::ScrollView::Edge::Top);
        VeskDSendMessage(MESSAGE_CHAT_CLOSE_MENU{channel_.chatChannel});
    });
    VeskDAddMessage<MESSAGE_CHAT_SCROLL_JUMPTO_BOTTOM>(this, [this](auto& wish) {
        if (wish.chatChannel == channel_.chatChannel) scrollToNewest(0);
    });
    VeskDAddMessage<MESSAGE_CHAT_SET_SHIELD_MESSAGE>(this, [this](auto&) {
        if (!isShown_) return;
        updateScrollView();
        scrollToNewest(0);
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_DEL_ALLIANCE_MSG_REFRESH>(this, [this](auto& change) {
        if (!isOurs(change)) return;
        updateScrollView();
        scrollToNewest(0);
    });
}

void chatScrollView::onEnterOther() {
    scrollView.setSource(source());
    if (isScrollUpdatedFirst_) updateScrollView();
    else if (isShown_) buildSoon();
}

void chatScrollView::onExitOther() {
    scrollView.setSource({});  // its rows let go of the records
    tableSpare_.clearCache();
    VeskDCloseLoading(nullptr, gShowLoadingMark::chat);  // nobody awaits its messages any more
    if (isPublic(channel_.chatChannel) && channel_.chatSet == gChatSet::TOTAL) manager<chatUnReadMgr>().reqReadChatMsg(channel_);
}

// --- Which messages

void chatScrollView::initWithChatChannel(const ChatChannelInfo& channel) {
    if (!isShown_ || channel.place() != channel_.place()) hasMore_ = true;
    scrollView.setMore(hasMore_);
    channel_ = channel;
    isShown_ = true;
    isHistoryMsg_ = true, isBackWard_ = false;
    rows_.clear();
    ready_ = 0;
    scrollView.refresh();
    setNewNumber(0);
    notice_.setVisible(false);
    placeNotice();
    building_ = &VeskDShowLoading(nullptr, chatLoading);
    const chatDataMgr::List& newest = manager<chatDataMgr>().getData(channel);
    manager<chatTranslateMgr>().translateForReader({newest.begin(), newest.begin() + long(std::min(newest.size(), translatedAhead))});
    buildSoon();
}

void chatScrollView::buildSoon() {
    VeskDDelayCallOnce(
        id(), "build",
        [this] {
            isScrollUpdatedFirst_ = true;
            updateScrollView();
            if (building_.get()) VeskDCloseLoading(nullptr, gShowLoadingMark::chat);
            notice_.setVisible(manner_.hasHistory);
            built_();
        },
        manner_.buildAfter);
}

bool chatScrollView::shows(const ChatRecord& record) const { return chatFunctions::hearsCastleOf(record, castleLv_); }

void chatScrollView::takeRows() {
    const bool isTalk = channel_.chatSet != gChatSet::RED_PACKET;  // a gift that is announced is there, whoever gives it
    castleLv_ = isTalk && isPublic(channel_.chatChannel) ? chatFunctions::leastCastleHeard() : 0;
    const chatDataMgr::List& all = manager<chatDataMgr>().getData(channel_);
    rows_.clear();
    rows_.reserve(all.size());
    std::ranges::copy_if(all, std::back_inserter(rows_), [this](const ChatRecordRef& record) { return castleLv_ <= 0 || shows(*record); });
}

/// Rows that were in the list are measured at once, however many changed; the older ones a few at a time, so that no frame is late.
void chatScrollView::measureRows() {
    constexpr int atOnce = 40;  // in a millisecond
    int left = atOnce;
    float height = 0;
    size_t index = 0;
    for (; index < rows_.size(); ++index) {
        ChatRecord& record = *rows_[index];
        if (record.itemWidth == 0 && record.itemHeight == 0) {
            if (index >= ready_ && height > scrollView.size().h && left-- == 0) break;
            const engine::Size size = chatNodeFactory::getClass(record.nodeType).measureSize(rows_[index]);
            record.itemWidth = size.w, record.itemHeight = size.h;
        }
        record.itemPosY = height;
        height += record.itemHeight;
    }
    ready_ = index;
    if (ready_ < rows_.size()) VeskDDelayCallOnce(id(), "measure", [this] { measureRest(); });
}
void chatScrollView::measureRest() {
    measureRows();
    layOut(engine::ScrollView::Hold::Top);
}

void chatScrollView::updateScrollView() {
    if (!isScrollUpdatedFirst_) return;  // the first build takes everything
    takeRows();
    showRows();
}

void chatScrollView::showRows() {
    markRead();
    const bool wasAtNewest = isAtNewest(), leavesReader = isHistoryMsg_ && !isBackWard_;
    measureRows();
    layOut(wasAtNewest && leavesReader ? engine::ScrollView::Hold::Offset : engine::ScrollView::Hold::Top);
    if (!leavesReader && ((std::exchange(isNeedScroll_, false) && manner_.followsSender) || wasAtNewest)) {
        setNewNumber(0);
        scrollToNewest(scrollSeconds);
    }
    traverseNodesOnce();
    rowsShown();
}

/// Rows in view stay where they are; with Offset the newest one does, however much it grows.
void chatScrollView::layOut(engine::ScrollView::Hold hold) {
    isLayingOut_ = true;
    scrollView.refresh(hold);
    isLayingOut_ = false;
    placeNotice();
    if (covered_ > 0) raise(covered_, scrollSeconds);
}

float chatScrollView::aboveRows() const { return belowNotice + (manner_.hasHistory ? heightNotice : 0); }

float chatScrollView::emptyBelow() const {
    const float rows = ready_ ? rows_[ready_ - 1]->itemPosY + rows_[ready_ - 1]->itemHeight : 0;
    return std::max(0.f, scrollView.size().h - aboveRows() - rows);
}

void chatScrollView::raise(float covered, float seconds) {
    covered_ = covered;
    node().stopActions();
    node().run(engine::moveTo(seconds, {0, home_ + std::max(0.f, covered - emptyBelow())}));
}

/// Above the oldest row; where nobody has written yet, in the middle, below a quiet picture.
void chatScrollView::placeNotice() {
    if (!manner_.hasHistory) return;
    const bool isEmpty = rows_.empty() && !hasMore_;
    const float height = scrollView.contentSize().h;
    notice_.setText(i18n(hasMore_ ? "common_text_074" : isEmpty ? "common_text_1464" : "common_text_085"));
    notice_.setPosition({scrollView.size().w / 2, isEmpty ? height / 2 : height - belowNotice - heightNotice / 2});
    engine::part(notice_, "Image_empty").setVisible(isEmpty);
}

/// What comes while another page or a list of conversations is shown, or nobody is there, counts as new until he looks.
void chatScrollView::markRead() {
    isUnseen_ = !node().visibleInScene() || !engine::input::isPlayerThere();
    if (isUnseen_) return;
    if (channel_.chatChannel == gChatChannel::MAIL) {
        if (manager<chatCoverMgr>().viewMailList(channel_.key)) VeskDGetCtrl<mailCtrl>().viewMailList(gMailSetType::CHAT, channel_.key);
    } else if (channel_.chatChannel == gChatChannel::CHATROOM) {
        const int unread = manager<chatCoverMgr>().getNumInfoByKey(channel_.key).newNum;
        if (manager<chatCoverMgr>().viewMailList(channel_.key))
            VeskDGetCtrl<chatroomCtrl>().reqChatRoomMsgBeenRead(channel_.target, unread);
    }
}

// --- Rows

engine::ListSource chatScrollView::source() {
    return {.count = [this] { return int(ready_); },
            .id = [this](int index) { return uint64_t(reinterpret_cast<uintptr_t>(rows_[size_t(index)].get())); },
            .kind = [this](int index) { return rows_[size_t(index)]->nodeType; },
            .measure =
                [this](int index) {
                    return engine::Size{scrollView.size().w, rows_[size_t(index)]->itemHeight};
                },
            .make = [this](int nodeType) -> engine::Ref<engine::Node> {
                const auto cell = engine::create<engine::Node>();
                const auto row = chatNodeFactory::createNode(nodeType);
                row->setCaches(&tableSpare_);
                cell->add(row);
                return cell;
            },
            .fill = [this](engine::Node& cell, int index) { showRow(cell, index); },
            .release = [](engine::Node& cell) { rowIn(cell).onOutOfView(); }};
}

void chatScrollView::showRow(engine::Node& cell, int index) {
    const ChatRecordRef& record = rows_[size_t(index)];
    chatBaseNode& row = rowIn(cell);
    ChatRow* drawn = dynamic_cast<ChatRow*>(&row);                                         // dates and tips are none
    if (!drawn || drawn->data() != record || record->itemNode != drawn) row.init(record);  // another list may show it too
    else if (record->markDirty) drawn->reInit(true);
    record->markDirty = false;
    cell.setSize({scrollView.size().w, row.size().h});
    row.setPosition({record->direction == gChatDirection::left ? 0 : scrollView.size().w - row.size().w, 0});
}

/// Thousands of others stay as they are.
void chatScrollView::addInFront(std::vector<ChatRecordRef> news) {
    std::erase_if(news, [this](const ChatRecordRef& record) { return !shows(*record); });
    setNewNumber(newNumber_ + int(news.size()));
    ready_ += news.size();
    rows_.insert(rows_.begin(), news.begin(), news.end());
    showRows();
}

void chatScrollView::messagesCame(const MESSAGE_CHAT_ADD_MESSAGE& news) {
    isHistoryMsg_ = news.chatData.isHistoryMsg;
    isNeedScroll_ = news.isNeedScroll, isBackWard_ = news.isBackWard;
    if (!isHistoryMsg_) isShowEffect_ = true;
    if (isBackWard_ && isScrollUpdatedFirst_) ready_ += news.chatData.data.size();    // they come in front of what he reads
    if (isHistoryMsg_ && !isBackWard_ && news.more.value_or(false)) hasMore_ = true;  // the newest ones came anew
    if (!isHistoryMsg_ && node().visibleInScene()) manager<chatTranslateMgr>().translateForReader(news.chatData.data);
    if (isHistoryMsg_ || rows_.empty()) updateScrollView();
    else addInFront(news.chatData.data);
    if (isAtNewest() && rows_.size() > manager<chatDataMgr>().getData(channel_).size()) updateScrollView();  // the store let old ones go
    scrollView.setMore(hasMore_);
    VeskDCloseLoading(nullptr, gShowLoadingMark::chat);
}

// --- Older messages

void chatScrollView::requestMore() {
    if (!hasMore_) return placeNotice();
    if (!isShown_ || ready_ < rows_.size()) return scrollView.setMore(true);
    isShowEffect_ = false;
    VeskDShowLoading(nullptr, chatLoading);
    manager<chatSendMgr>().requestHistory({channel_});
    scrollView.setMore(true);  // an answer that never comes bars nobody from asking again
}

void chatScrollView::requestFirst() {
    if (!manager<chatDataMgr>().getData(channel_).empty()) return;
    VeskDAskForPage(scrollView, [this] { manager<chatSendMgr>().requestHistory({channel_}); });
}

void chatScrollView::historyEnded() {
    VeskDCloseLoading(nullptr, gShowLoadingMark::chat);
    hasMore_ = false;
    placeNotice();
    VeskDSendMessage(MESSAGE_UPDATE_UNREAD_WHEN_SCROLL{channel_.chatChannel});
}

// --- Scrolling

void chatScrollView::moved() {
    isScrollCellDirty_ = true;
    if (scrollView.isDragged()) headsForNewest_ = false;
    if (!isLayingOut_) VeskDSendMessage(MESSAGE_CHAT_CLOSE_MENU{channel_.chatChannel});  // it would point to another row
    if (isAtNewest()) setNewNumber(0);
}

/// Also on its way there: messages that come in a row leave nobody behind.
bool chatScrollView::isAtNewest() const {
    return scrollView.offset().y > -manner_.newestRange || (headsForNewest_ && scrollView.isMoving());
}
void chatScrollView::scrollToNewest(float seconds) {
    headsForNewest_ = true;
    scrollView.scrollTo(engine::ScrollView::Edge::Bottom, seconds);
}

void chatScrollView::setNewNumber(int number) {
    newNumber_ = number;
    newButton_.setVisible(number > 0);
    newText_.setText(std::to_string(number));
}

bool chatScrollView::navigateToChatId(int64_t chatId) {
    constexpr float seconds = 0.2f;
    const auto found = std::ranges::find_if(
        rows_, [=](const ChatRecordRef& record) { return record->chatId == chatId && !gFakeDataTypeMap(record->dataType); });
    if (found == rows_.end()) return false;
    const auto index = size_t(found - rows_.begin());
    if (index >= ready_) {
        ready_ = index + 1;
        measureRest();
    }
    headsForNewest_ = false;
    scrollView.showItem(int(index), 0, seconds);
    return true;
}

const ChatRecord* chatScrollView::firstShownFrom(int64_t chatId) const {
    const auto found = std::ranges::find_if(rows_ | std::views::reverse, [=](const ChatRecordRef& record) {
        return record->chatId >= chatId && !gFakeDataTypeMap(record->dataType);
    });
    return found == rows_.rend() ? nullptr : found->get();
}

bool chatScrollView::isDataOutSideVisible(const ChatRecord& record) const {
    const auto row = std::ranges::find(rows_, &record, &ChatRecordRef::get);
    const bool isMeasured = row == rows_.end() || size_t(row - rows_.begin()) < ready_;
    return !isMeasured || record.itemPosY > scrollView.size().h - scrollView.offset().y;
}

void chatScrollView::resizeContentSize(engine::Size size) {
    const engine::Vec2 offset = scrollView.offset();
    scrollView.setSize(size);
    scrollView.setOffset(offset);
    placeNotice();
    if (covered_ > 0) raise(covered_, 0);
    traverseNodesOnce();  // a higher one shows more rows
}

// --- What happens to the rows in view once they rest

void chatScrollView::traverseNodesOnce() {
    constexpr float rest = 0.3f;
    VeskDDelayCallOnce(
        id(), "traverse", [this] { traverseNodes(); }, rest);
}

void chatScrollView::traverseNodes() {
    std::optional<int> effect;
    const std::vector<engine::Node*> cells = scrollView.cells();
    for (const engine::Node* cell : cells) {
        const ChatRecordRef& record = rows_[size_t(cell->tag)];
        const bool isPlain = record->dataType == gChatDataType::dataType_text && record->textType == gChatTextType::text_plain;
        if (isShowEffect_ && !effect && !record->isCheckedEffect && !record->isSysMsg && isPlain)
            effect = keywordsOfFastivalltCtrl::marchKewwords(record->content);
    }
    for (const ChatRecordRef& record : rows_) record->isCheckedEffect = true;
    if (effect) {
        isShowEffect_ = false;
        showEffect(*effect);
    }
    if (cells.empty()) return;
    const size_t end = std::min(rows_.size(), size_t(cells.back()->tag) + 1 + translatedAhead);
    manager<chatTranslateMgr>().translateForReader({rows_.begin() + cells.front()->tag, rows_.begin() + long(end)});
}

/// Pictures rain over the messages, for a festive word in one of them.
void chatScrollView::showEffect(int kind) {
    constexpr float seconds = 6, below = 300;
    const std::string_view picture = chatConst::getChatEffectPathByType(kind);
    if (picture.empty()) return;
    if (snow_) snow_->remove();
    snow_ = engine::create<engine::Particles>();
    snow_->name = "chatEffect";
    snow_->setTotal(25);
    snow_->setPicture(picture);
    struct Setting {
        const char* property;
        float value, spread;
    };
    for (const auto& [property, value, spread] : std::initializer_list<Setting>{{"duration", 3, 0},
                                                                                {"life", seconds, 1},
                                                                                {"speed", 300, 20},
                                                                                {"angle", -90, 5},
                                                                                {"x", 0, 300},
                                                                                {"radial", 0, 2},
                                                                                {"tangential", 0, 2},
                                                                                {"startSize", 54, 30},
                                                                                {"endSize", 52, 20}})
        snow_->set(property, value, spread);
    snow_->setPosition({engine::screenSize().w / 2, engine::screenSize().h - below});
    node().add(snow_, 5);
    snow_->restart();
    VeskDDelayCallOnce(
        id(), "snow", [this] { std::exchange(snow_, {})->remove(); }, seconds);
}
