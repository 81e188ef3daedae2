#include "screens/seasonalWar/atlantisRecordView.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/seasonalWar/atlantisRecordDetailPop.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "ui/activities/atlantisWarUtil.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/lists/rankMarks.h"

REGISTER_VIEW(atlantisRecordView)

using engine::part;
using engine::Text;

// --- All seasons

atlantisRecordView::atlantisRecordView(engine::Body body)
    : basePanel(std::move(body)), list_(child("Size_ScrollView").attach<commonAutoScrollList>()) {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_node").setTitle(i18n("common_text_3032"));
    single_.setVisible(false);
    list_.setSingleCreate([this] { return shownCopy(single_); });
}

void atlantisRecordView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ATLANTISWAR_REFRESH>(this, [this](auto& answer) {
        if (answer.key != SeasonAnswer::reqHistoryRsp || !node().visible()) return;
        if (answer.err) return;
        const auto* seasons = std::get_if<std::vector<WarSeason>>(&answer.rspdata);
        showSeasons(seasons ? *seasons : std::vector<WarSeason>{});
    });
}

void atlantisRecordView::onEnterPanel() {
    VeskDAskForPage(node(), [] { VeskDGetCtrl<atlantisActivityCtrl>().reqHistory(); });
}

void atlantisRecordView::showSeasons(const std::vector<WarSeason>& seasons) {
    constexpr engine::Size card{640, 500};
    list_.updateScrollView(card, seasons,
                           [](engine::Node& cell, const WarSeason& season) { cell.attach<atlantisRecordSingle>().initData(season); });
}

// --- One season

static std::string dayOf(int64_t time) {
    std::string day = VeskDConverTimeStr(time).substr(0, 10);
    std::ranges::replace(day, '-', '.');
    return day;
}

atlantisRecordSingle::atlantisRecordSingle(engine::Body body) : baseView(std::move(body)) {
    none_.setVisible(false);
    part<Text>(none_, "Text_none").setText(i18n("common_text_480"));
    atlantisWarUtil::playFireAnimation(child("Node_fire"));
}

void atlantisRecordSingle::initData(WarSeason season) {
    season_ = std::move(season);
    std::ranges::stable_sort(season_.rankData, {}, &WarSeason::Place::rank);
    child<Text>("BitmapFontLabel_round").setText(std::to_string(season_.season));
    child<Text>("Text_time").setText(dayOf(season_.activeTime) + directionMarks::after("-") + dayOf(season_.finishTime));
    none_.setVisible(season_.rankData.empty());
    kingdoms_.setVisible(!season_.rankData.empty());
    for (const size_t place : {1, 2, 3}) showKingdom(place);
}

void atlantisRecordSingle::showKingdom(size_t place) {
    const std::string number = std::to_string(place);
    engine::Node& holder = part(kingdoms_, "Node_SingleKing_" + number);
    holder.setVisible(place <= season_.rankData.size());
    if (!holder.visible()) return;
    const WarSeason::Place& record = season_.rankData[place - 1];
    showMedal(part<engine::Sprite>(holder, "Sprite_rank"), int(place));
    part<Text>(holder, "Text_name").setText(serviceFunctions::getKingdomFormatName(record.kingdom.kingdomName, record.kingdom.kid));
    allianceDesRead::getFlagWithParticle(record.kingdom.flag, part(holder, "Node_flag"));
    onPress(part<engine::Button>(holder, "Button_detail"), [season = season_.season, record] {
        const auto details = engine::create<atlantisRecordDetailPop>();
        details->initData({season, record});
        details->show();
    });
}
