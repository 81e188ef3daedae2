#pragma once
#include "screens/chat/chatScrollView.h"
#include "ui/panels/asking.h"

class djHead;

/// What is said in the live room, and above it the lane of the five newest gifts. Old lines go, so that a long evening stays light.
class djScrollView : public chatScrollView {
public:
    explicit djScrollView(engine::Body body = "djScrollView");
    void onMessageListener() override;
    void onEnterOther() override;

    /// `showType`: gChatDJShowType, whose screen leaves it more or less room under the header.
    void initWithChatChannel(const ChatChannelInfo& channel, int showType, const djHead& headNode);
    /// The player looks in, and gets what was said last.
    void enterRoom();

private:
    bool hears(const ChatPlace& place) const override;
    void rowsChanged(const ChatPlace& place) override;
    void messagesCame(const MESSAGE_CHAT_ADD_MESSAGE& news) override;
    void rowsShown() override;
    void fitToScreen() override;
    void initScrollSize();
    bool trim();
    void fitLane(bool showsNewest);
    void updateGiftMsgScrollView();

    Asking entering_;
    bool isInRoom_ = false;  // before that nobody knows whether anybody has written
    int showType_ = 0;
    const djHead* headNode_ = nullptr;  // stands in the same screen
    std::string updateKey_ = "2";       // of what came last
    engine::ScrollView& gifts_ = child<engine::ScrollView>("Gift_scrollView");
    engine::Node& edge_ = child("frame_yyzbgnyh_btl_02_1");
    engine::Text& quiet_ = child<engine::Text>("Text_quiet");  // nobody has written
    chatNodeCacheMgr giftTableSpare_;
    std::vector<engine::Ref<chatBaseNode>> itemsGiftNodes_;
};
