/*
 * Lists what the statue gains with its next star level, one row for each gain, below a title that
 * names that level. The rows are copies of the template single_, which the constructor hides so
 * that only the copies show.
 */
#include "app/game/buildPanels/buildStatueBraveNextLvInfo.h"

#include "app/common/helpers/playerFacts.h"
#include "app/common/nodes/arrange.h"
#include "app/common/nodes/copies.h"
#include "app/common/nodes/mirroring.h"
#include "app/constdef/buildDef.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/viewClass.h"
#include "engine/list/scrollView.h"
#include "engine/scene/part.h"
#include "state/city/buildMoreInfoRead.h"
#include "state/city/cityltCtrl.h"

REGISTER_VIEW(buildStatueBraveNextLvInfo)

buildStatueBraveNextLvInfo::buildStatueBraveNextLvInfo() : touchBaseView("buildStatueBraveNextLvInfo") { single_.setVisible(false); }
void buildStatueBraveNextLvInfo::open(const engine::Value&) { initData(BUILDID::STAR_BRAVE_STATUE); }

void buildStatueBraveNextLvInfo::initData(int64_t bid) {
    const int stars = VeskDGetBuildStarLv(bid);
    // The title names the level to come: with 3 stars now it asks for the text of 4.
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(cityltCtrl::getStarBraveStatueLvStr(stars + 1));
    initUpgradeDes(bid);
}

void buildStatueBraveNextLvInfo::initUpgradeDes(int64_t bid) {
    constexpr float lineHeight = 32, least = 215, begin = 45, width = 500, gap = 10;
    const auto gains = buildMoreInfoRead::getUpgradeStatueBraveInfoData(bid, 0);
    auto& list = child<engine::ScrollView>("ScrollView_des");
    list.content().removeChildren();
    // The content never gets lower than 215: 5 gains need 160 and get 215, while 8 gains get 256.
    list.setContentSize({list.size().w, std::max(least, lineHeight * float(gains.size()))}, engine::ScrollView::Hold::Top);
    float top = list.contentSize().h;
    for (const auto& gain : gains) {
        engine::Node& line = list.content().add(shownCopy(single_));
        line.setAnchor({0, 0});
        // Rows are placed by their lower left corner from the top down, so in a content 215 high
        // the first stands at 183 and the second at 151.
        line.setPosition({0, top -= lineHeight});
        const std::pair<std::string_view, std::string_view> texts[] = {
            {"Text_title", gain.title}, {"Text_value", gain.value}, {"Text_Addvalue", gain.plusValue}};
        std::vector<engine::Node*> parts;
        for (const auto& [name, text] : texts) {
            auto& part = engine::part<engine::Text>(line, name);
            part.setText(text);
            parts.push_back(&part);
        }
        // In the mirrored layout the row begins at the right, at 500 - 45 = 455.
        VeskDAlignNodeArrayOnBeginX(VeskDFIsRA() ? width - begin : begin, parts, VeskDFIsRA(), gap);
    }
}
