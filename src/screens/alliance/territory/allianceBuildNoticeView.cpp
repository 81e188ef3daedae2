#include "base/constants/allianceTerritoryDef.h"
#include "base/constants/mapDef.h"
#include "base/records/alliance.h"
#include "base/text/i18n.h"
#include "engine/widget/widgets.h"
#include "screens/alliance/territory/allianceBuildMainSingle.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceQuery.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/touchBaseView.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

/// What a building is that belongs to any alliance, and the way to that alliance's card.
class allianceBuildNoticeView : public touchBaseView {
public:
    allianceBuildNoticeView();
    /// Without a kingdom the card stays closed.
    void initData(int64_t buildID, int64_t aid, int64_t kid);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void askForOwner();
    int64_t aid_ = 0, kid_ = 0;
};
REGISTER_VIEW(allianceBuildNoticeView)

allianceBuildNoticeView::allianceBuildNoticeView() : touchBaseView("allianceBuildNoticeView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").showCard();
    auto& info = child<engine::Button>("Button_info");
    info.setTitle(i18n("common_text_082"));
    onPress(info, [this] { askForOwner(); });
}

void allianceBuildNoticeView::open(const engine::Value& record) {
    initData(record.value("buildID", int64_t{gAllianceBuilding::FORT}), record.value("aid", int64_t{0}), record.value("kid", int64_t{0}));
}

void allianceBuildNoticeView::initData(int64_t buildID, int64_t aid, int64_t kid) {
    aid_ = aid, kid_ = kid;
    const bool isAltar = buildID == gMapAllianceBuildType::subTypeAllianceAltar;
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(allianceDesRead::getBuildName(buildID));
    allianceBuildMainSingle::showPicture(child<engine::Image>("Image_build"), buildID, {360, 160});  // above the words
    child<engine::Text>("Text_des").setText(isAltar ? i18n("alliance_beast_text_21") : allianceDesRead::getBuildDes(buildID));
}

void allianceBuildNoticeView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_REQ_INFO_BACK>(this, [this](auto& answer) {
        if (answer.clientData.from != className()) return;
        if (answer.alliance) VeskDOpenPanel("allianceInfoView", {{"aid", answer.alliance->aid}});
        closePanel();
    });
}

void allianceBuildNoticeView::askForOwner() {
    if (kid_) VeskDGetCtrl<allianceQuery>().reqAllianceInfo(kid_, aid_, {.from = std::string(className())});
}
