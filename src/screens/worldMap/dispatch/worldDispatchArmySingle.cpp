#include "screens/worldMap/dispatch/worldDispatchArmySingle.h"

#include <array>

#include "base/text/format.h"
#include "engine/list/virtualList.h"
#include "engine/scene/part.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonArmySingle.h"
#include "ui/widgets/controls/commonSlider.h"

REGISTER_VIEW(worldDispatchArmySingle)

worldDispatchArmySingle::worldDispatchArmySingle(engine::Body body) : baseView(furnished(std::move(body), "worldDispatchArmySingle")) {
    slider_.setSliderCallBack([this](int64_t count) {
        if (!isFilling_) changed_(Wanted{kind_.armyid, kind_.curCount = count});
    });
    child<engine::Button>("Button_soldier").onClick([this] {
        VeskDPlaySound();
        VeskDOpenPanel("soldiersInfoTipView", {{"armyId", kind_.armyid}});
    });
}

void worldDispatchArmySingle::listChoice(engine::VirtualList& list, TroopChoice& choice, const engine::Fn<>& changed) {
    list.setSource({.count = [&choice] { return int(choice.kinds().size()); },
                    .measure = [](int) { return size; },
                    .make =
                        [&choice, changed](int) {
                            const auto row = engine::create<worldDispatchArmySingle>();
                            row->setSliderChangeBack([&choice, changed](Wanted wanted) {
                                choice.choose(wanted.armyid, wanted.armycount);
                                changed();
                            });
                            return engine::Ref<engine::Node>(&row->node());
                        },
                    .fill = [&choice](engine::Node& row,
                                      int index) { row.attach<worldDispatchArmySingle>().initData(choice.kinds()[size_t(index)]); }});
}

void worldDispatchArmySingle::showChoice(const engine::VirtualList& list, const TroopChoice& choice) {
    for (engine::Node* row : list.cells()) row->attach<worldDispatchArmySingle>().initData(choice.kinds()[size_t(row->tag)]);
}

/// Numbers run from left to right in Arabic too.
void worldDispatchArmySingle::showTotal(engine::Node& figures, const TroopChoice& choice) {
    auto &count = part<engine::Text>(figures, "Text_count"), &most = part<engine::Text>(figures, "Text_countTotal");
    count.setText(directionMarks::around(formatnumberthousands(choice.total()) + "/"));
    most.setText(formatnumberthousands(choice.capacity()));
    if (VeskDFIsRA()) VeskDAlignNodeArrayOnBeginX(0, std::array<engine::Node*, 2>{&count, &most}, false);
    else VeskDAlignNodeArrayOnBeginX(count.parent()->size().w, std::array<engine::Node*, 2>{&most, &count}, true);
}

void worldDispatchArmySingle::initData(const TroopChoice::Kind& kind) {
    const bool isSameTroop = kind.armyid == kind_.armyid && kind.armycount == kind_.armycount;
    kind_ = kind;
    if (isSameTroop) slider_.updateSlier(kind.curCount, {.notBack = true});
    else updateView();
}

void worldDispatchArmySingle::updateView() {
    troop_.initData({.id = kind_.armyid, .num = kind_.armycount});
    isFilling_ = true;
    slider_.initData({.maxValue = double(kind_.armycount), .minValue = 0, .curValue = double(kind_.curCount), .openEditBox = true});
    isFilling_ = false;
}

void worldDispatchArmySingle::setCurVal(int64_t count) { slider_.updateSlier(count); }
