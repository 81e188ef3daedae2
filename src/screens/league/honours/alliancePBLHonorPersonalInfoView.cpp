/*
 * Shows one star player's card, where he can be praised and can write his own words. A caller that
 * holds the record hands it to initData; open has a season and perhaps a uid, asks for that
 * season's stars and lets rankingCame pick one when the answer arrives. Both ways end in showStar,
 * which redraws the card from star_.
 */
#include "screens/league/honours/alliancePBLHonorPersonalInfoView.h"

#include <algorithm>

#include "base/constants/pyramidWarDef.h"
#include "base/records/scenes.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/league/honours/honourDeclaration.h"
#include "screens/league/honours/honourScreen.h"
#include "screens/league/leagueEntry.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/chat/chatFunctions.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(alliancePBLHonorPersonalInfoView)

using engine::Text;

alliancePBLHonorPersonalInfoView::alliancePBLHonorPersonalInfoView() : touchBaseView("alliancePBLHonorPersonalInfoView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("pyramid_title_12"));
    child("Node_star").setVisible(false);  // until he is known
    child<Text>("Text_note").setText(i18n("pyramid_text_90"));
    child<Text>("Text_praiseTitle").setText(i18n("common_text_2699"));
    // The callback reads star_ when the words are sent, not now: no star has been set at this
    // point.
    words_.initData({i18n("pyramid_text_86"), i18n("pyramid_text_87"), i18n("pyramid_text_88")}, [this](const std::string& words) {
        honour::league().setPlayerContentReq(star_.seasonNum, words, star_.legionId);
        VeskDShowLoading(&node());
    });
    praise_.setTitle(i18n("pyramid_text_120"));
    onPress(praise_, [this] {
        // Disabled before the request goes out, so a second press can't send another. showStar
        // sets the button from checkPadise again, which makes it usable if he doesn't count as
        // praised.
        setUsable(praise_, false);
        askOr([this] { honour::league().pinnaclePraisePraisedReq(star_.uid, star_.seasonNum); }, [this] { showStar(); });
    });
}

void alliancePBLHonorPersonalInfoView::open(const engine::Value& record) {
    star_.uid = record.value("uid", Uid{0});
    star_.seasonNum = record.value("season", honour::finishedSeasons());
    VeskDAskForPage(node(), [season = star_.seasonNum] { honour::league().newGloryRankReq(gGloryRankTypeDef::ALSTAR_PLAYER, season); });
}

void alliancePBLHonorPersonalInfoView::initData(const GloryPlayer& data) {
    star_ = data;
    showStar();
}

void alliancePBLHonorPersonalInfoView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_PBL_GET_RANK_BACK>(this, [this](auto&) { rankingCame(); });
    VeskDAddMessage<MESSAGE_MAINSCEN_NEWDAY>(this, [this](auto&) { showStar(); });  // he can be praised again
}

void alliancePBLHonorPersonalInfoView::rankingCame() {
    const auto* stars = honour::league().getPBLHistoryStars(star_.seasonNum);
    if (!stars) return;
    // Uid 0 stands for no particular star, so the first one is taken. initData then stores his
    // uid, and later answers find the same player even if the order has changed. An empty list
    // gives end() either way and leaves the card as it is.
    const auto found = star_.uid ? std::ranges::find(*stars, star_.uid, &GloryPlayer::uid) : stars->begin();
    if (found != stars->end()) initData(*found);
}

void alliancePBLHonorPersonalInfoView::showStar() {
    child("Node_star").setVisible(true);
    child<Text>("Text_name").setText(leagueEntry::nameOfLegion(star_.abbr, star_.nickName, star_.kid));
    child<Text>("Text_legion").setText(i18n("pyramid_text_119", {{"name", star_.legionName}}));
    child<Text>("Text_power").setText(i18n("common_text_555", {{"count", star_.totalFc}}));
    child<Text>("Text_praise").setText(formatnumberthousands(star_.praiseNum));
    auto& head = widget<commonHead>("CCS_commonHead_head");
    head.setHeadSprite(star_.iconID, star_.avatar);
    head.setPlayerID(star_.uid);
    setUsable(praise_, !honour::league().checkPadise(star_));
    // Even when this is true, words_ offers the edit button only if checkContent finds nothing
    // written yet.
    const bool mayWrite = star_.uid == chatFunctions::getSelfId() && star_.editNum <= 0;
    words_.show(honour::league().checkContent(star_, star_.seasonNum), mayWrite);
    VeskDCloseLoading(&node());
}
