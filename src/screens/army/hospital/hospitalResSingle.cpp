#include "screens/army/hospital/hospitalResSingle.h"

#include "base/constants/gameIDDef.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "state/descriptions/resDesRead.h"
#include "state/items/possessions.h"
#include "ui/dialogs/meteorBuyView.h"
#include "ui/dialogs/resourceBuyView.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(hospitalResSingle)

hospitalResSingle::hospitalResSingle(engine::Body body) : baseView(furnished(std::move(body), "hospitalResSingle")) {
    child<engine::Button>("Panel_button").onClick([this] {
        VeskDPlaySound();
        topUp();
    });
}

void hospitalResSingle::initData(const Need& need, const std::vector<Need>& needResList) {
    need_ = need;
    all_ = needResList;
    child<engine::Image>("Sprite_res").setFrame(resDesRead::getIcon(need.resid));
    auto &needed = child<engine::Text>("Text_need"), &held = child<engine::Text>("Text_have");
    needed.setText(VeskDConvertNumberWithUnit(double(need.rescount)));
    needed.setColour(need.rescount > need.curcount ? colours::missing : colours::value);
    held.setText("\u200E/" + VeskDConvertNumberWithUnit(double(need.curcount)));  // the mark keeps the stroke before the number
    VeskDToCenter(child("Node_res"), 0);
}

void hospitalResSingle::updateResource(const std::vector<Need>& needResList) {
    initData({need_.resid, need_.rescount, ownCount(need_.resid)}, needResList);
}

int64_t hospitalResSingle::returnDeta() const { return ownCount(need_.resid) - need_.rescount; }

void hospitalResSingle::topUp() const {
    std::vector<resourceBuyView::ResNeed> missing;
    for (const Need& need : all_)
        if (need.rescount > need.curcount && need.resid != gIDDef::METEOR_CRYSTAL) missing.push_back({need.resid, need.rescount});
    if (!std::ranges::count(missing, need_.resid, &resourceBuyView::ResNeed::resid)) missing.clear();
    engine::Ref<resourceBuyView> shop = need_.resid == gIDDef::METEOR_CRYSTAL
                                            ? engine::Ref<resourceBuyView>(engine::create<meteorBuyView>())
                                            : engine::create<resourceBuyView>();
    shop->initData(need_.resid, missing);
    shop->show();
}
