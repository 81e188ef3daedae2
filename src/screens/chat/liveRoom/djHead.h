#pragma once
#include "base/records/liveRoom.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class gameSettingCommonSwitch;

/// The head of the live room: who is on air, his points and listeners, and the player's ear or microphone.
class djHead : public baseView {
public:
    explicit djHead(engine::Body body = "djHead");
    void onMessageListener() override;

    /// `uid` counts where one anchor is shown outside the room. `showType`: gChatDJShowType.
    void initData(Uid uid, int showType);
    void updateData();
    /// Only who is on air stays, while the messages need the room.
    void fold(bool isFolded);
    float getSingleHeight() const { return node().size().h; }

private:
    Uid shownAnchor() const;
    void showAnchor();
    void showLive();
    void setHeight(float height);
    void showHelp() const;
    void onListen();
    void onVoice();
    void showVoice();
    void resetVoiceBtn();

    int showType_;
    Uid uid_ = 0, djuid_ = 0;
    DJInfo djInfo_;
    bool isFolded_ = false;
    bool canSpeak_ = true;  // the anchor's microphone is on

    engine::Panel& cut_ = child<engine::Panel>("Panel_cut");
    engine::Node& info_ = child("Node_info");
    engine::Image& background_ = child<engine::Image>("Image_bg");
    engine::Button& headButton_ = child<engine::Button>("Button_head");
    engine::Image& head_ = child<engine::Image>("Image_head");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& slogan_ = child<engine::Text>("Text_des");
    engine::Button& schedule_ = child<engine::Button>("Button_time");
    engine::Node& open_ = child("Node_open");
    engine::Text& points_ = child<engine::Text>("Text_point");
    engine::Text& people_ = child<engine::Text>("Text_people");
    engine::Node& rankSign_ = child("Sprite_rank");
    gameSettingCommonSwitch& switch_ = widget<gameSettingCommonSwitch>("CCS_gameSettingCommonSwitch_switch");
    engine::Node& microphone_ = child("Node_dj");
    engine::Button& voice_ = child<engine::Button>("Button_voice");
};
