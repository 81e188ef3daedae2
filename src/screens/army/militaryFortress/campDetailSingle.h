#pragma once
#include <map>

#include "engine/widget/widgets.h"
#include "ui/basePanel.h"
#include "ui/panels/asking.h"

class buffScrollView;
class heroLockItem;

/// One camp of a fortress: its heroes, and what they give.
class campDetailSingle : public basePanel {
public:
    struct Camp {
        int campType = 0, fortessType = 0;
    };
    explicit campDetailSingle(engine::Body body = "campDetailSingle");
    void initData(const Camp& camp);
    void onMessageListener() override;

private:
    void showHeroes();
    void showBuffs();
    heroLockItem& addPlace();
    void removeHero(int pos, int64_t heroID);
    void chooseHero(int pos) const;

    Camp camp_;
    std::vector<heroLockItem*> places_;
    std::map<int, Asking> removals_;  // by place
    engine::Node& heroes_ = child("Node_HeroSelect");
    engine::Button& detail_ = child<engine::Button>("Button_Detail");
    buffScrollView& buffs_;
};
