#include "screens/alliance/embassy/embassyViewSingle.h"

#include "base/constants/allianceDef.h"
#include "base/constants/buildDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "state/city/buildFacts.h"
#include "state/city/cityltCtrl.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/descriptions/collegeDesRead.h"
#include "state/descriptions/publicRead.h"
#include "state/research/technologyCtrl.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"

REGISTER_VIEW(embassyViewSingle)

namespace {
std::string workOf(const HelpRequest& request) {
    switch (request.helpTp) {
        case gAHelpType::BUILD_UPGRADE: {
            const auto level = VeskDGetBuildWarLv(request.blv);
            return i18n(level.isShowWarLv ? "common_text_4123" : "common_text_580",
                        {{"name", buildDescribeRead::getName(request.bid)}, {"level", level.des}});
        }
        case gAHelpType::CURE_ARMY:
            return i18n("common_text_703");
        case gAHelpType::TECH_RESEARCH:
            return i18n(VeskDGetCtrl<technologyCtrl>().isProcessTech(request.techid) ? "Soldiers_armor_text_56" : "common_text_581",
                        {{"name", collegeDesRead::getName(request.techid)}});
        case gAHelpType::FORGING_EQUIP:
            return i18n("common_text_1263", {{"name", publicRead::getName(request.equipid)}});
        default:
            if (request.bid == BUILDID::STAR_BRAVE_STATUE)
                return i18n("common_text_4300", {{"name", cityltCtrl::getStarBraveStatueLvStr(request.starLv)}});
            return i18n("common_text_4299", {{"name", buildDescribeRead::getName(request.bid)}, {"level", request.starLv}});
    }
}
}  // namespace

embassyViewSingle::embassyViewSingle(engine::Body body) : baseView(furnished(std::move(body), "embassyViewSingle")) {
    button_.setTitle(i18n("common_text_037"));
    button_.onClick([this] {
        VeskDPlaySound();
        help_(request_.uid, request_.queueTp);
    });
}

void embassyViewSingle::initData(const HelpRequest& request, bool isMe) {
    request_ = request;
    child<engine::Image>("Image_row").setFrame(isMe ? "row_own" : "row");
    child<engine::Text>("Text_name").setText(request.nickName);
    widget<commonHead>("CCS_commonHead_head").setHeadSprite(request.iconID, request.avatar);
    child<engine::Text>("Text_content").setText(workOf(request));
    child<engine::Text>("Text_progress").setText(i18n("common_text_582", {{"cur", request.curHp}, {"max", request.totalHp}}));
    child<engine::ProgressBar>("LoadingBar_progress").setPercent(request.totalHp ? 100 * float(request.curHp) / float(request.totalHp) : 0);
    button_.setVisible(!isMe && !request.isDone());
    auto& saved = child<engine::Text>("Text_time");
    saved.setVisible(isMe);
    saved.setText(i18n("common_text_4312", {{"time", durationInWords(request.reduceTime * request.curHp)}}));
}
