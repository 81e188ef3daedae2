#pragma once
#include "ui/baseView.h"

class chatScrollView;

/// A drawer over a channel's page with nothing but the notices of that channel.
class chatSysContentView : public baseView {
public:
    chatSysContentView();
    void open(const engine::Value& record) override;  // chatChannel
    void init(int chatChannel);
    void onShow();
    void onHide();
    bool isShown() const { return isShown_; }

private:
    void fitToScreen() override;

    bool isShown_ = false;
    chatScrollView& list_ = widget<chatScrollView>("CCS_chatScrollView_node");
};
