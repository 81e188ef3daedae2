/*
 * Lets the player choose a finished season in a strip, shows its champion and the champion's
 * words, and leads on to the other rankings. season_ drives all of it: it starts as the newest,
 * choose changes it, and the strip, the champion and the buttons read it. The champion is the
 * first legion of the remembered ranking, drawn at once and again when an answer comes. marker_ is
 * a single node that moves between the strip's cells.
 */
#include "screens/league/honours/alliancePBLHonorView.h"

#include "base/constants/pyramidWarDef.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "engine/scene/part.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/league/honours/alliancePBLHonorGroupInfoView.h"
#include "screens/league/honours/alliancePBLHonorPersonalRankView.h"
#include "screens/league/honours/alliancePBLHonorRankView.h"
#include "screens/league/honours/alliancePBLHonorTopRankView.h"
#include "screens/league/leagueEntry.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(alliancePBLHonorView)

using engine::part, engine::Text;
using gGloryRankTypeDef::ADVANCE_16_LEGION;

namespace {
// Places in the strip count from 1: seasons stand at the odd ones, a dot between two of them.
constexpr bool isSeasonAt(int place) { return place % 2 == 1; }
// Places 1, 3 and 5 are seasons 1, 2 and 3. A dot gets a number too, place 2 giving 1, so the
// result counts only where isSeasonAt holds.
constexpr int seasonAt(int place) { return (place + 1) / 2; }
constexpr int placeOfSeason(int season) { return 2 * season - 1; }
}  // namespace

alliancePBLHonorView::alliancePBLHonorView()
    : honourScreen("alliancePBLHonorView", i18n("pyramid_title_08")),
      season_(honour::finishedSeasons()),
      strip_(child("Top_VirtualList_seasons").attach<commonAutoScrollList>()) {
    isHideCurrentSceneView = true;
    child<Text>("Text_declarationTitle").setText(i18n("pyramid_text_98"));
    bindButtons();
    showStrip();
    askForChampion();
    honour::league().pinnaclePraiseInitReq();
    VeskDPlaySound("pyramidBattle", 4);
}

void alliancePBLHonorView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_PBL_GET_RANK_BACK>(this, [this](auto&) { showChampion(); });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_PBL_HONOR_EDIT_BACK>(this, [this](auto&) { showDeclaration(); });
}

void alliancePBLHonorView::onExitOther() {
    honourScreen::onExitOther();
    marker_->remove();
}

void alliancePBLHonorView::fitToScreen() {
    honourScreen::fitToScreen();
    constexpr float around = 356, blockHeight = 630, largest = 1.3f, lowScreen = 986, foot = 198, belowMiddle = 365;
    constexpr float middle = (foot + belowMiddle) / lowScreen;
    const float height = engine::screenSize().h, scale = std::min((height - around) / blockHeight, largest);
    // At a height of 986 the scale is 630 / 630 = 1, at 860 it is 504 / 630 = 0.8, and from 1175
    // on it stays at 1.3.
    block_.setScale(scale);
    // On low screens the point 365 scaled units below the block's position stays at 198: a height
    // of 860 gives 198 + 292 = 490. Higher ones keep the position at about 0.571 of the height. At
    // 986 both give 563, so nothing jumps between the two.
    block_.setPosition({block_.position().x, height < lowScreen ? foot + belowMiddle * scale : middle * height});
}

void alliancePBLHonorView::bindButtons() {
    onPress(part<engine::Button>(winner_, "Button_emblem"), [this] {
        // The handler is bound before a champion is known, and a change of season can clear
        // champion_ again.
        if (!champion_) return;
        const auto card = engine::create<alliancePBLHonorGroupInfoView>();
        card->initData(*champion_, 1, season_, ADVANCE_16_LEGION, 1);
        card->show();
    });
    const auto bind = [this](std::string_view name, const char* text, engine::Fn<> open) {
        auto& button = child<engine::Button>(name);
        part<Text>(button, "Text_title").setText(i18n(text));
        onPress(button, std::move(open));
    };
    bind("Button_rankings", "pyramid_title_13", [this] {
        const auto rankings = engine::create<alliancePBLHonorRankView>();
        rankings->initData(season_);
        rankings->show();
    });
    bind("Button_top16", "pyramid_btn_33", [this] {
        const auto board = engine::create<alliancePBLHonorTopRankView>();
        board->initData(season_);
        board->show();
    });
    bind("Button_stars", "pyramid_title_11", [this] {
        const auto stars = engine::create<alliancePBLHonorPersonalRankView>();
        stars->initData(season_);
        stars->show();
    });
}

// --- The strip of seasons

void alliancePBLHonorView::showStrip() {
    constexpr float leastWidth = 58;
    template_.setVisible(false);
    marker_->remove();
    std::vector<int> places;
    // season_ must still be the newest here, as it sets the strip's length: 3 seasons make 5
    // places. After choose has changed it, the later seasons would be cut off.
    for (int place = 1; place <= placeOfSeason(season_); ++place) places.push_back(place);
    const float spread = strip_.list().size().w / float(std::max<size_t>(1, places.size()));
    // Few places share the whole width, many keep 58 and outgrow it: in a strip 640 wide, 5 places
    // get 128 each, while 21 would get about 30 and so take 58.
    cellWidth_ = std::max(leastWidth, spread);
    strip_.setSingleCreate([this] { return shownCopy(template_); });
    strip_.updateScrollView({cellWidth_, template_.size().h}, places, [this](engine::Node& cell, int place) { fillCell(cell, place); });
    strip_.list().showItem(placeOfSeason(season_) - 1, 1);  // the newest
}

void alliancePBLHonorView::fillCell(engine::Node& cell, int place) {
    const int season = seasonAt(place);
    const bool isSeason = isSeasonAt(place), isChosen = isSeason && season == season_;
    cell.setSize({cellWidth_, cell.size().h});
    engine::Node& content = part(cell, "Node_content");
    content.setPosition({cellWidth_ / 2, content.position().y});
    part(cell, "Sprite_dot").setVisible(!isSeason);
    part(cell, "Sprite_chosen").setVisible(isChosen);
    // Works in whichever order the cells are filled. If the newly chosen cell comes first, it
    // takes the marker from the old one; if the old one comes first, it lets go and the new one
    // picks the marker up.
    if (isChosen && marker_->parent() != &content) {
        marker_->remove();
        content.add(marker_);
    } else if (!isChosen && marker_->parent() == &content) {
        marker_->remove();
    }
    engine::Node& medal = part(cell, "Node_season");
    medal.setVisible(isSeason);
    if (!isSeason) return;
    honour::showSeason(medal, season);
    auto& button = part<engine::Button>(medal, "Button_season");
    button.tag = place;
    onPress(button, [this, place] { choose(place); });
}

void alliancePBLHonorView::choose(int place) {
    season_ = seasonAt(place);
    strip_.refreshScroll();
    askForChampion();
    // Indices count from 0: season 3 is place 5 and index 4.
    strip_.jumpIndexToCenter_X(place - 1);
}

// --- The champion

/// What is remembered of that season is shown meanwhile.
void alliancePBLHonorView::askForChampion() {
    const auto request = [season = season_] { honour::league().newGloryRankReq(ADVANCE_16_LEGION, season); };
    // Both branches send the request, so a remembered ranking is refreshed too; one that isn't
    // remembered goes through VeskDAskForPage.
    if (honour::league().getPBLHistoryTop16Group(season_)) request();
    else VeskDAskForPage(node(), request);
    showChampion();
}

void alliancePBLHonorView::showChampion() {
    number_.setText(std::to_string(season_));
    const auto* legions = honour::league().getPBLHistoryTop16Group(season_);
    champion_ = legions && !legions->empty() ? std::optional(legions->front()) : std::nullopt;
    winner_.setVisible(champion_.has_value());
    // Stands before the return so that a previous champion's words go away when this season has no
    // champion.
    showDeclaration();
    if (!champion_) return;
    allianceDesRead::getFlagWithParticle(champion_->flag, part(winner_, "Node_flag"));
    part<Text>(winner_, "Text_kingname").setText(champion_->kingname);
    part<Text>(winner_, "Text_name").setText(leagueEntry::nameOfLegion(champion_->abbr, champion_->legionName));
}

void alliancePBLHonorView::showDeclaration() {
    const auto words = champion_ ? honour::league().checkContent(*champion_, season_) : std::nullopt;
    // Blank while the page is unknown; after that the champion's words or, without them, a
    // standing text.
    declaration_.setText(VeskDIsUnknown(node()) ? "" : words.value_or(i18n("pyramid_text_99")));
}
