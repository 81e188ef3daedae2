/*
 * Lists the star players of a season in three columns, to be praised or looked at more closely,
 * while the first three speak in a looping tip. initData stores the season, asks for its stars and
 * draws what is remembered at once; the ranking message and a new day draw again through
 * showStars. The tip takes room from the list, so hasTips_ remembers which of the two layouts is
 * in place.
 */
#include "screens/league/honours/alliancePBLHonorPersonalRankView.h"

#include "base/constants/pyramidWarDef.h"
#include "base/records/scenes.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/action/action.h"
#include "engine/layout/styles.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "screens/league/honours/alliancePBLHonorPersonalInfoView.h"
#include "screens/league/leagueEntry.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(alliancePBLHonorPersonalRankView)

using engine::part, engine::Text;

alliancePBLHonorPersonalRankView::alliancePBLHonorPersonalRankView()
    : honourScreen("alliancePBLHonorPersonalRankView", i18n("pyramid_title_11")),
      list_(child("Top_Size_ScrollView_scroll").attach<commonAutoScrollList>()) {
    child<Text>("Top_Text_heading").setText(i18n("pyramid_text_85"));
    template_.setVisible(false);
    list_.setSingleCreate([this] { return shownCopy(template_); });
}

void alliancePBLHonorPersonalRankView::open(const engine::Value& record) { initData(record.value("season", honour::finishedSeasons())); }

void alliancePBLHonorPersonalRankView::initData(int season) {
    season_ = season;
    // season_ is set before this because showStars reads it. The last argument is true when no
    // stars of the season are remembered yet.
    VeskDAskForPage(
        node(), [season] { honour::league().newGloryRankReq(gGloryRankTypeDef::ALSTAR_PLAYER, season); },
        !honour::league().getPBLHistoryStars(season));
    showStars();
}

void alliancePBLHonorPersonalRankView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_PBL_GET_RANK_BACK>(this, [this](auto&) { showStars(); });
    VeskDAddMessage<MESSAGE_MAINSCEN_NEWDAY>(this, [this](auto&) { showStars(); });  // they can be praised again
}

void alliancePBLHonorPersonalRankView::showStars() {
    constexpr int columns = 3;
    const auto* known = honour::league().getPBLHistoryStars(season_);
    const std::vector<GloryPlayer> stars = known ? *known : std::vector<GloryPlayer>{};
    engine::setEmptyNotice(list_.list(), VeskDIsUnknown(node()) ? "" : i18n("herobattle_text_05"));
    // Comes before the list is filled because it may change the list's height. Without stars it is
    // skipped, and the tip and the list's size stay as they were.
    if (!stars.empty()) updateTips(stars);
    list_.updateScrollView(template_.size(), stars, [this](engine::Node& cell, const GloryPlayer& star) { fillStar(cell, star); },
                           {.widthNum = columns});
}

void alliancePBLHonorPersonalRankView::fillStar(engine::Node& cell, const GloryPlayer& star) {
    constexpr engine::Colour warm{200, 155, 100}, spent{146, 146, 146};
    const bool isPraised = honour::league().checkPadise(star);
    auto& head = part(cell, "CCS_commonHead_head").attach<commonHead>();
    head.setHeadSprite(star.iconID, star.avatar);
    head.setPlayerID(star.uid);
    head.setSwallowTouches(false);
    part<Text>(cell, "Text_name").setText(leagueEntry::nameOfLegion(unbroken(star.legionName), star.nickName, star.kid));
    auto& count = part<Text>(cell, "Text_praise");
    count.setText(formatnumberthousands(star.praiseNum));
    // Colour, grey and usability are set for both cases, so a cell that showed a praised star is
    // right again when it is filled with another.
    count.setColour(isPraised ? spent : warm);
    part(cell, "Sprite_praise").setGrey(isPraised);

    auto& praise = part<engine::Button>(cell, "Button_praise");
    setUsable(praise, !isPraised);
    onPress(praise, [this, star] { praise_.ask([&] { honour::league().pinnaclePraisePraisedReq(star.uid, star.seasonNum); }); });
    auto& info = part<engine::Button>(cell, "Button_info");
    info.setTitle(i18n("common_text_059"));
    onPress(info, [star] {
        const auto card = engine::create<alliancePBLHonorPersonalInfoView>();
        card->initData(star);
        card->show();
    });
}

/// Above the stars; without any they begin below the heading.
void alliancePBLHonorPersonalRankView::leaveRoomForTips(bool hasTips) {
    constexpr float tip = 84;
    // Moves the list only when the state changes; otherwise repeated redraws would shift it by 84
    // each time. hasTips_ starts as true, so a first call without tips adds 84 to position and
    // height, and a later one with tips takes them back.
    if (std::exchange(hasTips_, hasTips) == hasTips) return;
    const float more = hasTips ? -tip : tip;
    engine::Node& list = list_.node();
    list.setPosition(list.position() + engine::Vec2(0, more));
    list.setSize({list.size().w, list.size().h + more});
}

/// What the first three have written, one after the other, each over his own picture.
void alliancePBLHonorPersonalRankView::updateTips(const std::vector<GloryPlayer>& stars) {
    constexpr size_t speakers = 3;
    constexpr float seconds = 3, apart = 215;
    std::vector<engine::Action> steps;
    for (size_t i = 0; i < std::min(speakers, stars.size()); ++i) {
        const auto words = honour::league().checkContent(stars[i], stars[i].seasonNum);
        if (!words) continue;
        // Gives 215, 0 and -215 for the three speakers. The sign is turned unless VeskDFIsRA
        // holds, so the first one's arrow normally stands at -215.
        const float fromRight = apart - float(i) * apart;
        steps.push_back(engine::call([this, words, x = VeskDFIsRA() ? fromRight : -fromRight] {
            part<Text>(tip_, "Text_tip").setText(*words);
            part(tip_, "Sprite_arrow").setPosition({x, part(tip_, "Sprite_arrow").position().y});
            tip_.setVisible(true);
        }));
        steps.push_back(engine::delay(seconds));
        steps.push_back(engine::hide());
        // A pause without a tip, once the third has spoken: if all three have words, a round takes
        // 3 * 3 + 3 = 12 seconds. If the third has none, the loop starts over without the pause.
        if (i + 1 == speakers) steps.push_back(engine::delay(seconds));
    }
    leaveRoomForTips(!steps.empty());
    if (steps.empty()) return;
    // A redraw builds a new loop, so the old one has to end first, or both would change the same
    // text and arrow.
    tip_.stopActions();
    tip_.run(engine::forever(engine::sequence(std::move(steps))));
}
