#include "screens/alliance/settings/changeAllianceLanguageNode.h"

#include "screens/alliance/settings/changeAllianceLanguageSingle.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceSetting.h"
#include "ui/viewClass.h"

REGISTER_VIEW(changeAllianceLanguageNode)

namespace {
int ownAllianceLanguage() { return int(VeskDGetCtrl<allianceMgr>().getAlliance().value_or(Alliance()).language); }
}  // namespace

changeAllianceLanguageNode::changeAllianceLanguageNode(engine::Body body) : baseView(std::move(body)) { initScroll(); }

void changeAllianceLanguageNode::initScroll() {
    using Row = changeAllianceLanguageSingle;
    Row::Grid grid;
    const float height = std::max(scroll_.size().h, grid.rowsApart * float(Row::rowsOfGrid()));
    scroll_.setContentSize({grid.width, height});
    grid.first = {500, height};
    rows_ = Row::addGrid(scroll_.content(), grid, [this](Row&, int lid, bool) {
        tickOnly(lid);
        askOr([=] { VeskDGetCtrl<allianceSetting>().reqModifyLanguage(lid); }, [this] { tickOnly(ownAllianceLanguage()); });
    });

    const int language = ownAllianceLanguage();
    tickOnly(language);
    if (const auto own = std::ranges::find(rows_, language, &Row::languageID); own != rows_.end())
        scroll_.scrollToPercent(100 * (height - (*own)->node().position().y) / height);
}

void changeAllianceLanguageNode::tickOnly(int lid) {
    for (changeAllianceLanguageSingle* row : rows_) row->setCheck(row->languageID() == lid);
}
