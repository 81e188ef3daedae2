#pragma once
#include "base/records/wardrobe.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class chatHeadNode;
class chatTextNode;
class troopsMatrixPreview;
class worldMapBuildingPreview;
class worldMapMoveLine;

/// The upper half of the wardrobe, where what is tried on shows as others will see it: on the city's own castle, which stands behind the
/// screen, or on a piece of the map with the player's castle, a march, or a line of a chat.
class castleChangePreview : public baseView {
public:
    explicit castleChangePreview(engine::Body screen);
    void onMessageListener() override;
    /// How much higher than on a screen of 960 the wheel stands: a short one needs the room below it, a tall one has some for both halves.
    static float wheelRaise();
    /// The city's castle stands between the menu and its name, as large as they leave room for.
    static void lookAtCity();

    void setDressType(int kind);                     // gDressType as a number
    void updateChatDress(const DressRecord* dress);  // of the selected look
    void initWorldCastle(const DressRecord* dress);  // when the pictures of the map's castles are there
    void changeWorld(bool toWorld);
    /// The wardrobe was opened over the map: it begins on its ground.
    void showWorldScene(int64_t dressID);
    engine::Fn<> onJump;  // in place of the change to the city, over the map

protected:
    void fitToScreen() override;

private:
    void createChatLine();
    void initHead(int64_t avatarFrameId);
    void initBubble();
    void createArmyNode();
    void updateCastleShow();
    void refreshCastleSkin(int64_t skinID);
    void showCastle(int64_t skinID);
    void showNameplate(int64_t skinID);
    void showMarch(int64_t skinID);
    void refreshWorldCastle();
    void placeWorldCastle();
    void showJump(bool toWorld);
    void showChangeEffect();
    void bubbleDownCallBack(const std::string& file);

    int dressType_ = 0;
    bool toWorld_ = false, isFromWorld_ = false;
    int64_t castleSkin_ = 0, marchDress_ = 0, bubbleID_ = 0;
    std::string bubbleText_;

    engine::Image& curtain_ = child<engine::Image>("Top_Image_black");
    engine::Button& jump_ = child<engine::Button>("Button_jump");
    engine::Button& basket_ = child<engine::Button>("Button_basket");
    const engine::Vec2 besideJump_ = basket_.position();
    engine::Image& jumpPicture_ = child<engine::Image>("Sprite_jump");
    engine::Node& chatDress_ = child("Node_chatDress");
    engine::Ref<chatHeadNode> head_;
    engine::Ref<chatTextNode> bubble_;
    engine::Ref<engine::Node> armyNode_;
    engine::Ref<troopsMatrixPreview> warMatrix_;
    engine::Ref<worldMapMoveLine> moveLine_;
    engine::Vec2 armyAt_{0};
    engine::Ref<engine::Image> bgArea_;
    engine::Ref<worldMapBuildingPreview> worldBuild_;
    engine::Ref<engine::Node> hint_, changeEffect_;
};
