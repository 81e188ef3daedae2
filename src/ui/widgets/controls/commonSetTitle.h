#pragma once
#include "ui/baseView.h"

class commonDropDownBox;

/// Names the set that a screen shows, lets the player pick another one and rename it.
class commonSetTitle : public baseView {
public:
    struct Data {
        int64_t setID = 1;
        int ctype = 1;               // combinationCtrl::COMBINATION_TYPE
        int rtype = 3;               // lordEquipRename::RenameType
        engine::Fn<int64_t> handle;  // another set was picked
    };
    explicit commonSetTitle(engine::Body body = "commonSetTitle");
    void initData(Data data);

private:
    Data data_;
    commonDropDownBox& sets_;
};
