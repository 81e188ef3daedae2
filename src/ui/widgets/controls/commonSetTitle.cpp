#include "ui/widgets/controls/commonSetTitle.h"

#include "engine/object/value.h"
#include "engine/widget/widgets.h"
#include "state/player/combinationCtrl.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/controls/commonDropDownBox.h"

REGISTER_VIEW(commonSetTitle)

commonSetTitle::commonSetTitle(engine::Body body)
    : baseView(furnished(std::move(body), "commonSetTitle")), sets_(widget<commonDropDownBox>("CCS_commonDropDownBox_sets")) {
    sets_.setSelectSingleTarget("Image_select");
    sets_.addEventListener([this](int set) {
        if (set != data_.setID && data_.handle) data_.handle(set);
    });
    onPress(child<engine::Button>("Button_rename"), [this] {
        VeskDOpenPanel("lordEquipRename", {{"setID", data_.setID}, {"renameType", data_.rtype}});
    });
}

void commonSetTitle::initData(Data data) {
    data_ = std::move(data);
    std::vector<commonDropDownBox::Entry> entries;
    for (int set = 1; set <= combinationCtrl::mostSets; ++set)
        entries.push_back({VeskDGetCtrl<combinationCtrl>().getSetName(data_.ctype, set), set});
    sets_.setChooseTag(int(data_.setID));
    sets_.initData({.maxHeight = 330, .childSize = {0, 44}, .childData = std::move(entries)});
}
