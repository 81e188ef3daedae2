#pragma once
#include "engine/text/text.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// Floats over the chat while the player holds the voice button: how long he speaks, or why nothing came of it.
class chatAudioTip : public baseView {
public:
    enum Kind { Recording = 1, TooShort, TooLong };

    chatAudioTip();
    void open(const engine::Value& record) override;  // "kind"
    /// Above everything, in place of one that stands there.
    void show();
    /// A notice hides itself.
    void initData(Kind kind);
    void updateAudioTime(int seconds);  // the last ones are counted down
    void setTimeStr(std::string_view text) { time_.setText(text); }
    void showOrHideAnim(bool isRecording);

private:
    engine::Sprite& icon_ = child<engine::Sprite>("icon_yjyh");
    engine::Node& capture_ = child("Node_Capture");
    engine::Text& time_ = child<engine::Text>("Text_time");
    engine::Text& tips_ = child<engine::Text>("Text_Tips");
};
