/*
 * Fills the fixed rows of the layout with alliances that can be joined at once, and sends a join
 * request from a row's button. The button doesn't wait for the outcome: a member update message
 * brings it, and the listener then closes the panel with a tip if the player has an alliance, or
 * fills the rows anew if not.
 */
#include "app/game/allianceView/allianceCreateView/allianceJoinView.h"

#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/sound.h"
#include "app/common/text/format.h"
#include "app/common/text/i18n.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/viewClass.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "state/alliance/allianceMgr.h"
#include "state/city/cityCtrl.h"
#include "state/kingdom/alliances.h"

REGISTER_VIEW(allianceJoinView)

using engine::part;

allianceJoinView::allianceJoinView() : touchBaseView("allianceJoinView") {
    bindBtnClose();
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("alliance_text_join_title"));
    refresh();
}

void allianceJoinView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_MEMBER_UPDATE>(this, [this](auto&) {
        const auto own = VeskDGetCtrl<allianceMgr>().getAllianceInfo();
        if (!own) return refresh();
        VeskDShowMsgTip(i18n("alliance_text_joined", {{"name", own->name}}));
        closePanel();
    });
}

void allianceJoinView::refresh() {
    int number = 0;
    std::vector<Alliance> open;
    // Public alliances with a free place are kept; one with 50 of 50 members is left out.
    for (const int64_t aid : alliancesOf(Realm::running(), 1))
        if (const auto each = *VeskDGetCtrl<allianceMgr>().getAlliance(aid);
            each.recruitType == "public" && each.memberCount < each.limitCount)
            open.push_back(each);
    // Rows count from Node_alliance1, and alliances for which the layout has no row are passed
    // over.
    for (const Alliance& alliance : open)
        if (engine::Node* row = node().find("Node_alliance" + std::to_string(++number))) fill(*row, alliance);
}

void allianceJoinView::fill(engine::Node& row, const Alliance& alliance) {
    part<engine::Image>(row, "Image_flag").setFrame("alliance_flag_0" + std::to_string(alliance.flag) + ".png");
    part<engine::Text>(row, "Text_name").setText(formatPlayerName(alliance.abbr, alliance.name));
    part<engine::Text>(row, "Text_manifesto").setText(alliance.manifesto);
    part<engine::Text>(row, "Text_members")
        .setText(i18n("alliance_text_members", {{"num", alliance.memberCount},
                                                {"max", alliance.limitCount},
                                                {"power", VeskDConvertNumberWithUnit(double(alliance.totalBattle))}}));
    auto& join = part<engine::Button>(row, "Button_join");
    join.setTitle(i18n("alliance_text_join"));
    // The id and the level are copied, since the alliance lies in a local list of refresh() that
    // is gone when the click comes.
    join.onClick([aid = alliance.aid, level = alliance.joinLevel] {
        VeskDPlaySound();
        // A castle level equal to the demand is enough: for 10, level 9 gets the tip and level 10
        // sends the request.
        if (VeskDGetCtrl<cityCtrl>().getCastleLevel() < level) VeskDShowMsgTip(i18n("common_text_2417", {{"level", level}}));
        else VeskDGetCtrl<allianceMgr>().reqJoinAlliance(aid);
    });
}
