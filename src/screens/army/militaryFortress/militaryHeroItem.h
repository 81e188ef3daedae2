#pragma once
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

/// One hero as the fortress shows him: portrait, class, level, rarity and what keeps him busy; or a question mark for nobody.
class militaryHeroItem : public basePanel {
public:
    struct Extra {
        float scale = 1;
        engine::Fn<int64_t> addHandler;  // he was picked; without it the card can't be tapped
        bool canShowStatus = false;
    };
    explicit militaryHeroItem(engine::Body body = "militaryHeroItem");
    void initData(int64_t heroID, const Extra& extra);  // 0: nobody
    void initData(int64_t heroID) { initData(heroID, Extra()); }
    void setNoneHero(bool isNone);
    void setChoosed(bool chosen);
    int64_t getHeroID() const { return heroID_; }

private:
    void pick();
    void tint(bool isGrey);

    int64_t heroID_ = 0;
    Extra extra_;
    bool isGarrisoned_ = false, isChosen_ = false;
    engine::Button& add_ = child<engine::Button>("Button_add");
    engine::Node& chosenMark_ = child("Sprite_None");
    engine::Node& statusPlate_ = child("frame_lmrfd_hszz");
    engine::Text& status_ = child<engine::Text>("Text_Status");
};
