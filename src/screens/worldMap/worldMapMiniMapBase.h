#pragma once
#include <map>

#include "base/records/tile.h"
#include "engine/widget/widgets.h"
#include "state/worldMap/tileArea.h"
#include "ui/panels/asking.h"
#include "ui/touchBaseView.h"

/// The whole of the shown map in small, with the player's city and the middle of his view. A war's mini map adds its buildings and
/// members, and says whether a tap may call the team to a point.
class worldMapMiniMapBase : public touchBaseView {
public:
    /// What a tap on the picture does: nothing; leads there; calls the team there.
    enum OP_TYPE { OP_TYPE_NONE, OP_TYPE_JUMP, OP_TYPE_TIPS };

    worldMapMiniMapBase();
    /// `showOnButton`: the mode's button lights up or goes out with it.
    virtual void setOpType(OP_TYPE type, bool showOnButton = true);
    /// Puts a node of one of the layers where something of that size stands.
    void setNodePos(engine::Node& node, Tile point, int size = 1) const;

protected:
    void onCreate() override;
    // In this order, when it is made.
    virtual void initWidget();
    virtual void initNode();
    virtual void initView();
    virtual void initOpType() { setOpType(OP_TYPE_JUMP); }
    /// What the picture shows; by default the whole map. What lies outside stands at its edge.
    virtual TileArea shownTiles() const;

    virtual void reqNotifyFocusPos(Tile /*subPoint*/, int64_t /*mapId*/) {}
    /// A call came too soon after the last one.
    virtual void showFocusPosInCdMsgTip() {}

    const int64_t mapId_;
    OP_TYPE opType = OP_TYPE_NONE;
    double focusPosCdTime = 0;
    Asking call_;
    std::optional<double> preClockTime;  // of the last call, by VeskDGetSocketTime
    std::map<int64_t, engine::Ref<engine::Sprite>> buildingsArray;
    std::map<int64_t, engine::Ref<engine::Sprite>> teamMembersArray;  // by serviceFunctions::getMapKey
    std::vector<engine::Ref<engine::Sprite>> memberSpare;
    engine::Image& image_map = child<engine::Image>("Image_map");
    engine::Button& btnOpTip = child<engine::Button>("Button_opTip");
    engine::Node& nodeBuilding = child("Node_building");
    engine::Node& nodeMember = child("Node_member");
    engine::Node& nodeWar = child("Node_war");

private:
    void tapped(engine::Vec2 onScreen);
    void callTeamTo(Tile tile);
    float shrink() const;
};
