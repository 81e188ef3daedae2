#pragma once
#include "base/records/chat.h"
#include "ui/baseView.h"

class chatBottomView;
class chatScrollView;
class chatSysContentView;
class chatView;
namespace engine {
class Image;
class Text;
}  // namespace engine

/// A page of the chat window: the messages of one channel with the bar to write under them, and above them what leads to notices, to what
/// is unread and to red packets. The last page shows whichever conversation is open.
class chatContentView : public baseView {
public:
    explicit chatContentView(engine::Body body = "chatContentView");
    void onMessageListener() override;

    void initInputView(int chatInputType);  // chatConst::ChatInputType
    void initTop(int chatChannel);          // names the channel, before it is shown for the first time
    void init(int chatChannel, chatView& window);
    bool isInit() const { return isInit_; }
    void resetInit() { isInit_ = false; }  // the next time it is shown it is filled anew
    /// Makes room for what slides in from below.
    void onOffsetUI(float duration, float offsetY);
    void updatePersonalRedIcon();
    bool closeNotices();  // false: they weren't open

    chatBottomView& bottomViewNode;

private:
    /// A plate at the page's edge that says what waits.
    struct Tip {
        engine::Node& node;
        engine::Node& plate;
        engine::Text& text;
        engine::Image& icon;
    };
    struct TipLook {
        float begin, iconFromEnd, aroundText;
    };

    void fitToScreen() override;
    bool isPersonal() const;
    void showTitle(const std::string& title);
    void showRoom();
    void openConversation(chatView& window);
    void layOutTip(Tip& tip, const TipLook& look);

    void unreadCame();
    void updateUnReadTip();
    bool needShowUnReadNum() const;
    void updateRedPacketTip();
    void showRedPacketTip(bool shown);
    void onBtnChatTip();
    void onBtnChatTipRP();
    void onBtnTop();
    void btnClickOpenList();

    int chatChannel_ = 0;
    chatView* window_ = nullptr;
    int64_t room_ = 0;  // whose messages it shows; 0: no room's
    bool isInit_ = false;
    bool isUnReadTipBack_ = false;               // the server has said what is unread
    MESSAGE_CHAT_SERVER_UN_READ_BACK whatCame_;  // while he was away; it counts as read from then on
    bool isUnReadTipInitFirst_ = false;
    bool isChatTipClick_ = false;  // the player went there: the tip doesn't come back
    engine::Ref<chatSysContentView> sysContentView_;

    chatScrollView& list_ = widget<chatScrollView>("CCS_chatScrollView_node");
    engine::Node& topBar_ = child("Top_channel_info");
    engine::Text& topText_ = child<engine::Text>("text_top_info");
    engine::Node& topIcon_ = child("icon_top");
    engine::Node& header_ = child("Top_channel_Personal");
    engine::Text& name_ = child<engine::Text>("text_top_Name");
    engine::Node& redPoint_ = child("icon_red");
    Tip unread_, redPacket_;
};
