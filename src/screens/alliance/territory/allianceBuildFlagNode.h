#pragma once
#include "engine/list/virtualList.h"
#include "screens/alliance/territory/allianceBuildMainSingle.h"

/// The flags of the alliance: how many there are, the way to the next one, those that are being built, and who has worked at most.
class allianceBuildFlagNode : public baseView {
public:
    explicit allianceBuildFlagNode(engine::Body body = "allianceBuildFlagNode");
    void initData(std::vector<FlagOwner> owners);
    void open(const engine::Value& record) override;
    /// With the flags that are being built now, and those who built some.
    static float heightFor(size_t flagsAtWork, size_t owners);

private:
    void showFlagsAtWork();
    void fillOwner(engine::Node& row, int index) const;
    void build();

    std::vector<FlagOwner> owners_;
    size_t flagsAtWork_ = 0;
    std::vector<engine::Ref<allianceBuildMainSingle>> flagRows_;  // kept for the next flags
    engine::Node& content_ = child("Node_content");
    engine::Node& atWork_ = child("Node_building");
    engine::Node& ranking_ = child("Node_base");
    engine::Button& build_ = child<engine::Button>("Button_build");
    engine::VirtualList& members_ = child<engine::VirtualList>("ScrollView_member");
    engine::Node& pattern_ = child("Image_member");
};
