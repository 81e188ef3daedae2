#pragma once
#include "screens/city/buildings/cityBuildFunction.h"

/// What is seen of one building: pieces made from the views of its building id. It knows nothing of the realm.
class cityBuildBase : public piecedView {
public:
    void initWithUIType(int64_t bid, int uiType, const ViewNodes* viewNodes = nullptr, std::optional<engine::Vec2> basePos = {});
    void setBasePos(engine::Vec2 basePos);
    void updateNodeOffsetByName(std::string_view nodeName, engine::Vec2 offset);

    virtual void loadView() { loadBaseView(); }
    virtual void loadBaseView();
    void loadBaseViewByBid(int64_t bid);
    const ViewItem* getCfgItemByName(std::string_view nodeName) const { return viewCfg ? viewCfg->find(nodeName) : nullptr; }
    /// Null also when it is there already.
    engine::Node* loadNodeByName(std::string_view nodeName);
    void removeNodeByName(std::string_view nodeName);
    engine::Vec2 getNodePosition(std::string_view nodeName) const;

    void setBuildBid(int64_t value) { bid = value; }
    virtual int64_t getBuildBid() const { return bid; }
    void setBuildIid(int64_t value) { iid = value; }
    void setBuildIndex(int64_t index) { buildIndex = index; }
    int64_t getBuildIndex() const { return buildIndex; }

    void setTextLv(std::string_view lv);
    /// The mark that the building, or its star, can be raised: either flag shows it.
    void setIsCanUpgrade(bool flag);
    void setIsCanUpgradeStar(bool flag);
    virtual void showGlow() { loadNodeByName("buildGlow"); }
    void showZAnimation();  // it rests
    void hideZAnimation();

    const ViewCfg* viewCfg = nullptr;
    int64_t bid = 0, iid = 0, buildIndex = 0;
    bool isCanUpgrade = false, isCanUpgradeStar = false;

protected:
    /// The frame that its main picture shows.
    virtual std::string pictureOf(const ViewItem& item) const { return item.nodeImg; }

private:
    engine::Node* place(const ViewItem& item);
    void showUpgradeMark();
};
