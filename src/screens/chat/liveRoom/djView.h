#pragma once
#include "screens/chat/liveRoom/djDelegate.h"
#include "ui/basePanel.h"

class commonChatBg;
class djBottomView;
class djHead;
class djScrollView;

/// An anchor's studio: from here he goes on air, and reads what his listeners write.
class djView : public basePanel, public djDelegate {
public:
    djView();
    void endShow() override;
    void close(engine::Node* sender = nullptr, engine::Phase phase = engine::Phase::Ended) override;
    void onExitPanel() override;

    bool chatSendOneMessage(ChatWords) override { return false; }  // he speaks
    void openPrizeUI() override;
    void hidePrizeUI() override;
    void onOffsetUI(float duration, float offsetY);

private:
    bool isOpenPrize_ = false;
    commonChatBg& background_ = widget<commonChatBg>("CCS_commonChatBg_node");
    djScrollView& list_ = widget<djScrollView>("CCS_djScrollView_scroll");
    djHead& head_ = widget<djHead>("Top_CCS_djHead_head");
    djBottomView& bar_ = widget<djBottomView>("CCS_djBottomView_bottom");
    const float listHome_ = 0, barHome_ = 0;  // where they stand without the gifts
};
