#pragma once
#include <map>

#include "base/settings.h"
#include "screens/city/buildings/cityBuildViewDef.h"
#include "ui/baseView.h"

namespace Config {
inline constexpr Setting<bool> mainCityView_guideBuildLegendMonument{"Game:mainCityView:guideBuildLegendMonument~bool",
                                                                     engine::Scope::Player};
}  // namespace Config

/// Groups of the city that pieces of many buildings share, by their keys.
using ViewNodes = std::map<std::string, engine::Node*, std::less<>>;

/// A building, or a bubble over one: a view made of pieces that it keeps by their names.
class piecedView : public baseView {
public:
    piecedView();
    engine::Node* getNode(std::string_view nodeName) const;
    template <class T>
    T* getNode(std::string_view nodeName) const {
        return dynamic_cast<T*>(getNode(nodeName));
    }
    void onExitOther() override {}

    ViewNodes viewNodes;
    engine::Vec2 basePos{0};  // in the groups
    int uiType = 0;           // cityBuildConstDef::uiType; bubbles have none
    struct Relied {
        engine::Ref<engine::Node> node;
        engine::Vec2 offset;
    };
    std::vector<Relied> tblNodeRelyOn;  // pieces in groups, which follow basePos
    std::map<std::string, engine::Ref<engine::Node>, std::less<>> pieces;
    engine::Node* above = nullptr;  // what the buildings before it don't hide: its level first, and how it sleeps

    void udpateViewWithBasePos();  // its pieces in the groups follow it
    void removeNodeRelyOn();       // takes them out of the groups

    /// Its signs move to that layer, over all buildings; there is a better place for its level than the usual one.
    void raiseSigns(engine::Node& layer, engine::Vec2 levelOffset);
    engine::Node& placeOf(std::string_view nodeName);  // of a piece that joins no group
    void removeFromCity();
};

/// What the city's buildings share, and what the city remembers between two visits.
namespace cityBuildFunction {
/// Puts a piece into the city's group that its item names, or below its owner; a motion (`node` null) runs on the owner.
void loadNodeForParent(piecedView& parent, engine::Ref<engine::Node> node, const ViewItem& item);
void updateViewWithBasePos(piecedView& parent);
void addToRelyOnTable(std::vector<piecedView::Relied>& list, engine::Ref<engine::Node> node, engine::Vec2 offset);
void removeFromRelyOnTable(std::vector<piecedView::Relied>& list, const engine::Node* node);

/// Strictly inside of a quadrilateral given clockwise.
bool isPointInPolygon(engine::Vec2 p, engine::Vec2 l, engine::Vec2 t, engine::Vec2 r, engine::Vec2 b);
/// Whether a point of the screen lies in the diamond that fills the node.
bool isTouchPointInBuildTile(engine::Vec2 touchPoint, const engine::Node& btn);

struct Camera {
    engine::Vec2 pos;   // point of the ground in the middle of the screen
    bool isFirstLogin;  // true once after each login
    float scale;
};
void setCurrentMainCityPos(engine::Vec2 pos, float viewScale);
Camera getCurrentMainCityPos(engine::Vec2 defaultPos);
void setIsFirstLogin(bool value);
engine::Vec2 getTransformedPos(engine::Vec2 curPos, float curScale, float targetScale);
void removeAll();                     // another player logs in
inline bool isNeedFirstFight = true;  // who has not seen the opening battle shall: MyApp leaves that to real play

/// The way of trained soldiers from that site, in the city of the player's faction; empty when none leads from there. z: a layer.
std::vector<engine::Vec3> GetTroopCCPointsByIndex(int64_t index);

bool getHasCargo();  // goods for the time that was played
bool getHasWuzi();   // supplies for today's login
bool getHasCelebrationGift();
bool getHasLeisureFreeTime();  // free entries to the pyramid
struct MonthlyCard {
    bool hasGift = false, hasBuy = false, hasGot = false;
};  // on offer, one is bought, today's share of one was taken
MonthlyCard getMonthlyCard();
/// True once after somebody has asked for it.
bool getGuideBuildLegendMonument();
}  // namespace cityBuildFunction
