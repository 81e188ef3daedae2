#include "screens/army/militaryFortress/fortressBuffHaveView.h"

#include "base/constants/wholeDefine.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "state/army/militaryFortressCtrl.h"
#include "state/army/militaryFortressRead.h"
#include "ui/nodes/copies.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(fortressBuffHaveView)

fortressBuffHaveView::fortressBuffHaveView() : touchBaseView("fortressBuffHaveView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("fortress_text_01"));
    child<engine::Text>("Text_Tips").setText(i18n("fortress_text_35"));
    child("Node_Single").setVisible(false);
}

void fortressBuffHaveView::initData(int campType) {
    const auto buffs = VeskDGetCtrl<militaryFortressCtrl>().getCampBuffList(campType);
    child<engine::Text>("Text_HeroModulus")
        .setText(i18n(campType == gMilitaryCampType::CHARGE_CAMP ? "fortress_text_16" : "fortress_text_15"));
    constexpr engine::Size line{550, 40};
    fitList(child("ScrollView_item"), line.h * float(buffs.size()));
    auto& list = child("ScrollView_item").attach<commonAutoScrollList>();
    list.setSingleCreate([&single = child("Node_Single")] { return shownCopy(single); });
    list.updateScrollView(line, buffs, [](engine::Node& row, const FortressBuff& buff) {
        const auto [title, value, icon] = militaryFortressRead::getTitleAndValueStr(buff.attrID, buff.attrValue);
        engine::part<engine::Image>(row, "Image_buff").setFrame(icon);
        engine::part<engine::Text>(row, "Text_BuffName").setText(title);
        engine::part<engine::Text>(row, "Text_Modulus").setText(value);
        engine::part(row, "Image_2").setVisible(row.tag % 2 != 0);  // counted from 0: the even rows
    });
}

void fortressBuffHaveView::open(const engine::Value& record) { initData(record.value("campType", gMilitaryCampType::ORDER_CAMP)); }
