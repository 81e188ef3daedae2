#pragma once
#include "engine/input/touch.h"
#include "engine/widget/widgets.h"
#include "screens/chat/input/chatDelegate.h"
#include "screens/chat/liveRoom/djDelegate.h"
#include "ui/basePanel.h"

class chatContentView;
class chatEmotionPageView;
class chatPersonalList;
class chatSelectBottomView;
class commonChatBg;
class commonTabBtn;
class djContentView;

/// The chat: a page for each channel that is open to the player, side by side, and what opens over them. Tabs and swipes turn the pages.
/// Which one is shown, and which conversation, outlives the window.
class chatView : public basePanel, public chatDelegate, public djDelegate {
public:
    chatView();
    void open(const engine::Value& record) override;  // a ChatChannelInfo's fields; without any, where the player last was
    void onMessageListener() override;
    void onExitPanel() override;
    void onIntoPanel() override;  // the latest chat is this one again, if a conversation stood above it
    bool takesBack() override;
    void close(engine::Node* sender = nullptr, engine::Phase phase = engine::Phase::Ended) override;

    // --- Channels

    /// Also while it is shown: another conversation, or other tabs.
    void init(const std::optional<ChatChannelInfo>& info = {});
    void changeToChannel(int chatChannel);
    void resetContentInit(int chatChannel);
    void updatePersonalRedIcon();

    // --- The list of conversations, which slides over the last page

    void showPersonalList(bool noAction = false);
    void hidePersonalList(bool noAction = false);
    bool isShowList() const { return cover_ == Cover::List; }

    // --- What input bars and pickers ask for

    bool chatSendOneMessage(ChatWords words) override;
    void openEmotionUI() override;
    void hideEmotionUI() override;
    void openPrizeUI() override;  // the live room's gifts
    void hidePrizeUI() override;
    void showKeyboardMask() override;
    void hideKeyboardMask() override;
    void toogleSelectBottomUI(std::optional<bool> show = {}) override;
    engine::Node& maskArea() override { return mask_; }

private:
    void fitToScreen() override;

    static constexpr float pageWidth = 640;
    struct Page {
        int channel;
        float x;  // how far it stands from the first one
    };

    // chatView.cpp: tabs and pages
    std::vector<int> openChannels() const;
    void updateTab();
    int personalTag() const;
    int tagOf(int chatChannel) const;
    const Page* pageOf(int chatChannel) const;
    float furthest() const { return pages_.empty() ? 0 : pages_.back().x; }
    chatContentView* contentOf(int chatChannel);
    djContentView& liveRoom();
    void makePage(int chatChannel);
    engine::Node& pageNode(int chatChannel);
    void showPages(bool neighbours);
    void OnBtnChangeClick(int tag);
    void showChatChannel(int chatChannel);
    void onTouchPanel(engine::Touch& finger, engine::Phase phase);
    void dragPages(engine::Touch& finger);
    void onAfterDrag(float moved);

    // chatViewOverlays.cpp: what opens over them
    void contentViewOffset(float offsetY);
    bool isRaised() const { return cover_ == Cover::Emoticons || cover_ == Cover::Gifts; }
    void raise(float height);
    void lower();
    void OnMaskArea();
    bool leadsToTalks() const;
    void resetPersonalChat(const std::string& key);
    void openPersonalChatView(const ChatPartner& partner);
    void updateAncientTreasure();
    void removeAncientTreasure();
    void onVoiceRoom();
    void onSetting();

    // chatViewSending.cpp
    bool sendToLiveRoom(ChatWords words);
    void deliverToLiveRoom(const ChatWords& words);
    void confirmFirstGift(int64_t price, const ChatWords& words);
    bool canSendDjGift(int64_t goldCount, const ChatWords& gift) const;
    void runSendDJGiftAnimation(ItemId itemID);
    void hideGifts();

    enum class Cover { None, List, Emoticons, Gifts };  // what is open over the pages
    enum class Drag { None, Across, Upwards };

    int curChannel_ = 0;
    std::optional<ChatChannelInfo> curChatInfo_;  // that the store has too
    std::vector<Page> pages_;                     // as the tabs stand
    std::map<int, chatContentView*> contents_;    // made when they are first seen
    djContentView* liveRoom_ = nullptr;           // the same
    bool isVisit_ = false;                        // another screen opened that conversation: back leads there, not to the list
    Cover cover_ = Cover::None;
    bool isOpenKeyBoard_ = false;  // also while one of them is open
    bool hasEmoticons_ = false;
    Drag drag_ = Drag::None;
    engine::Vec2 dragFrom_{0, 0};
    int turnsTo_ = 0;  // the page that is on its way after a swipe
    engine::Ref<engine::Node> joinAlliance_, treasure_;
    std::map<ItemId, engine::Ref<engine::Node>> gifts_;  // their animations

    commonTabBtn& tabs_ = widget<commonTabBtn>("Top_CCS_commonTabBtn_tab");
    commonChatBg& background_ = widget<commonChatBg>("CCS_commonChatBg_node");
    engine::Node& container_ = child("nodeContentViews");
    chatPersonalList& personalList_ = widget<chatPersonalList>("CCS_chatPersonalList");
    engine::Node& touchArea_ = child("Size_TouchPanel");
    engine::Node& mask_ = child("Size_Btn_Check_Not_EmotionArea");
    chatEmotionPageView& emoticons_ = widget<chatEmotionPageView>("CCS_chatEmotionPageView_node");
    chatSelectBottomView& quickMessages_ = widget<chatSelectBottomView>("CCS_chatSelectBottomView_node");
    engine::Button& voiceRoom_ = child<engine::Button>("Top_Button_voice_room");
    engine::Button& setting_ = child<engine::Button>("Top_Button_setting");
    const engine::Vec2 emoticonsHome_, touchHome_;
};
