#include "screens/league/playoffs/pyramidPlayoffsFinalMatchView.h"

#include "base/calendar.h"
#include "base/constants/pyramidWarDef.h"
#include "base/records/worldmap.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/league/earlier/leagueFigures.h"
#include "state/alliance/allianceMgr.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/activities/pyramidClientModule.h"
#include "ui/navigation.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/meshEffects.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(pyramidPlayoffsFinalMatchView)

using engine::part;
using engine::Text;

namespace {
constexpr int semifinals = 4, finals = 5;
constexpr float rowHeight = 310, buttonsHeight = 140;

const pyramidWarCtrl& leagueOfFinals() { return VeskDGetCtrl<pyramidWarCtrl>(); }

engine::Button& hideLook(engine::Node& row) {
    auto& button = part<engine::Button>(row, "Button_look");
    button.stopActions();
    button.setOpacity(255);
    button.setVisible(false);
    return button;
}
}  // namespace

pyramidPlayoffsFinalMatchView::pyramidPlayoffsFinalMatchView() : basePanel("pyramidPlayoffsFinalMatchView") {
    const int state = pyramidClientModule::getPostSeasonShowState().state;
    curMatchType_ = state < semifinals ? finals : state;  // without any playoffs it shows how the last ones ended
    playoffScreens::bindRules(child<engine::Button>("Button_rule"));
    playoffScreens::bindPrizes(child<engine::Button>("Button_price"));
    template_.setVisible(false);
    list_.content().add(buttons_.detach());
    for (int i = 0; i < 2; ++i) {
        const auto row = template_.clone();
        row->setVisible(true);
        tableSingle_.push_back(row);
        list_.content().add(row);
    }
    initView();
    VeskDGetCtrl<pyramidWarCtrl>().getWatchList();
}

void pyramidPlayoffsFinalMatchView::open(const engine::Value& record) {
    if (record.value("effectFlow", false)) addEffectFlow();
}

void pyramidPlayoffsFinalMatchView::fitToScreen() {
    constexpr float least = 2 * rowHeight + 130 + 8 + 20;
    list_.setContentSize({list_.size().w, std::max(list_.size().h, least)}, engine::ScrollView::Hold::Start);
    placeRows();
    showOwnMatch();
}

void pyramidPlayoffsFinalMatchView::onMessageListener() {
    playoffScreens::showCards(*this);
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_MAINSTATECHANGE>(this, [this](auto&) { updateView(); });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_ENTERBATTLEFAIL>(this, [this](auto&) { VeskDCloseLoading(&node()); });
    // A match begins or ends.
    VeskDAddMessage<MESSAGE_SERVER_KINGDOMWAR_KINGDOMWAR_STATECHANGED>(this, [](auto&) { VeskDGetCtrl<pyramidWarCtrl>().getWatchList(); });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDPOSTSEASON_WATCHLIST>(this, [this](auto& answer) { refreshBtnLook(answer.redata); });
}

void pyramidPlayoffsFinalMatchView::updateView() {
    const int before = std::exchange(curMatchType_, pyramidClientModule::getPostSeasonShowState().state);
    if (curMatchType_ < semifinals) return closeWithAllOpened();
    initView();
    placeRows();
    if (before == curMatchType_) return;
    for (const auto& row : tableSingle_) hideLook(*row);  // those battles are over
    showOwnMatch();
}

void pyramidPlayoffsFinalMatchView::initView() {
    const bool isSemifinal = curMatchType_ == semifinals;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_pyramidSearch").setTitle(i18n(isSemifinal ? "common_text_4014" : "common_text_4067"));
    curData_.clear();
    for (const auto& [group, aids] : isSemifinal ? leagueOfFinals().getSemifinals() : leagueOfFinals().getFinal())
        curData_.push_back({group, aids});
    updateBtn();
    for (size_t i = 0; i < tableSingle_.size(); ++i) fillRow(*tableSingle_[i], curData_[i]);
}

bool pyramidPlayoffsFinalMatchView::isOwn(const Match& match) const {
    const auto& alliance = VeskDGetCtrl<allianceMgr>();
    return alliance.hasJoinAlliance() && std::ranges::count(match.aids, alliance.getOwnAid());
}

void pyramidPlayoffsFinalMatchView::updateBtn() {
    constexpr float besideEnter = 155;
    own_.hide();
    const bool plays = std::ranges::any_of(curData_, [this](const Match& match) { return isOwn(match); });
    const bool isAlone = plays && own_.showButtons() && !enter_.visible();
    manager_.setPosition({isAlone ? 0 : VeskDFSign(besideEnter), manager_.position().y});

    const bool counts = own_.countDown() || own_.countToNextTimes();
    clock_.setVisible(counts);
    if (!counts) return;
    const float way = (time_.drawnSize().w + clock_.size().w) / 2;
    clock_.setPosition({time_.position().x + VeskDFSign(way), time_.position().y});
}

/// The own buttons stand below the own match.
void pyramidPlayoffsFinalMatchView::placeRows() {
    constexpr float top = 8, offCentre = 3.5f;
    const float middle = list_.size().w / 2;
    float y = list_.contentSize().h - top;
    for (size_t i = 0; i < tableSingle_.size(); ++i) {
        tableSingle_[i]->setPosition({middle + offCentre, y});
        y -= rowHeight;
        if (!isOwn(curData_[i]) || !(selectTime_.visible() || manager_.visible())) continue;
        buttons_.setPosition({middle, y});
        y -= buttonsHeight;
    }
}

/// On the lowest screens the buttons below the second match would be out of sight.
void pyramidPlayoffsFinalMatchView::showOwnMatch() {
    const bool isBelow = isOwn(curData_.back()) && (selectTime_.visible() || manager_.visible());
    list_.scrollTo(isBelow ? engine::ScrollView::Edge::Bottom : engine::ScrollView::Edge::Top);
}

void pyramidPlayoffsFinalMatchView::fillRow(engine::Node& row, const Match& match) const {
    part<Text>(row, "Text_title").setText(playoffScreens::titleOfGroup(match.group));
    int64_t begins = 0;
    for (const int64_t aid : match.aids)
        if (begins <= 0) begins = leagueOfFinals().getBattleTime(aid);
    auto& time = part<Text>(row, "Text_time");
    time.setVisible(begins > 0);
    time.setText(utcTimeText(begins));
    fillSide(row, 'A', match.aids[0]);
    fillSide(row, 'B', match.aids[1]);
    updateWin(row, match);
}

void pyramidPlayoffsFinalMatchView::fillSide(engine::Node& row, char side, int64_t aid) const {
    constexpr engine::Colour ownColour{251, 204, 112};
    constexpr float middleOfSide = -113;
    const std::string stem = std::string("Text_") + side;
    const auto alliance = aid > 0 ? leagueOfFinals().getPostSeasonAllianceInfo(aid) : std::nullopt;
    auto &flag = part(row, std::string("Node_flag_") + side), &touch = part(row, std::string("Button_") + side);
    for (engine::Node* shown : std::initializer_list<engine::Node*>{&flag, &touch, &part(row, std::string("Image_") + side + "Rank")})
        shown->setVisible(alliance.has_value());
    const LeagueAlliance known = alliance.value_or(LeagueAlliance());
    const std::pair<const char*, std::string> words[] = {
        {"Name", alliance ? i18n("common_text_925", {{"conten", leagueFigures::nameOf(known)}}) : i18n("common_text_927")},
        {"King", i18n("common_text_971", {{"name", known.kname}})},
        {"Power", i18n("common_text_555", {{"count", known.apower}})}};
    const bool isOwnSide = alliance && aid == VeskDGetCtrl<allianceMgr>().getOwnAid();
    for (const auto& [name, text] : words) {
        auto &label = part<Text>(row, stem + name), &usual = part<Text>(template_, stem + name);
        label.setText(text);
        label.setVisible(alliance.has_value());
        label.setColour(isOwnSide ? ownColour : usual.colour());
        label.setPosition(usual.position());
    }
    if (!alliance) {
        auto& name = part<Text>(row, stem + "Name");
        name.setVisible(true);
        name.setPosition({name.position().x, middleOfSide});
        return;
    }
    allianceDesRead::getFlagWithParticle(alliance->flag, flag);
    engine::onTap(touch,
                  [kid = alliance->kid, aid](engine::Touch&) { playoffScreens::askForCard("pyramidPlayoffsFinalMatchView", kid, aid); });
}

/// A laurel for who won a semi-final; medals at the end.
void pyramidPlayoffsFinalMatchView::updateWin(engine::Node& row, const Match& match) const {
    constexpr float placesOfWinner[] = {80, 565};
    constexpr const char* medals[] = {"icon_battlefield_playoff_gold.png", "icon_battlefield_playoff_silver.png",
                                      "icon_battlefield_playoff_cuprum.png", "bg_transparent.png"};
    auto& winner = part(row, "Image_win");
    winner.setVisible(false);
    for (size_t side = 0; side < match.aids.size(); ++side) {
        const int64_t aid = match.aids[side];
        auto& medal = part<engine::Image>(row, side == 0 ? "Image_ARank" : "Image_BRank");
        const int place = curMatchType_ > semifinals && aid > 0 ? leagueOfFinals().getPostSeasonTop3Rank(aid) : 0;
        medal.setFrame(medals[place ? place - 1 : 3]);
        const bool hasWon = curMatchType_ == semifinals && aid > 0 && !winner.visible() && leagueOfFinals().getIsPromote(semifinals, aid);
        if (hasWon) winner.setPosition({placesOfWinner[side], winner.position().y}), winner.setVisible(true);
        if (hasWon || place) part(row, "Text_time").setVisible(false);
    }
}

// --- Watching

void pyramidPlayoffsFinalMatchView::refreshBtnLook(const std::vector<WatchEntry>& battles) {
    for (size_t i = 0; i < tableSingle_.size(); ++i)
        for (const auto& [battle] : battles)
            if (std::ranges::count(curData_[i].aids, battle.aid)) upateLookBtn(*tableSingle_[i], battle);
}

void pyramidPlayoffsFinalMatchView::upateLookBtn(engine::Node& row, const WatchedAlliance& battle) {
    engine::Button& button = hideLook(row);
    if (!battle.isOn(serviceFunctions::systemTime())) return;
    button.setVisible(true);
    VeskDFadeINOUT(button, {.fadeOut = 0.5f, .fadeIn = 0.5f, .delay = 0});
    button.onClick([kid = battle.kid] { btnLookClick(kid); });
}

void pyramidPlayoffsFinalMatchView::btnLookClick(int64_t kid) {
    constexpr Tile middleOfField{75, 75};
    VeskDGotoWorldMapPoint({.kingdomID = kid, .tilePoint = middleOfField}, {.inPyramid = true});
    VeskDRemoveAllPanelFromManager();
}

void pyramidPlayoffsFinalMatchView::addEffectFlow() {
    if (effectFlow_) return;
    list_.setVisible(false);
    const ShaderEffect sand{"shader_sz_meshData", "shader_sz_shader", "shader_sz_shaderCfg", {320, 480}, {0.14f, 0.14f}};
    effectFlow_ = &VeskDCreateShaderEffect(sand, node(), 999);
    VeskDMixtureGLONE(*effectFlow_);
}
