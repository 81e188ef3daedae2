#pragma once
#include "ui/baseView.h"

class chatView;
class djBottomView;
class djHead;
class djScrollView;

/// The live room as a page of the chat window: what listeners use.
class djContentView : public baseView {
public:
    explicit djContentView(engine::Body body = "djContentView");

    bool isInit() const { return isInit_; }
    void init(int chatChannel, chatView& window);
    void enterRoom();
    void updateView();
    void initInputView(int chatInputType);
    void onOffsetUI(float duration, float offsetY);

private:
    void fitToScreen() override;
    void fitHead();

    int chatChannel_ = 0;
    chatView* chatDelegate_ = nullptr;  // this page stands in it
    bool isInit_ = false;
    float covered_ = 0;  // by the gifts or the keyboard
    engine::Node& panel_ = child("Panel_messages");
    djScrollView& list_ = widget<djScrollView>("CCS_djScrollView_node");
    djHead& head_ = widget<djHead>("CCS_djHead_node");

public:
    djBottomView& bottomViewNode = widget<djBottomView>("CCS_djBottomView_node");
};
