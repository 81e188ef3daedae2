#include "screens/army/militaryFortress/campHeroDetailBuffView.h"

#include "base/constants/wholeDefine.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/army/militaryFortress/buffScrollView.h"
#include "screens/army/militaryFortress/militaryHeroItem.h"
#include "state/army/militaryFortressCtrl.h"
#include "state/army/militaryFortressRead.h"
#include "ui/nodes/copies.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(campHeroDetailBuffView)

campHeroDetailBuffView::campHeroDetailBuffView() : touchBaseView("campHeroDetailBuffView") { child("Node_Single").setVisible(false); }

void campHeroDetailBuffView::initData(int fortessType, int campType) {
    using namespace militaryFortressRead;
    widget<commonPopBox>("CCS_commonPopBox_bg")
        .setTitleName(i18n("fortress_text_04", {{"name1", i18n(getFortessTitle(fortessType))}, {"name2", i18n(getCampTitle(campType))}}));
    const auto heroes = VeskDGetCtrl<militaryFortressCtrl>().getHeroList(fortessType, campType);
    const std::vector<std::pair<int, int64_t>> rows(heroes.begin(), heroes.end());

    auto& list = child("ScrollView_item").attach<commonAutoScrollList>();
    list.setSingleCreate([&single = child("Node_Single")] { return shownCopy(single); });
    constexpr engine::Size size{536, 130};
    fitList(list.node(), size.h * float(rows.size()));
    list.updateScrollView(size, rows, [=](engine::Node& row, const std::pair<int, int64_t>& hero) {
        const auto& [pos, heroID] = hero;
        auto& buffs = engine::part(row, "ScrollView_Buff").attach<buffScrollView>();
        buffs.setProportion(0.7f);
        buffs.updateScrollView({300, 35}, VeskDGetCtrl<militaryFortressCtrl>().getBuffByHeroPos({fortessType, campType, pos, heroID}));
        engine::part(row, "CCS_militaryHeroItem").attach<militaryHeroItem>().initData(heroID);
    });
}

void campHeroDetailBuffView::open(const engine::Value& record) {
    initData(record.value("fortessType", 1), record.value("campType", gMilitaryCampType::ORDER_CAMP));
}
