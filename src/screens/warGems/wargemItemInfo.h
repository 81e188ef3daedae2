#pragma once
#include "engine/widget/widgets.h"
#include "screens/warGems/gemParts.h"
#include "ui/baseView.h"

/// What a gem gives, under its row in the gem bag, with a button that merges it or puts it into the chosen hole.
class wargemItemInfo : public baseView {
public:
    struct Data {
        ItemId id = 0;
        int column = 0;
        bool isComposite = false;           // the button merges
        std::optional<GemHoleRecord> hole;  // into which the button puts it
    };
    explicit wargemItemInfo(engine::Body body = "wargemItemInfo");
    void initData(const Data& data);

    engine::Button& btnUse = child<engine::Button>("Button_use");

private:
    void merge() const;
    void inlay() const;

    Data tableItem;
    engine::Text& text_ = child<engine::Text>("Text_des");
    engine::Node& arrow_ = child("Image_arr");
};
