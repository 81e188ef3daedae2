#pragma once
#include "engine/list/virtualList.h"
#include "engine/particle/particles.h"
#include "screens/chat/rows/chatNodeFactory.h"
#include "ui/baseView.h"

class commonLoading;

/// The messages of one channel, set and conversation, the newest at the bottom. It follows the store, loads older ones when it is pulled
/// past its top, and leaves what is being read where it stands.
class chatScrollView : public baseView {
public:
    explicit chatScrollView(engine::Body body = "chatScrollView") : chatScrollView(std::move(body), Manner()) {}
    void onMessageListener() override;
    void onEnterOther() override;
    void onExitOther() override;

    void initWithChatChannel(const ChatChannelInfo& channel);
    /// Called once its rows stand there for the first time.
    void onScrollUpdateFirst(engine::Fn<> built) { built_ = std::move(built); }
    bool isScrollUpdatedFirst() const { return isScrollUpdatedFirst_; }

    void requestMore();   // a page of older messages
    void requestFirst();  // the newest ones, where none are known yet
    bool hasMore() const { return hasMore_; }
    /// False: that message isn't among its rows.
    bool navigateToChatId(int64_t chatId);
    /// That message, or the next newer one that the player didn't filter out; null: there is none.
    const ChatRecord* firstShownFrom(int64_t chatId) const;
    bool isDataOutSideVisible(const ChatRecord& record) const;  // above what is seen
    /// Another height, as above a keyboard; the newest rows stay where they are.
    void resizeContentSize(engine::Size size);
    /// Something slides in from below, so high: the list moves up, but no further than its newest row needs.
    void raise(float covered, float seconds);
    void updateScrollView();  // takes all rows from the store anew

    engine::VirtualList& scrollView = child<engine::VirtualList>("Size_scrollView");

protected:
    /// In what other lists of messages differ.
    struct Manner {
        float buildAfter = 0.05f;   // by then the first translations are there
        float newestRange = 50;     // points from the newest row that still count as there
        float jumpSeconds = 0.3f;   // to the newest row, for a tap on the button
        bool hasHistory = true;     // pulled past its top it loads older messages, and says when there are none
        bool followsSender = true;  // a message may ask for the newest row, wherever the player reads
    };
    chatScrollView(engine::Body body, const Manner& manner);
    /// What comes or changes there concerns its rows.
    virtual bool hears(const ChatPlace& place) const { return isOurs(place); }
    virtual void messagesCame(const MESSAGE_CHAT_ADD_MESSAGE& news);
    virtual void rowsChanged(const ChatPlace&) { updateScrollView(); }
    virtual void rowsShown() {}  // after each change of the rows
    /// Messages that came elsewhere but count for the reader.
    void countNews(int count) { setNewNumber(newNumber_ + count); }
    void followTheme(engine::Text& words) { onGround_.push_back(&words); }
    engine::Panel* veil_ = nullptr;  // behind lines that have no bubbles
    const ChatChannelInfo& channel() const { return channel_; }
    bool isShown() const { return isShown_; }

private:
    bool isOurs(const ChatPlace& place) const { return isShown_ && place.place() == channel_.place(); }
    void buildSoon();
    engine::ListSource source();
    bool shows(const ChatRecord& record) const;
    void takeRows();
    void measureRows();
    void measureRest();
    void showRows();
    void addInFront(std::vector<ChatRecordRef> news);
    void layOut(engine::ScrollView::Hold hold);
    void placeNotice();
    float aboveRows() const;
    float emptyBelow() const;
    void showRow(engine::Node& cell, int index);
    void markRead();

    void historyEnded();
    void moved();
    bool isAtNewest() const;
    void scrollToNewest(float seconds);
    void setNewNumber(int number);

    void traverseNodesOnce();
    void traverseNodes();
    void showEffect(int kind);

    const Manner manner_;
    const float home_ = node().position().y;
    float covered_ = 0;
    ChatChannelInfo channel_;
    std::vector<ChatRecordRef> rows_;  // the newest first; without those that the player filtered out
    size_t ready_ = 0;                 // so many of them are in the list: the others are still to be measured
    int64_t castleLv_ = 0;             // from which senders are shown
    bool isShown_ = false;             // a channel was chosen
    bool isScrollUpdatedFirst_ = false;
    bool isHistoryMsg_ = true, isBackWard_ = false, isNeedScroll_ = false;  // of what came last
    bool hasMore_ = true;
    bool isScrollCellDirty_ = false;
    bool isLayingOut_ = false;     // the content moves, but not the rows in view
    bool isUnseen_ = false;        // something came while it was hidden
    bool headsForNewest_ = false;  // since it last began to scroll by itself
    bool isShowEffect_ = true;
    int newNumber_ = 0;
    chatNodeCacheMgr tableSpare_;
    engine::Fn<> built_;
    engine::WeakRef<commonLoading> building_;  // until the rows stand there; whoever asks for more shows another
    engine::Ref<engine::Particles> snow_;
    engine::Text& notice_ = child<engine::Text>("Text_notice");
    std::vector<engine::Text*> onGround_{&notice_};  // and so read by day and by night
    engine::Button& newButton_ = child<engine::Button>("btn_new_number");
    engine::Text& newText_ = child<engine::Text>("txt_new_number");
};
