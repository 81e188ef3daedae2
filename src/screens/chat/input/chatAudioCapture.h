#pragma once
#include "base/records/chat.h"
#include "engine/input/touch.h"
#include "ui/baseView.h"

class chatAudioTip;
class chatDelegate;

/// Records a voice clip while the bar's voice button is held. A finger that slides up drops it; after 59 seconds it ends by itself.
class chatAudioCapture : public baseView {
public:
    explicit chatAudioCapture(engine::Body bar);
    void onExitOther() override;
    void setChatDelegate(chatDelegate& delegate) { chatDelegate_ = &delegate; }
    void hideStrip();

private:
    enum class State { Idle, Forbidden, Recording, Cancelled, Stopped };

    void touched(const engine::Touch& finger, engine::Phase phase);
    void pressed();
    void begin();
    void tick();
    void slid(float up);
    void released(bool isInside);
    void endRecording();
    void send();
    void tellWhy(int kind);  // chatAudioTip::Kind

    State state_ = State::Idle;
    int seconds_ = 0;
    ChatChannelInfo where_;    // the conversation in which it was begun, and to which it goes
    bool showedMask_ = false;  // this press hides it again
    engine::Ref<chatAudioTip> tip_;
    chatDelegate* chatDelegate_ = nullptr;

    /// Follows a finger that slides up.
    struct Follower {
        engine::Node& node;
        float home;
    };
    engine::Node& button_ = child("Button_audio");
    Follower arrow_, slideTip_, dot_, time_;
    float cancelAt_ = 0, followAt_ = 0;  // so far up it drops the clip; so far up dot and time follow too
};
