#pragma once
#include "base/records/liveRoom.h"
#include "engine/list/scrollView.h"
#include "engine/time/clock.h"
#include "ui/baseView.h"

class djDelegate;

/// The bar under the live room: listeners write and give there; an anchor goes on air, and chooses topic and whom he reads. Above it
/// stands the topic, below it wait the gifts.
class djBottomView : public baseView {
public:
    explicit djBottomView(engine::Body body = "djBottomView");
    void onMessageListener() override;
    void onExitOther() override;

    void initData(int showType);  // gChatDJShowType
    void setChatDelegate(djDelegate& delegate) { chatDelegate_ = &delegate; }
    void setViewType(std::string_view viewType) { viewType_ = viewType; }
    void setChatInputType(int type);  // chatConst::ChatInputType
    void switchBtn(bool isOpen) { isPrizeShow_ = isOpen; }
    void updateView();
    void closeIME() { hideKeyPad(); }

private:
    struct Cell {
        DJPrize prize;
        engine::Node* node;
    };

    // djBottomView.cpp: listeners write
    void showListener();
    void showHint();
    std::string cleanedText() const;
    void pollText();
    void onSend();
    void showKeyPad();
    void hideKeyPad();
    void showTheme();
    void onReceive();
    void showDebut();

    // djBottomAnchor.cpp: the anchor's buttons
    void bindAnchorButtons();
    void updateDJ();
    void followVoiceChannel();
    void leaveVoiceChannel();
    void showLiveTime();
    std::string liveTime() const;
    void onTopic();
    void onStart();
    void toggleBroadcast();

    // djBottomGifts.cpp: what they give
    void onPrize();
    void initPrize();
    void fillCell(Cell& cell);
    void showCost(const Cell& cell);
    void showCosts();
    void changeLikes(int by);
    void selectPrize(size_t index);
    void showGold();
    void onGiving();

    int showType_;
    std::string viewType_;
    djDelegate* chatDelegate_ = nullptr;
    int chatInputType_ = 0;
    std::string oldStr_;
    std::string_view hint_;  // the key of what an empty field says
    bool isChangeDirty_ = true;
    std::optional<engine::TimerId> timer_;
    int64_t toldMute_ = 0;  // the broadcast in which the anchor learnt that nobody hears him

    bool isPrizeShow_ = false;
    std::vector<Cell> prizeData_;  // empty until the gifts are first opened
    size_t prizeIndex_ = 0;
    size_t likes_ = 0;  // which heap
    engine::Ref<engine::Node> debutEffect_;

    engine::Node& topicLine_ = child("Node_topic");
    engine::Text& topic_ = child<engine::Text>("Text_topic");
    engine::Node& listenerRow_ = child("Node_chat");
    engine::Node& anchorRow_ = child("Node_dj");
    engine::Node& textBg_ = child("textBg");
    engine::EditBox& field_ = child<engine::EditBox>("textField");
    engine::Button& send_ = child<engine::Button>("Button_Send");
    engine::Button& prize_ = child<engine::Button>("Button_prize");
    engine::Button& receive_ = child<engine::Button>("Button_receive");
    engine::Button& topicButton_ = child<engine::Button>("Button_topic");
    engine::Button& start_ = child<engine::Button>("Button_start");
    engine::ScrollView& prizes_ = child<engine::ScrollView>("ScrollView_prize");
    engine::Node& pattern_ = child("Node_clone");
    engine::Text& totalGold_ = child<engine::Text>("Text_totalGold");
    engine::Text& airTime_ = child<engine::Text>("Text_time");  // how long the player has been on air
};
