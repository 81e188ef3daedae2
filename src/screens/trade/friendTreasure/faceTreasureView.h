#pragma once
#include "base/records/platform.h"
#include "engine/list/scrollView.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"
#include "ui/touchBaseView.h"

class faceTreasurePlayer;
class timerLabel;

/// The friends' chest, and a row of those who play: each is helped once a day, and helps in return when he is called.
class faceTreasureView : public basePanel {
public:
    enum State { FACETREASUREVIEW_FBSUCCESS = 1, FACETREASUREVIEW_FBNOTBIND, FACETREASUREVIEW_FBNOTLOGIN, FACETREASUREVIEW_FBFAILD };
    faceTreasureView();
    void onMessageListener() override;
    void onIntoPanel() override { draw(); }
    int getState() const { return state_; }  // of the connection; 0 until it is known

private:
    void fitToScreen() override;
    void load();
    void friendsArrived(const SocialFriends& friends);
    void chooseMode();
    void addSlots(const std::vector<SocialFriend>& friends, int empty);
    void draw();
    void showChest(bool opens);
    void openFurther(int stage);
    void showHelpMarks();
    void tellError(ErrCode err);
    void showReward(const std::vector<ItemStack>& reward);
    void openChest();
    void connect();
    void openHistory();

    int state_ = 0;
    bool isOpen_ = false;  // the chest
    std::vector<SocialFriend> friends_;
    std::optional<FriendChest> chest_;
    std::vector<faceTreasurePlayer*> friendSlots_;
    engine::ScrollView& row_ = child<engine::ScrollView>("ScrollView_friends");
    engine::Node& connectTip_ = child("Node_tip");
    engine::Button& connect_ = child<engine::Button>("Button_connect");
    engine::Button& call_ = child<engine::Button>("Button_call");
    engine::Button& history_ = child<engine::Button>("Button_history");
    engine::Node& cooling_ = child("Panel_cd");
    engine::Node& hoard_ = child("Node_hoard");  // the chest on its stand
    engine::Button& chestButton_ = child<engine::Button>("Button_chest");
    engine::Node& shine_ = child("Node_effect");
    timerLabel& coolsFor_;
};

/// A place in the row: a friend, or an invitation.
class faceTreasurePlayer : public baseView {
public:
    explicit faceTreasurePlayer(engine::Body body = "faceTreasurePlayer");
    void setFarther(faceTreasureView& view) { view_ = &view; }
    void initData(const SocialFriend& info, bool isEmpty);
    void setWarning(bool show);  // he was not helped yet
    Uid returnFID() const { return friend_.fUserID; }

private:
    void invite();
    void help();

    SocialFriend friend_;
    bool isHelped_ = false, isPictureAsked_ = false;
    faceTreasureView* view_ = nullptr;
    engine::Button& invite_ = child<engine::Button>("Button_invite");
    engine::Button& head_ = child<engine::Button>("Button_head");
    engine::Sprite& picture_ = child<engine::Sprite>("Sprite_head");
};

/// Explains it over the dimmed screen.
class faceTreasureMask : public touchBaseView {
public:
    faceTreasureMask();
};
