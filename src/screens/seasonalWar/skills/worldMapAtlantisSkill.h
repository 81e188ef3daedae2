#pragma once
#include <vector>

#include "engine/list/scrollView.h"
#include "screens/worldMap/atlantisOverlays.h"
#include "ui/basePanel.h"

class worldMapAtlantisSkillSingle;

/// The bar over the seasonal war's battlefield: skills that bosses gave to the player, then those of his five slots.
class worldMapAtlantisSkill : public basePanel, public AtlantisSkillBar {
public:
    explicit worldMapAtlantisSkill(engine::Body body = "worldMapAtlantisSkill");
    void open(const engine::Value&) override { initData(); }
    void initData() override;
    void setStateShow(bool isShow) override;
    void refreshOutWarSingle(int index) override;
    void refreshInWarSingle(int64_t buffId) override;
    void addInWarSingle(int64_t buffId) override;
    void removeInWarSingle(int64_t buffId) override;

private:
    engine::Ref<worldMapAtlantisSkillSingle> makeSingle();
    void arrange();
    void shrinkLeaving();

    std::vector<int64_t> buffIdList_;                                // of bosses' skills, as they stand
    std::vector<engine::Ref<worldMapAtlantisSkillSingle>> singles_;  // those, then the slots
    engine::ScrollView& list_ = child<engine::ScrollView>("ScrollView_skill");
    engine::Image& ground_ = child<engine::Image>("Image_bg");
    engine::Button& open_ = child<engine::Button>("Button_skill");
    engine::Node& line_ = child("Image_line");
    engine::Node& arrow_ = child("Image_arrow");
    const bool arrowFlip_ = arrow_.flippedX();  // while it is open
};
