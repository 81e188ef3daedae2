#pragma once
#include <set>

#include "screens/worldMap/worldMapMiniMapBase.h"
#include "state/worldMap/kingdomMapCtrl.h"

struct AtlantisBuild;

/// The mark of a building, a boss or (1) an ally's city. Empty: it isn't shown.
std::string getSpriteImageName(int64_t buildId, std::string_view colour = "white");
std::string_view colourOfMark(kingdomMapCtrl::Side side);
/// What the shown map has there now; none: the boss hasn't risen.
std::optional<MapObject> standingAt(const AtlantisBuild& build);

/// The battlefield in small: its buildings by their owners, the bosses that the player's camp fights, his allies and the goals of their
/// marches. It is drawn once; who may command also calls his camp to a point of it.
class atlantisWarMiniMap : public worldMapMiniMapBase {
public:
    atlantisWarMiniMap();
    void onMessageListener() override;
    void setOpType(OP_TYPE type, bool showOnButton = true) override;
    static TileArea campsAndBetween();  // what the picture shows

protected:
    void initWidget() override;
    void initView() override;
    TileArea shownTiles() const override;
    void reqNotifyFocusPos(Tile subPoint, int64_t mapId) override;
    void showFocusPosInCdMsgTip() override;

private:
    void initBuildings();
    void initQueueData();
    void clearQueueData();
    void setSpriteStateRed(int64_t buildId);
    void addMiaozhunEffect(Tile point, int size);
    void addTeamMember(Tile city);
    void removeTeamMember(Tile city);

    std::set<int64_t> swinkleBuildList, swinklePlayerList;  // what blinks as the goal of a march: builds, and members by their keys
    engine::Ref<engine::Node> aim_;
};
