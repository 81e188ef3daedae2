#pragma once
#include "screens/chat/input/chatDelegate.h"
#include "ui/basePanel.h"

class chatBottomView;
class chatScrollView;

/// An alliance's message board, on which its members and all others write.
class allianceChatView : public basePanel, public chatDelegate {
public:
    allianceChatView();
    void open(const engine::Value& record) override;  // {allianceId}
    void initWithData(int64_t allianceId);
    void onMessageListener() override;
    void endShow() override;
    void onIntoPanel() override;
    void onExitPanel() override;

    // --- What its input bar asks for: it has words only

    bool chatSendOneMessage(ChatWords words) override;
    void showKeyboardMask() override;
    void hideKeyboardMask() override;
    engine::Node& maskArea() override { return mask_; }

private:
    void fitToScreen() override;
    void onMaskArea();
    void giveBack();

    int64_t allianceId_ = 0;  // 0: its chat isn't under way
    bool isOpenKeyBoard_ = false;
    std::string sent_;  // his last words, until they stand there

    chatScrollView& list_ = widget<chatScrollView>("CCS_chatScrollView_node");
    chatBottomView& bar_ = widget<chatBottomView>("CCS_chatBottomView_node");
    engine::Node& mask_ = child("Size_Btn_Check_Not_EmotionArea");
    const float listHeight_;  // on a screen of the layout's height
};
