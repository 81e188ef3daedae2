#include "screens/arena/arenaPriceShowView.h"

#include "base/constants/arenaDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "engine/text/language.h"
#include "screens/arena/arenaPriceView.h"
#include "state/arena/arenaltCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/rewardTiles.h"

REGISTER_VIEW(arenaPriceShowView)

using engine::part;
using engine::Text;

arenaPriceShowView::arenaPriceShowView() : touchBaseView("arenaPriceShowView"), list_(child<engine::VirtualList>("ScrollView_content")) {
    constexpr float dutchSize = 20;  // its words are long
    auto& about = child<Text>("Text_des");
    about.setText(i18n("arena_text_19"));
    if (engine::language() != "nl") return;
    engine::TextStyle style = about.style();
    style.size = dutchSize;
    about.setStyle(style);
}

void arenaPriceShowView::open(const engine::Value& record) {
    const auto* section = arenaltCtrl::sectionGraded(record.value("blockID", 1));
    section ? initData(record.value("battleType", gArenaBattleType::ARENA_LOCAL), section->grading, section->index)
            : refuseRecord("no such section");
}

void arenaPriceShowView::initData(int battleType, int blockID, int index) {
    if (const auto* section = arenaltCtrl::getSubSectionList(index))
        widget<commonPopBox>("CCS_commonPopBox_bg")
            .setTitleName(
                i18n(battleType == gArenaBattleType::ARENA_LOCAL ? "arena_title_03" : "arena_title_04", {{"group", i18n(section->name)}}));
    const auto prizes = arenaltCtrl::getRewardByType(battleType, blockID);
    list_.setSource({.count = [count = int(prizes.size())] { return count; },
                     .measure = [](int) { return arenaPriceView::rowSize; },
                     .make = [this](int) { return shownCopy(template_); },
                     .fill =
                         [prizes](engine::Node& row, int i) {
                             const auto& [first, last] = prizes[size_t(i)].ranking;
                             const std::string ranks =
                                 first == last ? formatnumberthousands(first)
                                               : formatnumberthousands(first) + directionMarks::after("-") + formatnumberthousands(last);
                             part<Text>(row, "Text_propTitle").setText(i18n("common_text_617", {{"num", ranks}}));
                             showRewardTiles(part(row, "Node_items"), prizes[size_t(i)].award, arenaPriceView::prizes);
                         }});
    list_.refresh(engine::VirtualList::Hold::Start);
}
