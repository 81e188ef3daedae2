#include "screens/army/militaryFortress/campTotalBuffView.h"

#include <fmt/format.h>

#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/army/militaryFortress/buffScrollView.h"
#include "screens/army/militaryFortress/campTabs.h"
#include "state/army/militaryFortressCtrl.h"
#include "state/army/militaryFortressRead.h"
#include "ui/nodes/copies.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(campTotalBuffView)

campTotalBuffView::campTotalBuffView() : touchBaseView("campTotalBuffView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("fortress_text_01"));
    child("Node_Single").setVisible(false);
    child("ScrollView_item").attach<commonAutoScrollList>().setSingleCreate([&single = child("Node_Single")] { return shownCopy(single); });
    initCampTabs(widget<commonTabBtnEX>("CCS_commonTabBtnEX"), {534, 56}, [this](int campType) { showCamps(campType); });
}

void campTotalBuffView::showCamps(int campType) {
    child("ScrollView_item")
        .attach<commonAutoScrollList>()
        .updateScrollView({532, 150}, std::vector<int>{1, 2, 3, 4}, [campType](engine::Node& row, int fortessType) {
            engine::part<engine::Text>(row, "Text_Camp_Title").setText(i18n(militaryFortressRead::getFortessTitle(fortessType)));
            engine::part<engine::Image>(row, "icon_camp").setFrame(fmt::format("icon_jjys_{:02}.png", fortessType));
            const auto given = VeskDGetCtrl<militaryFortressCtrl>().getBuffList(fortessType, campType);
            const bool isFull = given.size() > 4;  // there are up to six, and all fit
            auto& buffs = engine::part(row, "ScrollView_Buff").attach<buffScrollView>();
            buffs.list().setBounce(false);
            buffs.setProportion(0.75f);
            buffs.resetScroll();  // another tab's rows may be of the other size
            buffs.setBuffFontSize(isFull ? 15 : 18);
            buffs.setEmptyText(i18n("fortress_text_19"));
            buffs.updateScrollView({260, isFull ? 21.f : 31.f}, given);
        });
}
