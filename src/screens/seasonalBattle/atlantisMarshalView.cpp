/*
 * Shows the forts with their holders and camp scores, above them a countdown to the next award.
 * The constructor starts the countdown and asks for the posts; the answer arrives as a message, is
 * turned into Fort records and fills the scroll list with one atlantisMarshalViewSingle each. A
 * points message repeats both the countdown and the request, so the panel stays current while
 * open. Each single view hands its scores to an embedded atlantisKingdomScroe.
 */
#include "screens/seasonalBattle/atlantisMarshalView.h"

#include "base/text/coordinates.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/animation/animation.h"
#include "screens/seasonalBattle/warPlaces.h"
#include "state/alliance/allianceDesRead.h"
#include "state/constantRead.h"
#include "ui/navigation.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/linkedWords.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/viewClass.h"
#include "ui/widgets/controls/commonBtnInstance.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(atlantisMarshalView)
REGISTER_VIEW(atlantisMarshalViewSingle)

using engine::Text;

namespace {

/// A film as the ground of a node, in place of its still pictures.
engine::Movie& layFilm(engine::Node& node, std::string_view name, engine::Vec2 at) {
    const auto film = engine::Movie::load(name, true);
    film->setPosition(at);
    // The depth of -1 puts the film behind the node's other children.
    node.add(film, -1);
    film->play();
    return *film;
}
}  // namespace

atlantisMarshalView::atlantisMarshalView() : touchBaseView("atlantisMarshalView"), countdown_(VeskDCreateTimerLabel(time_)) {
    child<Text>("Text_title").setText(i18n("atlantiswar_text_0111"));
    child<engine::Button>("Button_help").onClick([] { VeskDShowHelpMsgTip(i18n("atlantiswar_text_0112"), {.align = VeskDFLabelR()}); });
    layFilm(child("Node_fit"), "shuaiweizd22.usm", {0, 28});
    for (const char* still : {"Image_bg", "frame_shmc_titlebg_01_1", "Sprite_line"}) child(still).setVisible(false);

    countdown_.setTimeLast([](const std::string& time, double) { return i18n("atlantiswar_text_0125", {{"var", time}}); });
    // When the time runs out, the remaining time is asked for again, so a following round starts
    // by itself and otherwise the countdown disappears.
    countdown_.setTimeEndListener([this] { startMarshalTime(); });
    startMarshalTime();
    // Comes after startMarshalTime because it measures the words that the label holds at this
    // moment; it isn't repeated as the time runs.
    placeHourglass();
    // The rows come later, through the handler in onMessageListener.
    VeskDAskForPage(child("ScrollView_1"), [] { seasonalWar().reqFortCmdPostData(); });
}

// Also called when the countdown ends and with each points message. With no time left it hides the
// whole node and starts nothing.
void atlantisMarshalView::startMarshalTime() {
    const int64_t left = seasonalWar().getMarshalTime();
    child("Node_time").setVisible(left > 0);
    if (left > 0) countdown_.beginTime(double(left));
}

/// Before the words, whose middle stays where it is.
void atlantisMarshalView::placeHourglass() {
    constexpr engine::Size widest{400, 30};
    constexpr float gap = 20;
    // Words 260 wide put the hourglass 150 from their middle: half the width and the gap. Anything
    // wider than 400 counts as 400, since the next step confines the label to that box.
    const float width = std::min(VeskDGetTextLen(time_), widest.w);
    if (VeskDGetTextLen(time_) > widest.w) VeskDSetTextWidthHeight(time_, widest);
    engine::Node& hourglass = child("icon_hourglass");
    hourglass.setPosition({time_.position().x + VeskDFSign(width / 2 + gap), hourglass.position().y});
}

void atlantisMarshalView::fitToScreen() { child("Node_fit").setScale(scaleForHeight(0.9f)); }

void atlantisMarshalView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ATLANTISWAR_FORTCMDPOSTDATA>(this, [this](const auto& answer) {
        constexpr engine::Size cell{600, 300};
        std::vector<atlantisMarshalViewSingle::Fort> forts;
        for (const auto& [id, post] : answer.rspdata) {
            atlantisMarshalViewSingle::Fort fort{.buildId = id, .cmdPostOwner = post.cmdPostOwner};
            for (const auto& row : post.campScore)
                fort.scoreData.push_back({row.camp, seasonalWar().getCampKid(row.camp), row.score, row.t});
            forts.push_back(std::move(fort));
        }
        child("ScrollView_1").attach<commonAutoScrollList>().updateScrollView<atlantisMarshalViewSingle>(cell, std::move(forts));
    });
    // Each minute, and when the posts are awarded.
    VeskDAddMessage<MESSAGE_ATLANTISWAR_POINTS>(this, [this](auto&) {
        startMarshalTime();
        seasonalWar().reqFortCmdPostData();
    });
}

// --- A fort

atlantisMarshalViewSingle::atlantisMarshalViewSingle(engine::Body body) : basePanel(std::move(body)) {
    makeLink(pointText_, [this] { onTextEvent(); });
    child<Text>("Text_marshal").setText(i18n("atlantiswar_text_0126"));
    // Set here, ahead of initData, because a new maximum has no effect on bars that are already
    // drawn.
    scores_.setScoreMax(constantRead::getConstValue("ATLANTISWAR_JOB_BAR_UP"));
    layFilm(child("Panel_single"), "shuaiweizd1.usm", {300, 150}).setFlip(VeskDFIsRA(), false);
    for (const char* still : {"frame_shmc_flag_01_1", "Image_1"}) child(still).setVisible(false);
}

void atlantisMarshalViewSingle::initData(const Fort& fort) {
    constexpr float flagScale = 0.35f;
    // An id that the map doesn't know leaves point_, and with it the link's target, unchanged.
    if (const AtlantisBuild* build = atlantisMap::findBuild(fort.buildId)) point_ = atlantisMap::tileOf(*build);
    if (const AtlantisPlace* place = atlantisMap::findPlace(fort.buildId)) {
        child<engine::Sprite>("Sprite_building").setFrame(place->image);
        child<Text>("Text_name").setText(i18n(place->name));
    }
    pointText_.setText(coordinatesText(point_));

    const auto& owner = fort.cmdPostOwner;
    // Both a fort without a holder and a holder without a flag get the general icon. It is shown
    // at full size, while real flags are scaled to 0.35.
    const bool hasFlag = owner && owner->flag;
    flag_.setFrame(hasFlag ? allianceDesRead::getFlagIcon(owner->flag) : "icon_shmc_kingdomflag_01.png");
    flag_.setScale(hasFlag ? flagScale : 1);
    child<Text>("Text_owerName")
        .setText(owner ? serviceFunctions::getKingdomFormatName(owner->kingdomName, owner->kid) : i18n("common_text_480"));
    scores_.initData(fort.scoreData);
}

// Hands the tile to the map first and then clears the panels, so that the map is what the player
// sees.
void atlantisMarshalViewSingle::onTextEvent() {
    VeskDGotoWorldMapPoint({.tilePoint = point_});
    VeskDRemoveAllPanelFromManager();
}
