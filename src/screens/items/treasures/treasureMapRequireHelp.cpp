#include "screens/items/treasures/treasureMapRequireHelp.h"

#include "base/records/items.h"
#include "base/records/scenes.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "base/text/legible.h"
#include "base/text/richText.h"
#include "state/alliance/allianceMgr.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/treasures/collectSalaryCtrl.h"
#include "state/items/treasures/fragmentWishes.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(treasureMapRequireHelp)

treasureMapRequireHelp::treasureMapRequireHelp() : touchBaseView("treasureMapRequireHelp") {
    widget<commonPopBox>("CCS_commonPopBox_bg")
        .setTitleName(i18n(VeskDGetCtrl<allianceMgr>().hasJoinAlliance() ? "treasuremap_text_11" : "treasuremap_text_callKingdom"));
    sure_.setTitle(i18n("common_text_204"));
    sure_.onClick([this] {
        VeskDPlaySound();
        VeskDGetCtrl<collectSalaryCtrl>().reqGetRequestData(fragmentID_);
        closePanel();
    });
}

void treasureMapRequireHelp::open(const engine::Value&) {
    const auto& map = collectSalaryRead::getTreasureMapInfo().front();
    initData(map, map.fragment.front());
}

void treasureMapRequireHelp::onMessageListener() {
    VeskDAddMessage<MESSAGE_COLLECT_RANK_MESSAGE>(this, [this](auto& change) {
        if (change.subMsg == CollectChange::notify) showCount();
    });
    VeskDAddMessage<MESSAGE_MAINSCEN_NEWDAY>(this, [this](auto&) { showCount(); });
}

void treasureMapRequireHelp::initData(const collectSalaryRead::TreasureMap& mapInfo, ItemId fragmentID) {
    fragmentID_ = fragmentID;
    child<engine::Text>("Text_Info")
        .setMarkup(
            i18n_html("treasuremap_text_01",
                      {{"name1", i18n(mapInfo.name), {.colour = legible(itemDesRead::getColor(mapInfo.treasureMapID), COLOR3::WHITE)}},
                       {"name2", itemDesRead::getName(fragmentID), {.colour = legible(itemDesRead::getColor(fragmentID), COLOR3::WHITE)}}},
                      {.colour = COLOR3::WHITE}));
    showCount();
}

void treasureMapRequireHelp::showCount() {
    constexpr int MAX_REQUST = FragmentAsking::mostPerDay;
    const int made = VeskDGetCtrl<collectSalaryCtrl>().getAlreadyRequestNums();
    const bool isOpen = made < MAX_REQUST;
    setUsable(sure_, isOpen);
    count_.setColour(isOpen ? colours::quiet : colours::missing);
    count_.setText(i18n("treasuremap_text_12", {{"num1", made}, {"num2", MAX_REQUST}}));
}
